/*
 * Fills the joining text with an item's `score` and `flag_name`.
 */
import { t } from '@/kit/text'
import type { LootItem } from '@/community/api/blindBox'

export const joinText = ({ score, flag_name }: LootItem): string => t('hunt.join', { score, flag_name })

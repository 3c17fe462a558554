import { t } from '@/kit/text'

/** The names of the kinds by which columns are filtered, in the order of their numbers. */
export const knowledgeKinds = (): string[] =>
  ['shop.allKinds', 'goods.column', 'goods.article', 'goods.audio', 'goods.video'].map((key) => t(key))

import { MONEY } from '@/community/api/records/column'
import { tokenName } from '@/community/ui/viewer'

export const priceUnit = ({ cash_type }: { cash_type: number } = { cash_type: MONEY }): string =>
  cash_type === MONEY ? '¥' : tokenName()

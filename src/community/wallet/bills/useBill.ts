import { useChannel, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getBillDetail, type WalletBillLine } from '@/community/api/wallet'

/** The list hands its row over. */
type OfBill = { receives: { bill: [WalletBillLine] } }

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/packageB/wallet/bill_plan': OfBill
    '/packageB/wallet/withdraw_plan': OfBill
  }
}

/** The bill that the page's query names. The list's row shows until it has loaded, and stays if it can't be. */
export function useBill() {
  const { id = '' } = usePage().query
  const bill = useRecord(() => getBillDetail({ id }), { quiet: true })
  useChannel<'/packageB/wallet/bill_plan'>().once('bill', (row) => (bill.data ??= row))
  return bill
}

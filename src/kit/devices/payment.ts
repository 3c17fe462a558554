import { nextTick } from 'vue'
import { asRecord, asText, type DataRecord } from '@/kit/data'
import { request } from '@/kit/network'
import { WITH_STAND_INS } from '@/kit/standIns'
import { coverApp } from '@/kit/system'
import { t } from '@/kit/text'
import { callDevice, failure, unavailable } from './callDevice'
import { confirmInApp } from './otherApps'

/** Hands a prepared payment to the wallet app. Only the back-end knows for certain whether it was paid. */
export function requestPayment({ orderInfo }: { provider: 'wxpay'; orderInfo: DataRecord }): Promise<void> {
  return callDevice('payment', async () => {
    if (!WITH_STAND_INS) throw unavailable()
    // The app stays in the background until the wallet has finished with its own server.
    const uncover = coverApp()
    try {
      await nextTick()
      const { amount, subject } = await askWallet('bill', orderInfo)
      const bill = { title: `¥${asText(amount)}`, text: asText(subject) }
      await confirmInApp('apps', { app: 'wechat', ...bill, agree: t('device.pay') })
      await askWallet('pay', orderInfo)
    } finally {
      uncover()
    }
  })
}

async function askWallet(step: 'bill' | 'pay', { prepayid }: DataRecord): Promise<DataRecord> {
  const { status, data } = await request({
    url: `/sandbox/wallet/${step}`,
    method: 'POST',
    data: { prepayid },
  })
  if (status !== 200) throw failure(2, t('device.failed'))
  return asRecord(data)
}

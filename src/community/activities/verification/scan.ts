import { scanCode } from '@/kit/devices'
import { Cancelled } from '@/kit/failure'
import { configWeixin } from '@/community/ui/browsers/weixin'

/** The text of a QR code, read by WeChat's scanner inside WeChat and by our own elsewhere. */
export async function qrscan(): Promise<string> {
  const weixin = await configWeixin()
  if (!weixin) return scanCode({ kinds: ['qr'] })
  return new Promise((resolve, reject) =>
    weixin.scanQRCode({
      needResult: 1,
      scanType: ['qrCode'],
      success: ({ resultStr = '' }) => resolve(resultStr),
      fail: reject,
      cancel: () => reject(new Cancelled()),
    }),
  )
}

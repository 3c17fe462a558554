import { choose, confirm } from '@/kit/feedback'
import { t } from '@/kit/text'
import type { FwPingResult } from '../bridge/network'
import { isIosDvr } from '../platform'
import { isPermissionPending, NO_LOCAL_NETWORK } from './firmware'

const LOCAL_NETWORK_UNREACHABLE = -7002

export type Remedy = 'verifyAgain' | 'appSettings' | 'wifiSettings'

function isLocalNetworkFailure(failure: FwPingResult): boolean {
  const { errorCode, message, localNetworkAccess } = failure
  if (errorCode === NO_LOCAL_NETWORK) return true
  if (!isIosDvr()) return message.includes('本地网络')
  return (
    isPermissionPending(failure) ||
    localNetworkAccess === 'blocked' ||
    errorCode === LOCAL_NETWORK_UNREACHABLE
  )
}

/** Tells the rider that an attempt failed, and resolves with what they chose to do about it. */
export async function askForRemedy(failure: FwPingResult, ssid: string): Promise<Remedy | undefined> {
  const title = t('dvr.failure.title')
  const isLocalNetwork = isLocalNetworkFailure(failure)

  if (isLocalNetwork && isIosDvr()) {
    // Both do something, so there must be a way to do neither.
    const chosen = await choose({
      title,
      content: t('dvr.failure.ios.localNetwork'),
      entries: [{ text: t('dvr.retry'), color: 'var(--accent-text)' }, t('dvr.failure.checkSettings')],
    })
    if (chosen === 0) return 'verifyAgain'
    return chosen === 1 ? 'appSettings' : undefined
  }

  const key = isLocalNetwork
    ? 'dvr.failure.localNetwork'
    : isIosDvr()
      ? 'dvr.failure.ios.hotspot'
      : 'dvr.failure.hotspot'
  // The name must not break at its hyphens.
  const hotspot = ssid.replaceAll('-', '\u2011') || t('dvr.failure.anyHotspot')
  const content = t(key, { ssid: hotspot })
  if (!(await confirm({ title, content, confirmText: t('dvr.toSettings') }))) return undefined
  return isLocalNetwork ? 'appSettings' : 'wifiSettings'
}

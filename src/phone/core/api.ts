import { getPosition, permissions } from '@/kit/devices'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { BaseUrl } from './baseUrl'
import { request } from './http/request'

const ALARM_HISTORY_SECONDS = 131_104_000
const DAY_SECONDS = 86_400

async function report(url: string, method: 'POST' | 'POST_FORM', data?: object): Promise<void> {
  await request({ url, method, data, showLoading: false })
}

/** Reports the phone in use to the back-end, with its position if that is permitted. */
export async function addLoginLog(): Promise<void> {
  const position = (await permissions.isGranted('location'))
    ? await getPosition({ type: 'gcj02' }).catch(() => undefined)
    : undefined
  await updateCurrentUserLoginExInfo(position && { lnglat: `${position.longitude},${position.latitude}` })
}

/** This report and the next run in the background, so their failures are ignored. */
export async function updateCurrentUserLoginExInfo(more: object = {}): Promise<void> {
  const { brand, model, os, osVersion, appVersion } = systemInfo()
  const phone = { phoneBrand: brand, phoneModel: model, phoneSystem: `${os} ${osVersion}`, appVersion }
  await report(BaseUrl.updateCurrentUserLoginExInfo, 'POST', { ...phone, ...more }).catch(() => {})
}

/**
 * The position is "longitude,latitude".
 * @public
 */
export async function undateLoginInfo(lnglat: string): Promise<void> {
  await report(BaseUrl.undateLoginInfo, 'POST_FORM', { lnglat }).catch(() => {})
}

/** Sends an entry to the diagnostic log for Bluetooth, push and the instrument panel. */
export function addBtLog(param: unknown, result: unknown): Promise<void> {
  return report(BaseUrl.addLog, 'POST', { param, result, opt_type: 'blueCon' })
}

export function saveClientId(clientId: string): Promise<void> {
  return report(BaseUrl.saveClientId, 'POST_FORM', { clientId })
}

export function reportLogout(): Promise<void> {
  return report(BaseUrl.Logout, 'POST')
}

/** A page of the rider's alarms up to `endTime`, in Unix seconds, or of all alarms if that is 0 or missing. */
export function requestAlarms(query: { endTime?: number; pageNum: number; pageSize: number }) {
  // To a phone whose clock is slow, the newest alarms lie in the future.
  const endTime = query.endTime || Math.floor(Date.now() / 1000) + DAY_SECONDS
  const data = { ...query, startTime: endTime - ALARM_HISTORY_SECONDS, endTime, alarmShowSetFrom: 'app' }
  return request({ url: BaseUrl.getAlarmHisListForAPP, method: 'POST_FORM', data, showLoading: false })
}

/** Saves something behind the "Saving" indicator. Resolves with the back-end's confirmation, which can be shown. */
export async function requestSave(method: 'POST' | 'POST_FORM', url: string, data: object): Promise<string> {
  const { message } = await request({ url, method, data, loadingText: t('tip.tip66') })
  return message
}

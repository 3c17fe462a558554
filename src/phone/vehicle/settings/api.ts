import { bus } from '@/kit/bus'
import { asRecord, asText } from '@/kit/data'
import { optionalText } from '@/kit/fields'
import { BaseUrl } from '@/phone/core/baseUrl'
import { requestQuietly } from '@/phone/core/requestQuietly'
import type { CarDetailInfo } from '@/phone/core/vehicleRecords'
import { ALARM_PUSHES, type AlarmPush, type RemoteSetting, type SettingTask, type TaskStage } from './model'

declare module '@/kit/bus' {
  interface BusEvents {
    /** Both also after a failure, which may have lost only the answer. */
    alarmPushesSent: []
    settingSent: []
  }
}

const PARAMETER_TASK = { businessType: 9, sendTaskType: 9 }
const STAGES: Record<string, TaskStage> = { 0: 'waiting', 2: 'running', 3: 'executed' }

/** Sends all four switches, and names the one that changed. */
export async function saveAlarmPushes(details: CarDetailInfo, changed: AlarmPush): Promise<string> {
  // An indicator could lie over the lock's slider: the rider may have gone back before it is sent.
  const { message } = await requestQuietly('POST', BaseUrl.carPushSetSave, {
    id: details.terminalId,
    ...Object.fromEntries(ALARM_PUSHES.map(({ prop }) => [prop, details[prop] ? 1 : 0])),
    alarmTypesStr: `5_0_${changed.warnType}_app`,
  }).finally(() => bus.emit('alarmPushesSent'))
  return message
}

export async function getLastTask(
  terminalId: string,
  { prop, taskParam }: RemoteSetting,
): Promise<SettingTask | undefined> {
  const { data } = await requestQuietly('POST', BaseUrl.queryTask, {
    ...PARAMETER_TASK,
    terminalId,
    taskParam,
  })
  const task = asRecord(data)
  if (!Object.keys(task).length) return undefined
  return {
    stage: STAGES[asText(task.taskState)] ?? 'failed',
    value: optionalText(asRecord(task.taskParamMap)[prop]),
  }
}

export async function sendSetting(terIds: string, { prop }: RemoteSetting, value: string): Promise<void> {
  await requestQuietly('POST_FORM', BaseUrl.sendTask, {
    privisId: 720,
    ...PARAMETER_TASK,
    terIds,
    [prop]: value,
  }).finally(() => bus.emit('settingSent'))
}

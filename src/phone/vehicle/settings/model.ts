import type { CarDetailInfo } from '@/phone/core/vehicleRecords'

/** The alarms whose push messages can be switched, with their type numbers. */
export const ALARM_PUSHES = [
  { prop: 'vibrationAlarmPush', label: 'app.vibrationAlarm', warnType: 62466 },
  { prop: 'battervAlarmPush', label: 'app.voltageAlarm', warnType: 62465 },
  { prop: 'waterHighAlarmPush', label: 'app.waterHeat', warnType: 62473 },
  { prop: 'revHighAlarmPush', label: 'app.rotationFast', warnType: 62472 },
] as const
export type AlarmPush = (typeof ALARM_PUSHES)[number]

/** A parameter of the vehicle's terminal, which changes through a remote task. All texts are keys. */
export interface RemoteSetting {
  prop: 'vibrateRate' | 'lightTime' | 'noveiceMode'
  /** The parameter's code, by which its tasks are found. */
  taskParam: string
  label: string
  commandName: string
  desc?: string
  /** The model's feature that it needs. */
  feature?: 'remoteLight' | 'noviceMode'
  /** What a missing value means. */
  defaultValue: string
  /** Labels by value. */
  optionMap: Record<string, string>
  tips?: string[]
}

export const REMOTE_SETTINGS: [RemoteSetting, RemoteSetting, RemoteSetting] = [
  {
    prop: 'vibrateRate',
    taskParam: '0xFA02',
    label: 'app.vibrationAlarm',
    commandName: 'app.vibrationAlarm.title',
    defaultValue: '0',
    optionMap: {
      0: 'app.vibrationAlarm.off',
      1: 'app.vibrationAlarm.low',
      3: 'app.vibrationAlarm.medium',
      5: 'app.vibrationAlarm.high',
    },
    tips: [
      'app.vibrationAlarm.description',
      'app.vibrationAlarm.description1',
      'app.vibrationAlarm.description2',
      'app.vibrationAlarm.description3',
    ],
  },
  {
    prop: 'lightTime',
    taskParam: '0xFA09',
    label: 'app.remoteLight',
    commandName: 'app.remoteLight',
    feature: 'remoteLight',
    defaultValue: '0',
    optionMap: { 0: 'app.notOpen', 15: 'app.remoteLight15', 30: 'app.remoteLight30' },
  },
  {
    prop: 'noveiceMode',
    taskParam: '0xFA0A',
    label: 'app.noviceProtection',
    commandName: 'app.noviceProtection',
    desc: 'app.noviceProtectionTip',
    feature: 'noviceMode',
    defaultValue: '1',
    optionMap: { 0: 'app.notOpen', 1: 'app.open' },
  },
]

export function valueOf({ prop, defaultValue }: RemoteSetting, details: CarDetailInfo): string {
  return String(details[prop] ?? defaultValue)
}

/** "executed" is the back-end's word; the task is "confirmed" only once the vehicle's details show its value. */
export type TaskStage = 'waiting' | 'running' | 'executed' | 'confirmed' | 'failed'

/** The last remote task of a setting. */
export interface SettingTask {
  stage: TaskStage
  /** The value that it sets; some tasks carry none. */
  value?: string
}

export const isPending = (task?: SettingTask): boolean =>
  task?.stage === 'waiting' || task?.stage === 'running'

export interface CommandStepLog {
  label: string
  state: 'pending' | 'done' | 'failed'
}

const STEPS = ['app.commandState1', 'app.commandState2', 'app.commandState3']
const done = (count: number) =>
  STEPS.slice(0, count).map((label): CommandStepLog => ({ label, state: 'done' }))

export function stepsOf(stage: TaskStage): CommandStepLog[] {
  if (stage === 'confirmed') return [...done(3), { label: 'app.commandStateSuccess', state: 'done' }]
  if (stage === 'failed') return [...done(3), { label: 'app.commandStateFail', state: 'failed' }]
  if (stage === 'waiting') return [...done(1), { label: 'app.commandState2', state: 'pending' }]
  return [...done(2), { label: 'app.commandState3', state: 'pending' }]
}

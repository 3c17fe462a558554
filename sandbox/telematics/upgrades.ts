/*
 * Simulates remote upgrades of a vehicle's parts: listing them, following a task, checking the
 * conditions and starting it. conditionsOf serves both the condition list and startTask, so the
 * rider is shown the same rules that are enforced. Progress and outcome are held by the world's
 * upgrades store.
 */
import { asRecord, asText } from '@/kit/data'
import type { Examples, Scene } from '../examples'
import { answers, refuse, type Situations } from '../frame'
import { upgrades } from '../world/upgrades'
import { type Vehicle, vehicles } from '../world/vehicles'
import { confirmation, ownVehicle } from './vehicles'

/**
 * A flag of true means the condition is met. The values are read from the vehicle at the moment of
 * asking.
 */
const conditionsOf = ({ ride, asleepSince }: Vehicle) => [
  { tip: '车辆已熄火', desc: '升级期间请勿启动发动机', flag: !ride.moving },
  { tip: '蓄电池电压正常', desc: '电压需高于 12V', flag: true },
  { tip: '网络信号良好', desc: '请将车辆停放在信号良好的区域', flag: asleepSince === undefined },
]

export default answers({
  'POST /openApi/v2/otaApp/queryPartsList': (call) =>
    upgrades(call.world).of(ownVehicle(call, call.data.vin)),
  'POST /openApi/v2/otaApp/queryTaskStatus'(call) {
    const parts = upgrades(call.world).of(ownVehicle(call, call.data.vin))
    const found = parts.find(({ taskId }) => taskId === call.data.taskId) ?? refuse(500, '升级任务不存在')
    const { taskStatus, failureReason, retryTimes, progress } = asRecord(found)
    return { taskStatus, failureReason, retryTimes, progress }
  },
  'POST /openApi/v2/otaApp/startTask'(call) {
    const vehicle = ownVehicle(call, call.data.vin)
    // Checked again at the start, since the vehicle may have moved or fallen asleep after the list
    // was shown.
    if (conditionsOf(vehicle).some(({ flag }) => !flag)) return refuse(500, '未满足升级条件')
    const hasStarted = upgrades(call.world).start(vehicle, asText(call.data.taskId))
    return hasStarted ? confirmation('升级已开始') : refuse(500, '升级任务不存在')
  },
  'POST /openApi/v2/otaApp/queryOtaCondition': (call) => conditionsOf(ownVehicle(call, call.data.vin)),
  'POST /openApi/v2/otaApp/queryOtaReminder': () => [
    '升级过程中仪表会重启一到两次，属正常现象。',
    '请勿断开蓄电池，也不要操作车辆的任何按键。',
    '如升级失败，车辆会自动恢复到当前版本，可稍后重试。',
  ],
})

export const situations: Situations = {
  'upgrade fails': (world) => {
    upgrades(world).failing = true
  },
}

/**
 * Starts the task before advancing the clock, so it has 30 seconds of progress behind it. Its id
 * is the terminalId followed by 0, the same that query builds, so the page follows this very task.
 */
function runForHalfAMinute({ world }: Scene): void {
  const [vehicle] = vehicles(world).all
  if (vehicle) upgrades(world).start(vehicle, `${vehicle.terminalId}0`)
  world.advance(30_000)
}
const query = ({ world }: Scene) => ({ taskId: `${vehicles(world).all[0]?.terminalId}0` })

export const examples: Examples = {
  'pages/instrumentUpgrade/instrumentUpgrade': [
    { query: { downloadUrl: '/sandbox/files/instrument-2.1.25.bin' } },
    { name: 'foreign address', query: { downloadUrl: 'https://files.example.com/instrument.bin' } },
  ],
  'pages/baseInfo/deviceDetail/upgradeState': [
    { name: 'offered', query },
    { name: 'conditions', query, taps: ['app.ota8', 'app.ota9'] },
    { name: 'running', query, prepare: runForHalfAMinute, shows: ['loading'] },
  ],
}

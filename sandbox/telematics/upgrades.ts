import { asText } from '@/kit/data'
import { answers, refuse, type Situations } from '../frame'
import { upgrades } from '../world/upgrades'
import { ownVehicle } from './vehicles'

export default answers({
  'POST /openApi/v2/otaApp/queryPartsList': (call) =>
    upgrades(call.world).of(ownVehicle(call, call.data.vin)),
  'POST /openApi/v2/otaApp/queryTaskStatus'(call) {
    const parts = upgrades(call.world).of(ownVehicle(call, call.data.vin))
    return parts.find((part) => part.taskId === call.data.taskId) ?? refuse(500, '升级任务不存在')
  },
  'POST /openApi/v2/otaApp/startTask'(call) {
    upgrades(call.world).start(ownVehicle(call, call.data.vin), asText(call.data.taskId))
  },
  'POST /openApi/v2/otaApp/queryOtaCondition'(call) {
    const { ride, asleepSince } = ownVehicle(call, call.data.vin)
    return [
      { tip: '车辆已熄火', desc: '升级期间请勿启动发动机', flag: !ride.moving },
      { tip: '蓄电池电压正常', desc: '电压需高于 12V', flag: true },
      { tip: '网络信号良好', desc: '请将车辆停放在信号良好的区域', flag: asleepSince === undefined },
    ]
  },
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

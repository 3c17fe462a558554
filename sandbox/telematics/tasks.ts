/*
 * Sends settings and remote controls to a vehicle and reports how the latest ones stand. The send
 * request reduces several body shapes to one code with its values and passes them to remoteTasks;
 * the two query requests look up the last task for a code and shape it with taskRecord. Each
 * request resolves its vehicle through ownVehicle first, so a rider reaches no one else's tasks.
 */
import { asList, asNumber, asRecord, asText, type DataRecord } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, refuse } from '../frame'
import { PARAMETERS, type RemoteTask, remoteTasks } from '../world/tasks'
import { vehicles } from '../world/vehicles'
import type { World } from '../world/world'
import { ownVehicle } from './vehicles'

function taskRecord(task: RemoteTask | undefined, world: World) {
  // A code that was never sent gives an empty object, not a refusal.
  if (!task) return {}
  const taskState = remoteTasks(world).state(task)
  return { taskParamCode: task.code, taskState, taskParamMap: task.values }
}

export default answers({
  'POST /openApi/task/saveSendTaskByTer'(call) {
    const vehicle = ownVehicle(call, call.data.terIds)
    const businessType = asNumber(call.data.businessType)
    const send = (code: string, values: DataRecord) =>
      remoteTasks(call.world).send(vehicle, code, values, businessType)

    // Tests for presence, not truth, so a value of 0 or false is still sent. If several names are
    // present, the first in the order of PARAMETERS wins.
    const field = Object.keys(PARAMETERS).find((name) => name in call.data)
    if (field) return send(PARAMETERS[field] ?? field, { [field]: call.data[field] })
    const control = asRecord(call.data.terRemoteControlParam)
    // An explicit controlCode wins; otherwise the first key of terParamMap is the code. A map of {
    // X: '5' } sends code X with the value '5'.
    const code = asText(control.controlCode) || Object.keys(asRecord(call.data.terParamMap))[0]
    if (!code) return refuse(500, '任务参数为空')
    // With ?? a controlVal of 0 counts as given.
    const value = control.controlVal ?? asRecord(call.data.terParamMap)[code]
    send(code, { [code]: value })
  },
  'POST /openApi/task/getLaskTask'(call) {
    const vehicle = ownVehicle(call, call.data.terminalId)
    const code = asText(call.data.taskParam || call.data.paramCode || call.data.remoteCode)
    return taskRecord(remoteTasks(call.world).last(vehicle, code), call.world)
  },
  'POST /openApi/task/queryLastTaskListByTaskParamCode'(call) {
    const vehicle = ownVehicle(call, call.data.terminalId)
    const found = asList(call.data.taskParamCodeList).map((code) =>
      remoteTasks(call.world).last(vehicle, asText(code)),
    )
    const businessType = asNumber(call.data.businessType)
    // Also drops codes without a task, whose entry is undefined.
    return found
      .filter((task) => task?.businessType === businessType)
      .map((task) => taskRecord(task, call.world))
  },
})

function delayHeadlights({ world }: { world: World }): void {
  const [vehicle] = vehicles(world).all
  if (vehicle) remoteTasks(world).send(vehicle, '0xFA09', { lightTime: '30' })
}
const whileAsleep = { situations: ['vehicle asleep'], prepare: delayHeadlights }

export const examples: Examples = {
  'pages/home/userCar/carSetting': whileAsleep,
  'pages/home/userCar/commandSetting': [
    { query: { prop: 'vibrateRate' } },
    { name: 'waiting', query: { prop: 'lightTime' }, ...whileAsleep },
  ],
}

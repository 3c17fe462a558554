/*
 * Sends the firmware upgrade's requests for one vehicle and turns the answers into the types that
 * the flow works with. startTask relies on getTaskStatus: when the answer to a start is lost, the
 * task's status decides whether it went through.
 */
import { flag, record, text, texts } from '@/kit/fields'
import { settle } from '@/kit/state'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, request, rowsOf } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { type OtaTask, readOtaTask } from '@/phone/core/vehicleRecords'
import { type OtaConditionItem, phaseOf } from './model'

const post = (url: string, data: object) => request({ url, method: 'POST', data })

/** The response doesn't name the task. */
export async function getTaskStatus(vin: string, taskId?: string): Promise<OtaTask> {
  const response = await requestQuietly('POST', BaseUrl.queryTaskStatus, { vin, taskId })
  // phaseOf takes a task without an id for 'none', so the id that was asked for is put back.
  return { ...dataOf(readOtaTask)(response), taskId }
}

export async function getConditions(vin: string): Promise<OtaConditionItem[]> {
  return rowsOf(record({ tip: text, desc: text, flag }))(await post(BaseUrl.queryOtaCondition, { vin }))
}

export async function getReminders(vin: string): Promise<string[]> {
  return texts((await post(BaseUrl.queryOtaReminder, { vin })).data)
}

/** Resolves with the back-end's confirmation, or undefined if that was lost. */
export async function startTask(vin: string, taskId?: string): Promise<string | undefined> {
  const reply = await settle({
    name: `start-upgrade:${taskId}`,
    send: () => post(BaseUrl.startTask, { vin, taskId, startType: 1 }),
    isDone: async () => {
      const task = await getTaskStatus(vin, taskId)
      // phaseOf reads a missing status as 0, which counts as running, so the status itself has to
      // be there too.
      return Boolean(task.taskStatus) && phaseOf(task) === 'running'
    },
  })
  return reply?.message
}

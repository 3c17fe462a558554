/*
 * Asks the back-end for the current vehicle's live values, upgrades, remote tasks and parameters,
 * and hands the answers to the vehicle records. Each question notes the vehicle's identifier
 * before the wait and is skipped without a login or that identifier. Afterwards the answer is
 * stored only if it fits the vehicle then current and is still wanted. The four kinds count their
 * questions separately, so one never outdates another.
 */
import { asFlag, asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { type ApiEnvelope, rowsOf, UserUtil } from '@/phone/core/http'
import { readCarRealTimeData, readOtaTask } from '@/phone/core/vehicleRecords'
import { createQuestions } from './answers'
import type { VehicleRecords } from './vehicle'

/** The remote tasks of the key cards. */
const TASK_CODES = [
  'REMOTE_NFC_PAIR',
  'REMOTE_NFC_CARD_UID_SET',
  'REMOTE_NFC_VIR_CARD_UID_SET',
  'REMOTE_NFC_CARD_UID_DEL',
  'REMOTE_NFC_VIR_CARD_UID_DEL',
  'REMOTE_NFC_CARD_UID_SWITCH',
]

/** Waiting for the vehicle to power on, and being executed. */
const RUNNING_STATES = ['0', '2']

/**
 * Returns a pair for Object.fromEntries, with the value looked up under the task's own code. Going
 * through text makes the states 2 and '2' count alike.
 */
const readTask = ({ taskParamCode, taskState, taskParamMap }: DataRecord) => {
  const code = asText(taskParamCode)
  return [
    code,
    { isRun: RUNNING_STATES.includes(asText(taskState)), val: asRecord(taskParamMap)[code] },
  ] as const
}

/** What changes by itself while a vehicle is current. An answer for another vehicle changes nothing. */
export function liveData(vehicle: VehicleRecords) {
  const current = vehicle.carBaseInfo
  const nextQuestion = {
    realTimeData: createQuestions(),
    upgrades: createQuestions(),
    tasks: createQuestions(),
    parameters: createQuestions(),
  }

  async function getCurrCarRealTimeData(): Promise<ApiEnvelope | undefined> {
    const { carVin } = current.value
    if (!UserUtil.isLogin() || !carVin) return undefined
    const isWanted = nextQuestion.realTimeData()
    const reply = await ask('POST_FORM', BaseUrl.getRealTimeDataByVins, { vins: carVin })
    const [row] = rowsOf(readCarRealTimeData)(reply)
    // Without the check for undefined, a row lacking a carUuid would match when no vehicle is
    // current.
    const isCurrent = row?.carUuid !== undefined && row.carUuid === current.value.carUuid
    if (isCurrent && isWanted()) vehicle.setCarRealTimeData(row)
    return reply
  }

  async function getCurrCarOtaData(): Promise<void> {
    const { carUuid, carVin } = current.value
    if (!UserUtil.isLogin() || !carUuid) return
    const isWanted = nextQuestion.upgrades()
    const reply = await ask('POST', BaseUrl.queryPartsList, { vin: carVin })
    if (carVin === current.value.carVin && isWanted()) vehicle.setOtaData(rowsOf(readOtaTask)(reply))
  }

  async function queryTaskData(): Promise<ApiEnvelope | undefined> {
    const { terminalId } = current.value
    if (!UserUtil.isLogin() || !terminalId) return undefined
    const isWanted = nextQuestion.tasks()
    const reply = await ask('POST', BaseUrl.queryLastTaskListByTaskParamCode, {
      sendTaskType: 100,
      businessType: 41,
      terminalId,
      taskParamCodeList: TASK_CODES,
    })
    if (terminalId === current.value.terminalId && isWanted()) {
      // An empty reply is an answer too: the tasks become {} and count as set. Of two rows with
      // the same code, the later one wins.
      vehicle.setTaskData(Object.fromEntries(rowsOf(readTask)(reply)))
    }
    return reply
  }

  async function getTerParamVal({ params = {} } = {}): Promise<ApiEnvelope | undefined> {
    const { terminalId } = current.value
    if (!UserUtil.isLogin() || !terminalId) return undefined
    const isWanted = nextQuestion.parameters()
    const reply = await ask('POST', BaseUrl.getTerParamValList, {
      terminalId,
      enumAnalyze: false,
      ...params,
    })
    const [row] = asRecords(reply.data)
    // The back-end may send the terminalId as the number 1 while the record holds '1', hence the
    // comparison as text.
    if (row && asText(row.terminalId) === current.value.terminalId && isWanted()) {
      const values = asRecord(row.paramCodeToValMap)
      // Null is treated as not reported, so the status keeps what it had instead of turning into
      // false.
      const unlocksNearby = values.SENSOR_UNLOCK_FUNC ?? undefined
      if (unlocksNearby !== undefined) vehicle.setInductionUnlockStatus(asFlag(unlocksNearby))
      vehicle.setTerParam(values)
    }
    return reply
  }

  return { getCurrCarRealTimeData, getCurrCarOtaData, queryTaskData, getTerParamVal }
}

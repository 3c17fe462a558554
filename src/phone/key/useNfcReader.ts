import { storeToRefs } from 'pinia'
import { computed, type Ref, watch } from 'vue'
import { asNumber, asText } from '@/kit/data'
import {
  type BleTaskRequest,
  type BleTaskResult,
  bluetoothKeyEngine,
  bluetoothState,
  ERROR_CODE,
} from '@/kit/devices'
import { failureText } from '@/kit/failure'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { usePage } from '@/kit/pages'
import { t } from '@/kit/text'
import { resetPerVehicle } from '@/phone/store/cache'
import { useTerminalStore } from '@/phone/store/terminal'
import { currentVehicleIds, type VehicleIds } from '@/phone/store/useVehicleRecord'
import { useVehicleStore } from '@/phone/store/vehicle'

const SENT_TO_BACK_END_CODES = [ERROR_CODE.TSP_SEND_SUCCESS.code, ERROR_CODE.TSP_LISTENER_SEND_SUCCESS.code]
/** How long the vehicle takes to report the switch's new position. */
const SWITCH_REPORT_DELAY_MS = 2000
const PAIRING_TIMEOUT_MS = 40_000
/** A card's deletion is another type of task than the reader's other commands. */
export const CARD_DELETION_TYPE = 39

interface Command {
  type: string
  /** Logged when the command fails. */
  failure: string
  sendType: string
  vals?: string[]
  timeoutTime?: number
  listenerMode?: boolean
  businessType?: number
  /** By default the current one. The end of a pairing belongs to the vehicle that began it. */
  car?: VehicleIds
  /** Without Bluetooth the back-end sends `task` to the vehicle; `query` looks that task up. */
  task: Record<string, unknown>
  query: { remoteCode: string } | { paramCode: string }
}

/** The vehicle has yet to carry the command out, and may refuse it then. */
export const isHandedOver = ({ code }: BleTaskResult): boolean => SENT_TO_BACK_END_CODES.includes(code)

/** The vehicle's reader of NFC cards, over Bluetooth or through the back-end. */
export function useNfcReader(isUsable: Readonly<Ref<boolean>>) {
  const terminal = useTerminalStore()
  const page = usePage()
  /** The switch's requested position while its command is pending. */
  const nfcPhysicalSwitchSetted = resetPerVehicle<boolean | null>(
    storeToRefs(useVehicleStore()).cachePrefix,
    null,
  )
  let releaseTimer: ReturnType<typeof setTimeout> | undefined

  const nfcPhysicalSwitchData = computed<boolean | null>(() => {
    if (!isUsable.value) return null
    if (nfcPhysicalSwitchSetted.value !== null) return nfcPhysicalSwitchSetted.value

    const { taskData, terParam } = terminal
    const tasks = [taskData.REMOTE_NFC_CARD_UID_SWITCH, taskData.PHY_NFC_CARD_SWITCH]
    const running = tasks.find((task) => task?.isRun)
    if (running) return asNumber(running.val) === 1

    const { connectedState, btSwitchOn, nfcPhysicalCardState } = bluetoothState
    if (connectedState && btSwitchOn && nfcPhysicalCardState !== null) return nfcPhysicalCardState
    const parameter = terParam.PHY_NFC_CARD_SWITCH ?? null
    return parameter === null ? null : asNumber(parameter) === 1
  })

  async function send(command: Command): Promise<BleTaskResult> {
    const { failure, businessType = 41, car = currentVehicleIds(), task, query, ...rest } = command
    const { terminalId, carVin } = car
    const kind = { sendTaskType: 100, businessType }
    const request: BleTaskRequest = {
      ...rest,
      sendParam: { ...kind, terIds: terminalId, ...task },
      queryParam: { ...kind, terminalId, ...query },
      carVin,
    }
    try {
      return await bluetoothKeyEngine.sendCommandOrTspTask(request)
    } catch (reason) {
      console.warn(failure, reason)
      throw reason
    }
  }

  async function sendWithLoading(text: string, command: Command): Promise<BleTaskResult> {
    showLoading(t(text), { mask: true })
    try {
      return await send(command)
    } finally {
      hideLoading()
    }
  }

  async function switchReader(isOn: boolean): Promise<void> {
    clearTimeout(releaseTimer)
    nfcPhysicalSwitchSetted.value = isOn
    const code = 'REMOTE_NFC_CARD_UID_SWITCH'
    try {
      const result = await sendWithLoading(isOn ? 'key.opening' : 'key.closing', {
        type: isOn ? 'openNFC' : 'closeNFC',
        failure: isOn ? '开启NFC实体开关失败' : '关闭NFC实体开关失败',
        sendType: 'L5',
        listenerMode: false,
        task: { terRemoteControlParam: { controlCode: code, controlVal: isOn ? 1 : 0 } },
        query: { remoteCode: code },
      })
      if (isHandedOver(result)) {
        toast(ERROR_CODE.TSP_SEND_SUCCESS.message)
        nfcPhysicalSwitchSetted.value = null
      } else {
        toast({ text: t(isOn ? 'key.opened' : 'key.closed'), icon: 'success' })
        releaseWhenReported()
      }
    } catch (reason) {
      nfcPhysicalSwitchSetted.value = null
      toast(failureText(reason) || t('key.failed'))
    }
  }

  function releaseWhenReported(): void {
    releaseTimer = setTimeout(() => (nfcPhysicalSwitchSetted.value = null), SWITCH_REPORT_DELAY_MS)
  }

  // Once the vehicle has carried out the back-end's task, the position that it reported before is out of date.
  watch(
    () => terminal.taskData.REMOTE_NFC_CARD_UID_SWITCH,
    async (task, before) => {
      if (!before?.isRun || !task || task.isRun || !page.isVisible) return
      if (!task.hasFailed && nfcPhysicalSwitchSetted.value === null) {
        nfcPhysicalSwitchSetted.value = asNumber(task.val) === 1
        releaseWhenReported()
      }
      await terminal.getTerParamVal().catch(() => {})
      bluetoothKeyEngine.sendQuery({ type: 'sendQueryControlStatus' })
    },
  )

  function openPairing(
    type: string,
    pairType: number,
    pairDuration: number,
    car?: VehicleIds,
    timeoutTime?: number,
  ) {
    const controlVal = { pairType, pairDuration }
    return sendWithLoading('key.opening', {
      type,
      failure: pairType === 1 ? '开启NFC实体卡配对失败' : '开启NFC虚拟卡配对失败',
      sendType: 'L9',
      vals: [pairDuration.toString(16).padStart(2, '0')],
      timeoutTime,
      car,
      task: {
        terParamMap: { REMOTE_NFC_PAIR: 1 },
        terRemoteControlParam: { controlCode: 'REMOTE_NFC_PAIR', controlVal },
      },
      query: { paramCode: 'REMOTE_NFC_PAIR' },
    })
  }

  async function deleteNFCPhysicalCardUID(uid: unknown, car?: VehicleIds): Promise<BleTaskResult> {
    const controlVal = formatNfcUid(uid)
    if (!controlVal) throw new Error(t('key.noUid'))
    const code = 'REMOTE_NFC_CARD_UID_DEL'
    try {
      return await sendWithLoading('key.deleting', {
        type: 'deleteNFCPhysicalCardUID',
        failure: '删除NFC卡UID失败',
        sendType: 'L10',
        vals: [controlVal],
        businessType: CARD_DELETION_TYPE,
        car,
        task: { terRemoteControlParam: { controlCode: code, controlVal } },
        query: { remoteCode: code },
      })
    } catch (reason) {
      toast(failureText(reason) || t('key.deleteFailed'))
      throw reason
    }
  }

  return {
    nfcPhysicalSwitchSetted,
    nfcPhysicalSwitchData,
    openNFC: () => switchReader(true),
    closeNFC: () => switchReader(false),
    openNFCPhysicalCardPair: (durationSeconds = 30, car?: VehicleIds) =>
      openPairing('openNFCPhysicalCardPair', 1, durationSeconds, car, PAIRING_TIMEOUT_MS),
    openNFCVirtualCardPair: (durationSeconds = 30, car?: VehicleIds) =>
      openPairing('openNFCVirtualCardPair', 3, durationSeconds, car),
    closeNFCVirtualCardPair: (car?: VehicleIds) =>
      send({
        type: 'closeNFCVirtualCardPair',
        failure: '关闭NFC虚拟卡配对失败',
        sendType: 'L2',
        vals: ['00'],
        car,
        task: { terParamMap: { REMOTE_NFC_PAIR: 0 } },
        query: { paramCode: 'REMOTE_NFC_PAIR' },
      }),
    deleteNFCPhysicalCardUID,
    formatNfcUid,
  }
}

/** A card's UID as the reader takes it: at most eight hex digits in capitals, or "". */
export function formatNfcUid(uid: unknown): string {
  if (typeof uid === 'number') return Number.isFinite(uid) ? (uid >>> 0).toString(16).toUpperCase() : ''
  const digits = asText(uid).trim().replace(/^0x/i, '')
  return digits
    .replace(/[^\da-f]/gi, '')
    .toUpperCase()
    .slice(0, 8)
}

/** A card's UID in a response. A number becomes its four bytes, as its decimal digits would name another card. */
export function readNfcUid(uid: unknown): string {
  return typeof uid === 'number' ? formatNfcUid(uid).padStart(8, '0') : asText(uid)
}

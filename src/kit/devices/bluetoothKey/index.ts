import { computed, effectScope, reactive, shallowRef, watch } from 'vue'
import { type Failure, failureText } from '@/kit/failure'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { guard, type Permission } from '../permissions'
import { simulation } from '../simulation'
import { readVehicle, setVehicleRecord, sendToVehicle } from '../vehicle'
import './texts'

export type { VehicleRecord, VehicleReport } from '../vehicle'

export interface KeyVehicle {
  carVin: string
  terminalId: string
  mac?: string
  secret?: string
}

export type KeyCommand = 'findCar' | 'unlockCar' | 'lockCar'

export interface BleTaskRequest {
  type: string
  sendType: string
  vals?: string[]
  timeoutTime?: number
  listenerMode?: boolean
  sendParam: Record<string, unknown>
  queryParam: Record<string, unknown>
  carVin: string
}

export interface BleTaskResult extends Failure {
  /** After pairing over Bluetooth: the card that was held to the reader. */
  cardUid?: string
}

const result = (code: number, text: string): BleTaskResult => ({
  code,
  get message() {
    return t(`device.key.${text}`)
  },
})

export const ERROR_CODE = {
  SUCCESS: result(0, 'done'),
  NOT_CONNECTED: result(1001, 'notConnected'),
  TIMEOUT: result(1002, 'timeout'),
  REFUSED: result(1003, 'refused'),
  MISSING: result(1004, 'missing'),
  TSP_SEND_SUCCESS: result(2001, 'sent'),
  TSP_LISTENER_SEND_SUCCESS: result(2002, 'followed'),
}

const CONNECT_DELAY_MS = 1500
const DISCONNECT_DELAY_MS = 1000
const COMMAND_TIMEOUT_MS = 10_000
/** Only a card answers a pairing, and the reader waits half a minute for one. */
const PAIRING_TIMEOUT_MS = 30_000
const MAX_LOG_ROWS = 200

/** The state of the digital key's Bluetooth connection, shared by all pages. */
export const bluetoothState = /* @__PURE__ */ reactive({
  connectedState: false,
  /** The vehicle reports itself locked; null: not reported. */
  vehicleLockStatus: null as boolean | null,
  btSwitchOn: true,
  /** null: not reported. */
  nfcPhysicalCardState: null as boolean | null,
  /** The newest first. */
  logs: [] as { time: number; text: string }[],
  /** Reconnects to the vehicle's T-box, starting with the permission requests. */
  connectTBox(): void {
    if (WITH_STAND_INS && target.value)
      guard('openBluetoothAdapter', requiredPermissions()).catch((reason) => log(failureText(reason)))
  },
})

const target = /* @__PURE__ */ shallowRef<KeyVehicle>()
const isReachable = /* @__PURE__ */ computed(() => {
  const { isOn, isVehicleNear } = simulation.bluetooth
  const isAllowed = requiredPermissions().every(
    (permission) => simulation.permissions[permission] === 'granted',
  )
  return target.value !== undefined && isOn && isVehicleNear && isAllowed
})

/** Android needs the location permission to scan for nearby devices. */
function requiredPermissions(): Permission[] {
  return simulation.os === 'android' ? ['bluetooth', 'location'] : ['bluetooth']
}

function log(text: string): void {
  bluetoothState.logs = [{ time: Date.now(), text }, ...bluetoothState.logs].slice(0, MAX_LOG_ROWS)
}

let timer: ReturnType<typeof setTimeout> | undefined
let hasBegun = false

/** Once a vehicle is set, it connects and disconnects automatically. */
function begin(): void {
  if (hasBegun) return
  hasBegun = true
  // Detached: the link outlives the page that happens to ask for it first.
  effectScope(true).run(followPhone)
}

function followPhone(): void {
  watch([target, isReachable], seek, { immediate: true, flush: 'sync' })
  watch(() => ({ ...simulation.vehicle }), report, { flush: 'sync' })
  watch(
    () => simulation.bluetooth.isOn,
    (isOn) => (bluetoothState.btSwitchOn = isOn),
    {
      immediate: true,
      flush: 'sync',
    },
  )
}

function seek(): void {
  clearTimeout(timer)
  const { connectedState } = bluetoothState
  if (isReachable.value && !connectedState) timer = setTimeout(connect, CONNECT_DELAY_MS)
  if (!isReachable.value && connectedState) timer = setTimeout(disconnect, DISCONNECT_DELAY_MS)
}

async function connect(): Promise<void> {
  const vehicle = target.value
  if (!vehicle) return
  await readVehicle(vehicle.carVin)
  if (target.value !== vehicle || !isReachable.value) return
  bluetoothState.connectedState = true
  report()
  log(t('device.key.connected', { vehicle: vehicle.carVin }))
}

function disconnect(): void {
  if (!bluetoothState.connectedState) return
  bluetoothState.connectedState = false
  bluetoothState.nfcPhysicalCardState = null
  log(t('device.key.lost'))
  abortCommand(ERROR_CODE.NOT_CONNECTED)
  seek()
}

function report(): void {
  if (!bluetoothState.connectedState) return
  const { carVin, isLocked } = simulation.vehicle
  bluetoothState.vehicleLockStatus = carVin === target.value?.carVin ? isLocked : null
  bluetoothState.nfcPhysicalCardState = simulation.vehicle.takesCards
}

let pendingCommand = ''
/** Ends the pending command without the vehicle's answer. */
let abortCommand = (_reason: BleTaskResult): void => {}
let lastCommand: Promise<unknown> = Promise.resolve()

/** The T-box takes one command at a time. */
function transmit(command: string, carVin?: string, timeout?: number): Promise<BleTaskResult> {
  const answered = lastCommand.then(() => exchange(command, carVin, timeout))
  lastCommand = answered.catch(() => {})
  return answered
}

function exchange(
  command: string,
  carVin = target.value?.carVin,
  timeout = command === 'openNFCVirtualCardPair' ? PAIRING_TIMEOUT_MS : COMMAND_TIMEOUT_MS,
): Promise<BleTaskResult> {
  return new Promise((resolve, reject) => {
    if (!bluetoothState.connectedState || !carVin || carVin !== target.value?.carVin) {
      return reject(ERROR_CODE.NOT_CONNECTED)
    }
    const limit = setTimeout(() => reject(ERROR_CODE.TIMEOUT), timeout)
    pendingCommand = command
    abortCommand = (reason) => {
      clearTimeout(limit)
      reject(reason)
    }
    log(t('device.key.command', { command }))
    sendToVehicle(carVin, command, (answer, cardUid) => {
      if (answer === 'gone') return disconnect()
      clearTimeout(limit)
      if (answer === 'done') resolve(cardUid ? { ...ERROR_CODE.SUCCESS, cardUid } : ERROR_CODE.SUCCESS)
      else reject(ERROR_CODE.REFUSED)
    })
  })
}

type TaskSender = (request: BleTaskRequest) => Promise<BleTaskResult>
let sendTask: TaskSender | undefined

/** The app supplies the function that sends a task through the back-end when Bluetooth is unavailable. */
function setTaskSender(send: TaskSender): void {
  sendTask = send
}

const simulatedEngine = {
  /** Which vehicle to connect to; undefined ends the link. */
  connectTo(vehicle: KeyVehicle | undefined): void {
    if (vehicle?.carVin === target.value?.carVin) return
    target.value = vehicle
    disconnect()
    begin()
    bluetoothState.connectTBox()
  },

  setTaskSender,

  /** The back-end's record of the vehicle: read when the link comes up, told of every change. */
  setVehicleRecord,

  /** The result appears in `bluetoothState`. */
  sendQuery(query: { type: string }): void {
    if (!bluetoothState.connectedState || !target.value) return
    log(t('device.key.command', { command: query.type }))
    void readVehicle(target.value.carVin)
  },

  /** Rejects when the vehicle refuses, doesn't respond or is out of range. */
  sendCommand: ({ type }: { type: KeyCommand }): Promise<BleTaskResult> => transmit(type),

  /** Over Bluetooth where there is a link, otherwise as a task of the back-end. */
  async sendCommandOrTspTask(request: BleTaskRequest): Promise<BleTaskResult> {
    // Only a card answers a pairing, so the command that ends it can't wait for its turn.
    if (request.type === 'closeNFCVirtualCardPair' && pendingCommand === 'openNFCVirtualCardPair') {
      abortCommand(ERROR_CODE.REFUSED)
    }
    try {
      return await transmit(request.type, request.carVin, request.timeoutTime)
    } catch (reason) {
      if (reason !== ERROR_CODE.NOT_CONNECTED || !sendTask) throw reason
      return sendTask(request)
    }
  },
}

const missingEngine: typeof simulatedEngine = {
  connectTo() {},
  setTaskSender,
  setVehicleRecord() {},
  sendQuery() {},
  sendCommand: () => Promise.reject(ERROR_CODE.MISSING),
  sendCommandOrTspTask: (request) => sendTask?.(request) ?? Promise.reject(ERROR_CODE.MISSING),
}

export const bluetoothKeyEngine = WITH_STAND_INS ? simulatedEngine : missingEngine

import { computed, reactive, shallowRef, watch } from 'vue'
import { type Failure, failureText } from '@/kit/failure'
import { t } from '@/kit/text'
import { guard, type Permission } from './permissions'
import { simulation } from './simulation'
import { readVehicle, setVehicleRecord, tellVehicle } from './vehicle'
import './texts'

export type { VehicleRecord, VehicleReport } from './vehicle'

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

export type BleTaskResult = Failure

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
  TSP_SEND_SUCCESS: result(2001, 'sent'),
  TSP_LISTENER_SEND_SUCCESS: result(2002, 'followed'),
}

const CONNECTING = 1500
const LOSING = 1000
const TIMEOUT = 10_000
const LOG_ROWS = 200

/** The digital key's link to the vehicle, one for all pages. */
export const bluetoothState = /* @__PURE__ */ reactive({
  connectedState: false,
  /** The vehicle reports itself locked; null: not reported. */
  vehicleLockStatus: null as boolean | null,
  btSwitchOn: true,
  /** null: not reported. */
  nfcPhysicalCardState: null as boolean | null,
  logs: [] as { time: number; text: string }[],
  /** Starts the connection to the vehicle's T-box again, from the question for permissions on. */
  connectTBox(): void {
    if (target.value) guard('openBluetoothAdapter', needs()).catch((reason) => log(failureText(reason)))
  },
})

const target = /* @__PURE__ */ shallowRef<KeyVehicle>()
const isReachable = /* @__PURE__ */ computed(() => {
  const { isOn, isVehicleNear } = simulation.bluetooth
  const isAllowed = needs().every((permission) => simulation.permissions[permission] === 'granted')
  return target.value !== undefined && isOn && isVehicleNear && isAllowed
})

/** Android finds devices near by only for those who may know where they are. */
function needs(): Permission[] {
  return simulation.os === 'android' ? ['bluetooth', 'location'] : ['bluetooth']
}

function log(text: string): void {
  bluetoothState.logs = [...bluetoothState.logs.slice(1 - LOG_ROWS), { time: Date.now(), text }]
}

let timer: ReturnType<typeof setTimeout> | undefined
let hasBegun = false

/** From the first vehicle on, the link comes and goes by itself. */
function begin(): void {
  if (hasBegun) return
  hasBegun = true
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
  if (isReachable.value && !connectedState) timer = setTimeout(connect, CONNECTING)
  if (!isReachable.value && connectedState) timer = setTimeout(disconnect, LOSING)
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
  breakOff()
  seek()
}

function report(): void {
  if (!bluetoothState.connectedState) return
  const { carVin, isLocked } = simulation.vehicle
  bluetoothState.vehicleLockStatus = carVin === target.value?.carVin ? isLocked : null
  bluetoothState.nfcPhysicalCardState = simulation.vehicle.takesCards
}

/** Ends the command that waits for its answer. */
let breakOff = (): void => {}
let lastCommand: Promise<unknown> = Promise.resolve()

/** The T-box takes one command at a time. */
function transmit(command: string, carVin?: string, timeout?: number): Promise<BleTaskResult> {
  const answered = lastCommand.then(() => exchange(command, carVin, timeout))
  lastCommand = answered.catch(() => {})
  return answered
}

function exchange(command: string, carVin = target.value?.carVin, timeout = TIMEOUT): Promise<BleTaskResult> {
  return new Promise((resolve, reject) => {
    if (!bluetoothState.connectedState || !carVin || carVin !== target.value?.carVin) {
      return reject(ERROR_CODE.NOT_CONNECTED)
    }
    const limit = setTimeout(() => reject(ERROR_CODE.TIMEOUT), timeout)
    breakOff = () => {
      clearTimeout(limit)
      reject(ERROR_CODE.NOT_CONNECTED)
    }
    log(t('device.key.command', { command }))
    tellVehicle(carVin, command, (answer) => {
      if (answer === 'gone') return disconnect()
      clearTimeout(limit)
      if (answer === 'done') resolve(ERROR_CODE.SUCCESS)
      else reject(ERROR_CODE.REFUSED)
    })
  })
}

let sendTask: ((request: BleTaskRequest) => Promise<BleTaskResult>) | undefined

export const bluetoothKeyEngine = {
  /** Which vehicle to connect to; undefined ends the link. */
  connectTo(vehicle: KeyVehicle | undefined): void {
    if (vehicle?.carVin === target.value?.carVin) return
    target.value = vehicle
    disconnect()
    begin()
    bluetoothState.connectTBox()
  },

  /** How a task reaches the vehicle when Bluetooth can't: given by the app. */
  setTaskRoad(send: (request: BleTaskRequest) => Promise<BleTaskResult>): void {
    sendTask = send
  },

  /** The back-end's record of the vehicle: read when the link comes up, told of every change. */
  setVehicleRecord,

  /** The answer shows in `bluetoothState`. */
  sendQuery(query: { type: string }): void {
    if (!bluetoothState.connectedState || !target.value) return
    log(t('device.key.command', { command: query.type }))
    void readVehicle(target.value.carVin)
  },

  /** Rejects when the vehicle refuses, doesn't answer or is out of reach. */
  sendCommand: ({ type }: { type: KeyCommand }): Promise<BleTaskResult> => transmit(type),

  /** Over Bluetooth where there is a link, otherwise as a task of the back-end. */
  async sendCommandOrTspTask(request: BleTaskRequest): Promise<BleTaskResult> {
    try {
      return await transmit(request.type, request.carVin, request.timeoutTime)
    } catch (reason) {
      if (reason !== ERROR_CODE.NOT_CONNECTED || !sendTask) throw reason
      return sendTask(request)
    }
  },
}

import { reactive } from 'vue'

/** The digital key's link to the vehicle, one for all pages. */
export const bluetoothState = reactive({
  connectedState: false,
  /** The vehicle reports itself locked. */
  vehicleLockStatus: true,
  btSwitchOn: true,
  /** null: not reported. */
  nfcPhysicalCardState: null as boolean | null,
  logs: [] as { time: number; text: string }[],
  /** Starts the connection to the vehicle's T-box again. */
  connectTBox: (): void => {},
})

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
export interface BleTaskResult {
  code: number
  message: string
}

export const ERROR_CODE = {
  SUCCESS: { code: 0, message: '操作成功' },
  NOT_CONNECTED: { code: 1001, message: '蓝牙未连接' },
  TIMEOUT: { code: 1002, message: '车辆没有响应，请靠近车辆重试' },
  REFUSED: { code: 1003, message: '车辆拒绝了该操作' },
  TSP_SEND_SUCCESS: { code: 2001, message: '指令已下发，请稍候' },
  TSP_LISTENER_SEND_SUCCESS: { code: 2002, message: '指令已下发，正在等待车辆确认' },
} satisfies Record<string, BleTaskResult>

export const bluetoothKeyEngine = {
  /** Which vehicle to connect to; undefined ends the link. */
  connectTo(
    _vehicle: { carVin: string; terminalId: string; mac?: string; secret?: string } | undefined,
  ): void {},
  /** How a task reaches the vehicle when Bluetooth can't: given by the app. */
  setTaskRoad(_send: (request: BleTaskRequest) => Promise<BleTaskResult>): void {},
  sendQuery(_query: { type: string }): void {},
  async sendCommand(_command: { type: KeyCommand }): Promise<BleTaskResult> {
    return ERROR_CODE.NOT_CONNECTED
  },
  async sendCommandOrTspTask(_request: BleTaskRequest): Promise<BleTaskResult> {
    return ERROR_CODE.NOT_CONNECTED
  },
}

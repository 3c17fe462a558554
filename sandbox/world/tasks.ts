import { asRecord, type DataRecord } from '@/kit/data'
import { SECOND } from './time'
import type { Vehicle } from './vehicles'
import { part, type World } from './world'

/** The states of a remote task. It waits until the vehicle has power. */
const TASK_STATE = { waiting: 0, running: 2, done: 3, failed: 4 }

export const isRunning = (state: number): boolean => state < TASK_STATE.done

export interface RemoteTask {
  terminalId: string
  /** "0xFA02" or "REMOTE_NFC_PAIR". */
  code: string
  /** Tasks are listed for one type at a time. */
  businessType: number
  /** The parameter's name and the value that it sets. */
  values: DataRecord
  /** When the vehicle received it; undefined while the vehicle sleeps. */
  receivedAt: number | undefined
  fails: boolean
  /** Its change has been written to the vehicle's settings. */
  isApplied?: boolean
}

/** The type of the commands to the card reader. */
const READER_COMMAND = 41

/** Remote settings by the field that holds them. */
export const PARAMETERS: Record<string, string> = {
  vibrateRate: '0xFA02',
  lightTime: '0xFA09',
  noveiceMode: '0xFA0A',
}

class RemoteTasks {
  private readonly all: RemoteTask[] = []
  /** Set by a situation: vehicles refuse what they are told. */
  failing = false

  constructor(private readonly world: World) {}

  send(
    { terminalId, asleepSince }: Vehicle,
    code: string,
    values: DataRecord,
    businessType = READER_COMMAND,
  ): void {
    const receivedAt = asleepSince === undefined ? this.world.now : undefined
    this.all.push({ terminalId, code, values, businessType, receivedAt, fails: this.failing })
  }

  /** Brings the vehicle back online and delivers its waiting tasks. */
  wake(vehicle: Vehicle): void {
    vehicle.asleepSince = undefined
    for (const task of this.of(vehicle)) task.receivedAt ??= this.world.now
  }

  last(vehicle: Vehicle, code: string): RemoteTask | undefined {
    this.applyDone(vehicle)
    return this.of(vehicle).findLast((task) => task.code === code)
  }

  state({ receivedAt = Infinity, fails }: RemoteTask): number {
    const passed = this.world.now - receivedAt
    if (passed < 4 * SECOND) return TASK_STATE.waiting
    if (passed < 8 * SECOND) return TASK_STATE.running
    return fails ? TASK_STATE.failed : TASK_STATE.done
  }

  /** Writes the change of each finished task to the vehicle's settings, once. */
  applyDone(vehicle: Vehicle): void {
    for (const task of this.of(vehicle)) {
      if (task.isApplied || this.state(task) !== TASK_STATE.done) continue
      task.isApplied = true
      const value = task.values[task.code]
      if (task.code === 'REMOTE_NFC_CARD_UID_SWITCH') vehicle.settings.PHY_NFC_CARD_SWITCH = value
      else if (task.code !== 'REMOTE_NFC_PAIR') Object.assign(vehicle.settings, task.values)
      else if (asRecord(value).pairType) this.reportCard(task)
    }
  }

  /** Somebody holds a card to the reader while its pairing window is open. */
  private reportCard(pairing: RemoteTask): void {
    const code = 'REMOTE_NFC_VIR_CARD_UID_SET'
    const cardUid = this.world.random(`card ${this.all.length}`).digits(8)
    this.all.push({ ...pairing, code, values: { [code]: cardUid } })
  }

  private of(vehicle: Vehicle): RemoteTask[] {
    return this.all.filter((task) => task.terminalId === vehicle.terminalId)
  }
}

export const remoteTasks = part((world) => new RemoteTasks(world))

/** The vehicle's settings, including the changes of finished tasks. */
export function settingsOf(vehicle: Vehicle, world: World): DataRecord {
  remoteTasks(world).applyDone(vehicle)
  return vehicle.settings
}

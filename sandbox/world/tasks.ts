import type { DataRecord } from '@/kit/data'
import { SECOND } from './time'
import type { Vehicle } from './vehicles'
import { part, type World } from './world'

/** What a remote task is at: waiting for the vehicle's power, being carried out, done, or failed. */
const TASK_STATE = { waiting: 0, running: 2, done: 3, failed: 4 }

export interface RemoteTask {
  terminalId: string
  /** "0xFA02" or "REMOTE_NFC_PAIR". */
  code: string
  /** The parameter's name and the value that it sets. */
  values: DataRecord
  sentAt: number
  fails: boolean
}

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

  send(vehicle: Vehicle, code: string, values: DataRecord): void {
    const { terminalId } = vehicle
    this.all.push({ terminalId, code, values, sentAt: this.world.now, fails: this.failing })
  }

  last(vehicle: Vehicle, code: string): RemoteTask | undefined {
    return this.of(vehicle).findLast((task) => task.code === code)
  }

  of(vehicle: Vehicle): RemoteTask[] {
    return this.all.filter((task) => task.terminalId === vehicle.terminalId)
  }

  state(task: RemoteTask, vehicle: Vehicle): number {
    const passed = this.world.now - task.sentAt
    if (vehicle.asleepSince !== undefined || passed < 4 * SECOND) return TASK_STATE.waiting
    if (passed < 8 * SECOND) return TASK_STATE.running
    return task.fails ? TASK_STATE.failed : TASK_STATE.done
  }
}

export const remoteTasks = part((world) => new RemoteTasks(world))

/** The vehicle's settings with all that was carried out since. */
export function settingsOf(vehicle: Vehicle, world: World): DataRecord {
  const tasks = remoteTasks(world)
  const done = tasks.of(vehicle).filter((task) => tasks.state(task, vehicle) === TASK_STATE.done)
  return Object.assign({}, vehicle.settings, ...done.map((task) => task.values))
}

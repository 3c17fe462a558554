import { simulation } from './simulation'

/** What a vehicle tells of itself over Bluetooth. */
export interface VehicleReport {
  isLocked: boolean
  /** The card reader takes physical NFC cards. */
  takesCards: boolean
}

/** The back-end that knows the same vehicle, so that both tell the same. */
export interface VehicleRecord {
  read: (carVin: string) => Promise<Partial<VehicleReport>>
  /** The vehicle carried out what the phone asked for. */
  changed: (carVin: string, change: Partial<VehicleReport>) => Promise<void>
}

export type VehicleAnswer = 'done' | 'refused' | 'gone'

const PAUSE = 700
const LATE = 6000
/** Someone has to hold a card to the reader first. */
const PAIRING = 3000

const CHANGES: Record<string, Partial<VehicleReport>> = {
  unlockCar: { isLocked: false },
  lockCar: { isLocked: true },
  openNFC: { takesCards: true },
  closeNFC: { takesCards: false },
}

let record: VehicleRecord | undefined

export function setVehicleRecord(next: VehicleRecord): void {
  record = next
}

/** The vehicle's state as its key link comes up. */
export async function readVehicle(carVin: string): Promise<void> {
  const report = await record?.read(carVin).catch(() => undefined)
  Object.assign(simulation.vehicle, report)
}

/** The vehicle hears a command; what it answers, when and how often is its own affair. */
export function tellVehicle(carVin: string, command: string, answer: (answer: VehicleAnswer) => void): void {
  const { commands } = simulation.bluetooth
  if (commands === 'unanswered') return
  const pause = commands === 'late' ? LATE : /^open.+Pair$/.test(command) ? PAIRING : PAUSE
  setTimeout(() => {
    if (commands === 'refused') return answer('refused')
    if (commands === 'dropped') return answer('gone')
    carryOut(carVin, command)
    answer('done')
    if (commands === 'doubled') answer('done')
  }, pause)
}

function carryOut(carVin: string, command: string): void {
  const change = CHANGES[command]
  if (!change) return
  Object.assign(simulation.vehicle, change)
  record?.changed(carVin, change).catch(() => {})
}

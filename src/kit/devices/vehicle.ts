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
  /** The vehicle carried out a command. Called again later when it rejects. */
  changed: (carVin: string, change: Partial<VehicleReport>) => Promise<void>
}

export type VehicleAnswer = 'done' | 'refused' | 'gone'

const PAUSE = 700
const LATE = 6000
/** Someone has to hold a card to the reader first. */
const PAIRING = 3000
const REPORT_RETRY_DELAY_MS = 2000

const CHANGES: Record<string, Partial<VehicleReport>> = {
  unlockCar: { isLocked: false },
  lockCar: { isLocked: true },
  openNFC: { takesCards: true },
  closeNFC: { takesCards: false },
}

let record: VehicleRecord | undefined
let changeCount = 0
let isReporting = false
let retryTimer: ReturnType<typeof setTimeout> | undefined

export function setVehicleRecord(next: VehicleRecord): void {
  record = next
  void reportChanges()
}

/** Takes over the back-end's state, except where the vehicle has changed since. */
export async function readVehicle(carVin: string): Promise<void> {
  const countBefore = changeCount
  const unreported = simulation.unreported.filter((entry) => entry.carVin === carVin)
  const report = await record?.read(carVin).catch(() => undefined)
  if (changeCount !== countBefore) return
  apply(
    carVin,
    unreported.reduce((state, { change }) => ({ ...state, ...change }), report ?? {}),
  )
}

function apply(carVin: string, state: Partial<VehicleReport>): void {
  Object.assign(simulation.vehicle, state, state.isLocked !== undefined && { carVin })
}

/** Tells the back-end of each change in order, and retries until it has heard them all. */
async function reportChanges(): Promise<void> {
  if (isReporting || !record) return
  isReporting = true
  clearTimeout(retryTimer)
  try {
    for (let next = simulation.unreported[0]; next; next = simulation.unreported[0]) {
      await record.changed(next.carVin, { ...next.change })
      simulation.unreported = simulation.unreported.slice(1)
    }
  } catch {
    retryTimer = setTimeout(() => void reportChanges(), REPORT_RETRY_DELAY_MS)
  } finally {
    isReporting = false
  }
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
  apply(carVin, change)
  changeCount++
  simulation.unreported = [...simulation.unreported, { carVin, change: { ...change } }]
  void reportChanges()
}

import { simulation } from './simulation'

/** The state that a vehicle reports over Bluetooth. */
export interface VehicleReport {
  isLocked: boolean
  /** The card reader accepts physical NFC cards. */
  takesCards: boolean
}

/** The back-end's record of the simulated vehicle, which keeps the two consistent. */
export interface VehicleRecord {
  read: (carVin: string) => Promise<Partial<VehicleReport>>
  /** The vehicle carried out a command. Called again later when it rejects. */
  changed: (carVin: string, change: Partial<VehicleReport>) => Promise<void>
}

export type VehicleResponse = 'done' | 'refused' | 'gone'

const RESPONSE_DELAY_MS = 700
const LATE_RESPONSE_MS = 6000
/** Someone has to hold a card to the reader first. */
const CARD_PAIRING_MS = 3000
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

/** Sends a command to the simulated vehicle, which may respond late, twice or never. */
export function sendToVehicle(
  carVin: string,
  command: string,
  respond: (response: VehicleResponse, cardUid?: string) => void,
): void {
  const { commands } = simulation.bluetooth
  if (commands === 'unanswered') return
  const isPairing = /^open.+Pair$/.test(command)
  const pause = commands === 'late' ? LATE_RESPONSE_MS : isPairing ? CARD_PAIRING_MS : RESPONSE_DELAY_MS
  setTimeout(() => {
    if (commands === 'refused') return respond('refused')
    if (commands === 'dropped') return respond('gone')
    execute(carVin, command)
    respond('done', isPairing ? newCardUid() : undefined)
    if (commands === 'doubled') respond('done')
  }, pause)
}

const newCardUid = (): string =>
  Array.from({ length: 8 }, () =>
    Math.floor(Math.random() * 16)
      .toString(16)
      .toUpperCase(),
  ).join('')

function execute(carVin: string, command: string): void {
  const change = CHANGES[command]
  if (!change) return
  apply(carVin, change)
  changeCount++
  simulation.unreported = [...simulation.unreported, { carVin, change: { ...change } }]
  void reportChanges()
}

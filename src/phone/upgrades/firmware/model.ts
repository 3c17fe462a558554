import type { OtaTask } from '@/phone/core/vehicleRecords'

export const DEFAULT_DURATION_MIN = 30

export type UpgradePhase = 'none' | 'offered' | 'running' | 'done' | 'failed'

const PHASES: Record<number, UpgradePhase> = { 1: 'offered', 5: 'done', 6: 'failed', 7: 'failed' }

export function phaseOf({ taskId, taskStatus = 0 }: OtaTask): UpgradePhase {
  return taskId ? (PHASES[taskStatus] ?? 'running') : 'none'
}

/** Riders see only the last two characters of a version. */
export const shortVersion = (version = ''): string => version.slice(-2)

/** A precondition of the start. */
export interface OtaConditionItem {
  tip: string
  desc: string
  /** Whether it is met. */
  flag: boolean
}

/** Whether an activity still takes check-ins. */
export const CheckStatus = { open: 1, ended: 2 } as const

export const STATUSES: number[] = [CheckStatus.open, CheckStatus.ended]

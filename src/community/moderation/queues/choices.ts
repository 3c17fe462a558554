// The buttons of each queue: what they decide, and the key of their label.

export const APPLICATION_CHOICES = [
  ['refuse', 'admin.refuse'],
  ['pass', 'admin.pass'],
] as const

export const REVIEW_CHOICES = [
  ['delete', 'admin.delete'],
  ['refuse', 'admin.reject'],
  ['pass', 'admin.pass'],
] as const

/** To pass is to leave the reported content as it is. */
export const reportChoices = (passLabel: string) =>
  [
    ['delete', 'admin.delete'],
    ['mute', 'admin.mute'],
    ['pass', passLabel],
  ] as const

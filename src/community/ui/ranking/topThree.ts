import first from 'emoji:1st-place-medal'
import second from 'emoji:2nd-place-medal'
import third from 'emoji:3rd-place-medal'

const DECORATIONS = [
  { medal: first, tint: 'var(--error)' },
  { medal: second, tint: 'var(--info)' },
  { medal: third, tint: 'var(--warning)' },
]

/** The medal and the colour of a place, counted from 1; undefined from the fourth on. */
export const topThree = (place: number) => DECORATIONS[place - 1]

import type { BlindBox } from '@/community/api/blindBox'

const MAX_NAME_WIDTH = 10
const HUES_DEG = [0, 320, 170, 230]

/** Gives each box its own wrapping paper. */
export const tintOf = ({ id }: BlindBox) => ({
  filter: `hue-rotate(${HUES_DEG[Number(id) % HUES_DEG.length] ?? 0}deg)`,
})

/** A nickname for the broadcast. A character outside Latin-1 is two wide, an emoji four. */
export function subString(nickname: string): string {
  let cut = ''
  let width = 0
  for (const character of nickname) {
    width += character > '\xff' ? 2 * character.length : 1
    if (width > MAX_NAME_WIDTH) return `${cut}...`
    cut += character
  }
  return cut
}

/** Splits a text into pieces and marks those that match the typed text. */
export function marking(whole: string, typed: string): { text: string; isMatch: boolean }[] {
  if (!typed) return [{ text: whole, isMatch: false }]
  const literal = typed.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  return whole
    .split(new RegExp(`(${literal})`, 'i'))
    .map((text, index) => ({ text, isMatch: index % 2 === 1 }))
    .filter(({ text }) => text)
}

/** 1 when the first version is the newer one, else -1. */
export function compareVersion(first: string, second: string): 1 | -1 {
  const [ours, theirs] = [first.split('.'), second.split('.')]
  for (const [place, part] of ours.entries()) {
    const difference = Number.parseInt(part) - Number.parseInt(theirs[place] ?? '0')
    if (difference) return difference > 0 ? 1 : -1
  }
  return -1
}

/** 1 when the first version is newer, -1 when it is older, 0 when they are the same. */
export function compareVersion(first: string, second: string): -1 | 0 | 1 {
  const [ours, theirs] = [first.split('.'), second.split('.')]
  for (let part = 0; part < Math.max(ours.length, theirs.length); part++) {
    const difference = Number.parseInt(ours[part] ?? '0') - Number.parseInt(theirs[part] ?? '0')
    if (difference) return difference > 0 ? 1 : -1
  }
  return 0
}

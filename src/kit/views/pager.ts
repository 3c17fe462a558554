/** The signed distance, in pages, from position `at` to `page`. */
export function distanceTo(page: number, at: number, count: number, isCircular: boolean): number {
  return isCircular ? shortWay((page - at) % count, count) : page - at
}

/** The shorter way round, where the first page follows the last. */
function shortWay(way: number, count: number): number {
  if (way > count / 2) return way - count
  return way < -count / 2 ? way + count : way
}

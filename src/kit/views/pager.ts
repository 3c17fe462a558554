export function clampPage(index: number, count: number): number {
  return Math.min(Math.max(index, 0), Math.max(count - 1, 0))
}

/** The short way from one place to another when the last page is followed by the first. */
export function nearestTurn(from: number, to: number, count: number): number {
  const way = (to - from) % count
  if (way > count / 2) return way - count
  return way < -count / 2 ? way + count : way
}

/** How many pages `page` lies behind (below 0) or ahead of the place where the pager stands. */
export function distanceTo(page: number, at: number, count: number, isCircular: boolean): number {
  return isCircular ? nearestTurn(at, page, count) : page - at
}

/** How many pages `page` lies behind (below 0) or ahead of the place where the pager stands. */
export function distanceTo(page: number, at: number, count: number, isCircular: boolean): number {
  return isCircular ? shortWay((page - at) % count, count) : page - at
}

/** The last page is followed by the first. */
function shortWay(way: number, count: number): number {
  if (way > count / 2) return way - count
  return way < -count / 2 ? way + count : way
}

/*
 * Reorders equally sized entries by touch or mouse through `useDrag`. `start` measures the
 * entries, `move` finds the place nearest to the held one and pushes the others aside with
 * transforms, and `end` clears the styles, reports the new order and lets the held entry glide
 * home. They share `all`, `places`, `from` and `to`, which each start sets anew.
 */
import { nextTick, type Ref } from 'vue'
import { useDrag } from './drag'

interface SortingOptions {
  /** CSS selector of the movable children, which must all have the same size. */
  entries: string
  isOff?: () => boolean
  /** Indexes count the movable children only. */
  move: (from: number, to: number) => void
}

const SHIFT_MS = 150

/** Drag to reorder. It never moves DOM nodes: the caller reorders its data in `move`. */
export function useSorting(
  list: Readonly<Ref<HTMLElement | undefined | null>>,
  { entries, isOff, move }: SortingOptions,
): void {
  let all: HTMLElement[] = []
  let places: DOMRect[] = []
  let from = 0
  let to = 0

  /** The index at which an entry shows while the dragged one is over index `to`. */
  function placeOf(index: number): number {
    // Dragging from 1 to 3 shows entries 2 and 3 at 1 and 2; dragging from 3 to 1 shows 1 and 2 at
    // 2 and 3.
    if (index > from && index <= to) return index - 1
    return index < from && index >= to ? index + 1 : index
  }

  function shift(index: number, target: number): { x: number; y: number } {
    const [own, other] = [places[index], places[target]]
    return own && other ? { x: other.x - own.x, y: other.y - own.y } : { x: 0, y: 0 }
  }

  function draw(x: number, y: number): void {
    all.forEach((entry, index) => {
      if (index === from) {
        entry.style.transform = `translate(${x}px, ${y}px) scale(1.06)`
        return
      }
      const away = shift(index, placeOf(index))
      entry.style.transform = `translate(${away.x}px, ${away.y}px)`
      entry.style.transition = `transform ${SHIFT_MS}ms`
    })
  }

  function clearStyles(): void {
    all.forEach((entry) => Object.assign(entry.style, { transform: '', transition: '', zIndex: '' }))
  }

  useDrag(list, {
    axis: 'both',
    rest: true,
    isOff,
    start(_, target) {
      all = [...(list.value?.querySelectorAll<HTMLElement>(entries) ?? [])]
      places = all.map((entry) => entry.getBoundingClientRect())
      from = to = all.findIndex((entry) => target instanceof Node && entry.contains(target))
      const held = all[from]
      if (!held) return false
      held.style.zIndex = '1'
      draw(0, 0)
    },
    move({ x, y }) {
      // Compares with the places measured in `start`, so entries already pushed aside don't change
      // which one is nearest.
      const distances = places.map((_, index) => {
        const way = shift(from, index)
        return Math.hypot(way.x - x, way.y - y)
      })
      to = distances.indexOf(Math.min(...distances))
      draw(x, y)
    },
    async end({ x, y }) {
      const held = all[from]
      const way = shift(from, to)
      clearStyles()
      if (from !== to) move(from, to)
      // Vue first renders the order that `move` changed. The held entry then lies at `to`, so the
      // way there is taken off the drag: 90 px dragged over places 80 px apart leaves 10 px to
      // glide.
      await nextTick()
      const left = `translate(${x - way.x}px, ${y - way.y}px)`
      held?.animate(
        [
          { transform: left, zIndex: 1 },
          { transform: 'none', zIndex: 1 },
        ],
        SHIFT_MS,
      )
    },
    cancel: clearStyles,
  })
}

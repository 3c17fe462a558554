import { onScopeDispose, type Ref, watch } from 'vue'

export interface Drag {
  /** Px since the finger or the mouse went down. */
  x: number
  y: number
  /** Px per millisecond, over the last moments. */
  speedX: number
  speedY: number
}

interface DragOptions {
  /** The direction that counts; the page keeps scrolling in the other one. */
  axis: 'x' | 'y' | 'both'
  /** A touch starts the drag only after resting for a moment; a quicker one scrolls the page. */
  rest?: boolean
  isOff?: () => boolean
  /** Return false to leave this drag to an outer element. `target` is what was touched. */
  start?: (drag: Drag, target: EventTarget | null) => boolean | void
  move: (drag: Drag) => void
  /** The user let go. */
  end: (drag: Drag) => void
  /** The system took the gesture away (a call, an edge swipe): undo what `move` showed, and do nothing else. */
  cancel: () => void
}

const MIN_DRAG_PX = 6
const REST_MS = 200
/** Whoever holds an entry this long means to move it, and taps nothing by letting go. */
const HOLD_MS = 500
const AT_REST: Drag = { x: 0, y: 0, speedX: 0, speedY: 0 }
const SPEED_WINDOW_MS = 100

/** Of nested draggable elements, only the innermost that accepts a drag gets it. */
let owner: symbol | undefined

/** Follows drags by touch or mouse, and suppresses the click that would follow one. */
export function useDrag(element: Readonly<Ref<HTMLElement | undefined | null>>, options: DragOptions): void {
  const me = Symbol('drag')
  let wasHeld = false

  function follow(down: PointerEvent): void {
    wasHeld = false
    if (!down.isPrimary || down.button !== 0 || options.isOff?.()) return
    const area = down.currentTarget
    const stop = new AbortController()
    const mustRest = options.rest && down.pointerType === 'touch'
    let trail = [{ x: 0, y: 0, at: down.timeStamp }]
    let hasMoved = false

    const read = (event: PointerEvent): Drag => {
      const point = { x: event.clientX - down.clientX, y: event.clientY - down.clientY, at: event.timeStamp }
      trail = [...trail.filter(({ at }) => point.at - at < SPEED_WINDOW_MS), point]
      const first = trail[0] ?? point
      const time = Math.max(point.at - first.at, 1)
      return { ...point, speedX: (point.x - first.x) / time, speedY: (point.y - first.y) / time }
    }
    const begins = (drag: Drag): boolean => {
      const along = options.axis === 'x' ? Math.abs(drag.x) : Math.abs(drag.y)
      const across = options.axis === 'x' ? Math.abs(drag.y) : Math.abs(drag.x)
      if (Math.max(along, across) < MIN_DRAG_PX) return false
      if (!mustRest && (options.axis === 'both' || across <= along) && take(drag)) return true
      stop.abort()
      return false
    }
    const take = (drag: Drag): boolean => {
      if (owner || options.start?.(drag, down.target) === false) return false
      owner = me
      return true
    }
    const onMove = (event: PointerEvent): void => {
      if (event.pointerId !== down.pointerId) return
      const drag = read(event)
      if (owner !== me && !begins(drag)) return
      hasMoved = true
      options.move(drag)
    }
    const onEnd = (event: PointerEvent): void => {
      if (event.pointerId !== down.pointerId) return
      stop.abort()
      if (owner !== me) return
      owner = undefined
      if (event.type === 'pointercancel') return options.cancel()
      if (hasMoved) swallowClick(area)
      wasHeld = event.timeStamp - down.timeStamp >= HOLD_MS
      options.end(read(event))
    }

    if (mustRest) {
      const timer = setTimeout(() => take(AT_REST), REST_MS)
      stop.signal.addEventListener('abort', () => clearTimeout(timer))
    }
    const listen = { signal: stop.signal }
    window.addEventListener('pointermove', onMove, listen)
    window.addEventListener('pointerup', onEnd, listen)
    window.addEventListener('pointercancel', onEnd, listen)
  }

  watch(
    element,
    (current, _, onCleanup) => {
      if (!current) return
      const listen = new AbortController()
      if (!options.rest) current.style.touchAction = { x: 'pan-y', y: 'pan-x', both: 'none' }[options.axis]
      current.addEventListener('pointerdown', follow, listen)
      current.addEventListener('dragstart', (event) => event.preventDefault(), listen)
      if (options.rest) {
        const keepHold = (event: Event) => owner === me && event.preventDefault()
        current.addEventListener('touchmove', keepHold, { ...listen, passive: false })
        current.addEventListener('contextmenu', keepHold, listen)
        // Some browsers send the click too late for `swallowClick`.
        const preventTap = (event: Event) => wasHeld && event.preventDefault()
        current.addEventListener('touchend', preventTap, { ...listen, passive: false })
      }
      onCleanup(() => listen.abort())
    },
    { immediate: true, flush: 'post' },
  )
  onScopeDispose(() => {
    if (owner === me) owner = undefined
  })
}

function swallowClick(area: EventTarget | null): void {
  const swallow = (event: Event) => event.stopPropagation()
  area?.addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => area?.removeEventListener('click', swallow, { capture: true }))
}

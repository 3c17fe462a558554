import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'

const NOTICE_MS = 2000
const RIGHT_BUTTON = 2

const warn = (key: string) => toast({ text: t(key), duration: NOTICE_MS })

/** A comment can still be selected and pasted while it is typed. */
const isInField = ({ target }: Event): boolean =>
  target instanceof Element && target.matches('input, textarea')

/** Keeps the document's text from being selected, and its menu closed. Returns the function that ends this. */
export function tryClick(): () => void {
  const guards = new AbortController()
  const guard = <Name extends keyof DocumentEventMap>(
    name: Name,
    run: (event: DocumentEventMap[Name]) => void,
  ) => document.addEventListener(name, (event) => isInField(event) || run(event), { signal: guards.signal })

  // A mere tap on a text starts a selection too, but only once the finger has left.
  let isPressed = false
  guard('pointerdown', () => (isPressed = true))
  for (const end of ['pointerup', 'pointercancel'] as const) guard(end, () => (isPressed = false))
  guard('selectstart', (event) => {
    event.preventDefault()
    if (isPressed) warn('reader.noSelection')
  })
  guard('mousedown', ({ button }) => button === RIGHT_BUTTON && warn('reader.noRightClick'))
  guard('contextmenu', (event) => event.preventDefault())
  return () => guards.abort()
}

/** The listeners of the content area. They also cover pictures that are added later. */
export function contentGuard() {
  let isFinger = false
  return {
    pointerdown: ({ pointerType }: PointerEvent) => (isFinger = pointerType !== 'mouse'),
    dragstart: (event: Event) => event.preventDefault(),
    contextmenu(event: Event) {
      event.preventDefault()
      if (isFinger) warn('reader.noPress')
      else if (event.target instanceof HTMLImageElement) warn('reader.noPictureCopy')
    },
  }
}

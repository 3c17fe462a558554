export interface Screen {
  /** All that is shown or read aloud. */
  text: string
  isEmpty: boolean
  isLoading: boolean
  hasFailed: boolean
  /** Elements that are wider than the screen allows. */
  overflowing: string[]
}

/** Runs in the browser, so it can use nothing outside itself. `frame` holds a page with its bars and popups. */
export function readScreen(frame: Element): Screen {
  const { clientWidth: width, clientHeight: height } = document.documentElement
  const scroller = frame.querySelector('.scroller')
  const isShown = (element: Element) => element.checkVisibility({ visibilityProperty: true })
  const shown = [...document.body.querySelectorAll('*')].filter(
    (element) => !element.closest('[data-page]:is([inert], [aria-hidden])') && isShown(element),
  )
  const ownText = (element: Element) =>
    [...element.childNodes].map((node) => (node instanceof Text ? node.data : ' ')).join('')
  const labels = (element: Element) =>
    ['aria-label', 'alt', 'placeholder', 'title'].map((name) => element.getAttribute(name) ?? '')
  const typed = (element: Element) =>
    element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement ? element.value : ''

  const isContent = (element: Element) =>
    element.closest('.scroller, .layer') &&
    !element.closest('header') &&
    element.getBoundingClientRect().height > 0 &&
    (ownText(element).trim() || element.matches('img, video, canvas, iframe, input, textarea'))

  /** A strip that scrolls or cuts its content off may hold more than fits. */
  const isClipped = ({ parentElement: parent }: Element): boolean =>
    parent !== null &&
    parent !== scroller &&
    !parent.contains(scroller) &&
    (getComputedStyle(parent).overflowX !== 'visible' || isClipped(parent))
  const crossesEdge = (element: Element) => {
    const { left, right } = element.getBoundingClientRect()
    return (left < -1 && right > 1) || (left < width - 1 && right > width + 1)
  }
  /** The page itself, or a pane as tall as one. Pagers snap and are meant to move sideways. */
  const scrollsSideways = (element: Element) => {
    if (element.scrollWidth <= element.clientWidth + 1) return false
    const { overflowY, scrollSnapType } = getComputedStyle(element)
    const isPane = overflowY === 'auto' && scrollSnapType === 'none' && element.clientHeight > height / 2
    return element === scroller || isPane
  }

  return {
    text: [document.title, ...shown.flatMap((it) => [ownText(it), typed(it), ...labels(it)])].join('\n'),
    isEmpty: !shown.some(isContent),
    isLoading: shown.some((it) =>
      it.matches('[role=progressbar]:not([aria-valuenow]), [aria-busy=true], .wait'),
    ),
    hasFailed: shown.some((it) => it.matches('.error-state')),
    overflowing: shown
      .filter((it) => scrollsSideways(it) || (crossesEdge(it) && !isClipped(it)))
      .map((it) => [it.localName, ...it.classList].join('.')),
  }
}

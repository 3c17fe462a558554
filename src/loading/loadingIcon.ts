/**
 * Draws a spinner from plain `div` elements into a container that the caller names. The options
 * are merged over the defaults once and later changed in place; each change ends in `update`,
 * which empties the container and builds the icon anew. The container must therefore hold nothing
 * else. Before `render` has set one, an update changes nothing on the page, but the options are
 * kept for the first drawing.
 */
interface LoadingIconOptions {
  show: boolean
  /** Colour of the moving arc or the dots. */
  color: string
  /** Colour of the rest of the ring. Default: `color`, lightened. */
  inactiveColor?: string
  textColor: string
  /** The text stands under the spinner instead of beside it. */
  vertical: boolean
  mode: 'circle' | 'semicircle' | 'spinner'
  /** A number means pixels. */
  size: number | string
  textSize: number | string
  text: string
  timingFunction: string
  /** Milliseconds for a full turn. */
  duration: number
  customStyle: Partial<CSSStyleDeclaration>
}

const DEFAULTS: LoadingIconOptions = {
  show: true,
  color: '#2979ff',
  textColor: '#c8c9cc',
  vertical: false,
  mode: 'circle',
  size: 24,
  textSize: 15,
  text: '',
  timingFunction: 'ease-in-out',
  duration: 1200,
  customStyle: {},
}
const DOTS = 12

/** A spinner without a framework. `loading.css` animates it. */
export class ULoadingIcon {
  private container?: Element | null
  private readonly options: LoadingIconOptions

  constructor(options: Partial<LoadingIconOptions> = {}) {
    // A new object, because `setOptions` writes into it and would otherwise change the defaults of
    // later icons.
    this.options = { ...DEFAULTS, ...options }
  }

  render(container: Element | string): void {
    // A selector without a match leaves null here: the error is logged, and updates then draw
    // nothing instead of throwing.
    this.container = typeof container === 'string' ? document.querySelector(container) : container
    if (!this.container) console.error('容器元素不存在')
    this.update()
  }

  setOptions(options: Partial<LoadingIconOptions>): void {
    Object.assign(this.options, options)
    this.update()
  }

  show(): void {
    this.setOptions({ show: true })
  }

  hide(): void {
    this.setOptions({ show: false })
  }

  destroy(): void {
    // The container stays known, so a later `show` or `update` draws the icon again.
    this.container?.replaceChildren()
  }

  update(): void {
    const { show, vertical, customStyle, text, textSize, textColor } = this.options
    // Clearing first keeps repeated calls from stacking icons; when `show` is false, it is also
    // what hides the old one.
    this.destroy()
    if (!show) return
    const icon = element('u-loading-icon', customStyle)
    icon.classList.toggle('u-loading-icon--vertical', vertical)
    icon.append(this.createRing())
    if (text) {
      const label = element('u-loading-icon__text', { fontSize: length(textSize), color: textColor })
      label.textContent = text
      icon.append(label)
    }
    this.container?.append(icon)
  }

  private createRing(): HTMLElement {
    // `lighten` reads only hex pairs, so a `color` such as `var(--text-3)` needs its own
    // `inactiveColor`.
    const { mode, color, inactiveColor = lighten(color), size, duration, timingFunction } = this.options
    // The top border takes `color` and the other three sides take this one, so only `circle` shows
    // a closed ring.
    const rest = mode === 'circle' ? inactiveColor : 'transparent'
    const ring = element(`u-loading-icon__spinner u-loading-icon__spinner--${mode}`, {
      width: length(size),
      height: length(size),
      color,
      borderColor: `${color} ${rest} ${rest}`,
      animationDuration: `${duration}ms`,
    })
    // `spinner` gets dots in place of a moving arc and ignores `timingFunction`.
    if (mode !== 'spinner') ring.style.animationTimingFunction = timingFunction
    else ring.append(...Array.from({ length: DOTS }, (_, place) => createDot(place)))
    return ring
  }
}

/**
 * The dots stand 30 degrees apart and fade by place: place 0 gets 30deg and opacity 0.9375, place
 * 11 gets 360deg and 0.9375 - 0.6875 = 0.25.
 */
function createDot(place: number): HTMLElement {
  return element('u-loading-icon__dot', {
    transform: `rotate(${(place + 1) * 30}deg)`,
    opacity: String(0.9375 - place * 0.0625),
  })
}

function element(className: string, style: Partial<CSSStyleDeclaration>): HTMLElement {
  const made = document.createElement('div')
  made.className = className
  Object.assign(made.style, style)
  return made
}

function length(size: number | string): string {
  return typeof size === 'number' ? `${size}px` : size
}

/** Lightens a "#rrggbb" colour by 80 %. */
function lighten(color: string): string {
  // For "#2979ff" the parts 41, 121 and 255 become 245, 255 and 255, thus "#f5ffff". Adding 204
  // also keeps each part at two hex digits.
  const parts = color.slice(1).match(/../g) ?? []
  return `#${parts.map((part) => Math.min(255, parseInt(part, 16) + 204).toString(16)).join('')}`
}

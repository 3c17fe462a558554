import { readonly, ref } from 'vue'

const height = ref(0)

/** The on-screen keyboard's height in px; 0 while it is hidden. */
export const keyboardHeight = readonly(height)

export function hideKeyboard(): void {
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
}

/** Smaller changes come from the browser's own bars. */
const MIN_KEYBOARD_PX = 120

/** Some browsers lay the keyboard over the page, others shrink the page: both are measured against its full height. */
function watchKeyboard(view: VisualViewport): void {
  let full = { width: innerWidth, height: innerHeight }

  view.addEventListener('resize', () => {
    if (innerWidth !== full.width) full = { width: innerWidth, height: innerHeight }
    full.height = Math.max(full.height, innerHeight)
    const shown = view.height * view.scale
    const covered = Math.max(0, innerHeight - shown)
    height.value = full.height - shown > MIN_KEYBOARD_PX ? Math.round(full.height - shown) : 0
    document.documentElement.style.setProperty(
      '--keyboard',
      covered > MIN_KEYBOARD_PX ? `${covered}px` : '0px',
    )
  })
}

if (window.visualViewport) watchKeyboard(window.visualViewport)

import { type Component, defineAsyncComponent } from 'vue'
import PageWait from './PageWait.vue'

export const SPINNER_DELAY_MS = 200
const LOAD_TIMEOUT_MS = 60_000

type Load = () => Promise<{ default: Component }>

export async function loadCode(load: Load): Promise<Component> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The code of a page came too late.')), LOAD_TIMEOUT_MS)
  })
  try {
    return (await Promise.race([load(), late])).default
  } finally {
    clearTimeout(timer)
  }
}

/**
 * Loads a large part of a page (map, chart, editor) separately from the page.
 * Vue's plain async components would hold back the whole page.
 */
export function lazyView(loader: Load): Component {
  // eslint-disable-next-line no-restricted-syntax
  return defineAsyncComponent({
    // Vue unwraps only real modules, and a loader may pick a named export.
    loader: async () => (await loader()).default,
    suspensible: false,
    delay: SPINNER_DELAY_MS,
    timeout: LOAD_TIMEOUT_MS,
    loadingComponent: PageWait,
    onError: (_, retry, fail, attempts) => (attempts < 3 ? setTimeout(retry, 1000 * attempts) : fail()),
  })
}

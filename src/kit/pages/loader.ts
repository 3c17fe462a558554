import { type Component, defineAsyncComponent } from 'vue'
import PageWait from './PageWait.vue'
import type { PageRoute } from './types'

/** Quicker than this, and a person sees no waiting at all. */
export const PATIENCE = 200
const LIMIT = 60_000

type Load = () => Promise<{ default: Component }>

export async function loadCode({ page = () => import('./MissingPage.vue') }: PageRoute): Promise<Component> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('The code of a page came too late.')), LIMIT)
  })
  try {
    return (await Promise.race([page(), late])).default
  } finally {
    clearTimeout(timer)
  }
}

/**
 * A large part of a page (map, chart, editor) whose code comes on its own.
 * Vue's plain async components would hold back the whole page.
 */
export function lazyView(loader: Load): Component {
  // eslint-disable-next-line no-restricted-syntax
  return defineAsyncComponent({
    loader,
    suspensible: false,
    delay: PATIENCE,
    timeout: LIMIT,
    loadingComponent: PageWait,
    onError: (_, retry, fail, attempts) => (attempts < 3 ? setTimeout(retry, 1000 * attempts) : fail()),
  })
}

import {
  type AsyncComponentOptions,
  type Component,
  defineAsyncComponent,
  defineComponent,
  h,
  shallowRef,
  watch,
} from 'vue'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { onNetworkChange } from '@/kit/network/status'
import { t } from '@/kit/text'
import { onHide } from './hooks'
import PageWait from './PageWait.vue'
import { reloadIfOutdated } from './release'
import './texts'

export const SPINNER_DELAY_MS = 200
const LOAD_TIMEOUT_MS = 60_000
const FIRST_RETRY_DELAY_MS = 1000
const MAX_RETRY_DELAY_MS = 60_000

type Load = () => Promise<{ default: Component }>

/** Importing a module that has loaded before still takes several tasks, and the browser renders between them. */
const loaded = new WeakMap<Load, Component>()

export async function loadCode(load: Load): Promise<Component> {
  const component = loaded.get(load) ?? (await loadInTime(load))
  loaded.set(load, component)
  return component
}

async function loadInTime(load: Load): Promise<Component> {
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
 * `isLayer` is for one that covers the page and registers with `closeOnBack`: it can be closed before it has loaded.
 */
export function lazyView(load: Load, { isLayer = false } = {}): Component {
  /** Set while the failure shows. */
  const retry = shallowRef<() => void>()
  let wasLeft = false

  function onRetry(): void {
    retry.value?.()
    retry.value = undefined
  }

  return lazy(load, {
    loadingComponent: () =>
      h(PageWait, {
        failed: retry.value !== undefined,
        isLayer,
        onRetry,
        // All places of the part share one loader, so a new one would start with the failure of the last.
        onVnodeMounted: () => wasLeft && onRetry(),
        onVnodeUnmounted: () => (wasLeft = true),
      }),
    onError: (_error, again) => (retry.value = again),
  })
}

/**
 * The same for a sheet or popup. It takes no room in the page, so it reports a failure in a toast and retries by itself.
 * It emits `left` if the page is left before the code has come; take it away then, or it would be open on the way back.
 * `quiet` is for one that nobody has asked for.
 */
export function lazyPopup(load: Load, { quiet = false } = {}): Component {
  const hasFailed = shallowRef(false)

  const PopupWait = defineComponent(() => {
    watch(
      hasFailed,
      (failed, _, onCleanup) => {
        if (failed) {
          void reloadIfOutdated()
          return toast(t('kit.pages.slow'))
        }
        showLoading()
        onCleanup(hideLoading)
      },
      { immediate: true },
    )
    return () => null
  })

  const Popup = lazy(load, {
    loadingComponent: quiet ? undefined : PopupWait,
    onError(_error, retry, _fail, attempts) {
      hasFailed.value = true
      afterDelayOrReconnect(Math.min(FIRST_RETRY_DELAY_MS * 2 ** (attempts - 1), MAX_RETRY_DELAY_MS), retry)
    },
  })

  return defineComponent({
    inheritAttrs: false,
    emits: ['left'],
    setup(_, { attrs, emit }) {
      onHide(() => loaded.has(load) || emit('left'))
      return () => h(Popup, attrs)
    },
  })
}

function lazy(load: Load, options: Pick<AsyncComponentOptions, 'loadingComponent' | 'onError'>): Component {
  // eslint-disable-next-line no-restricted-syntax
  return defineAsyncComponent({
    loader: () => loadCode(load),
    suspensible: false,
    delay: SPINNER_DELAY_MS,
    ...options,
  })
}

function afterDelayOrReconnect(delayMs: number, run: () => void): void {
  const timer = setTimeout(finish, delayMs)
  const stopListening = onNetworkChange(({ isConnected }) => isConnected && finish())

  function finish(): void {
    clearTimeout(timer)
    stopListening()
    run()
  }
}

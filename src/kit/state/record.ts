import { type Ref, ref, shallowRef } from 'vue'
import { failureText } from '@/kit/failure'
import { onLogin } from '@/kit/login'
import { onReconnect } from '@/kit/network/status'
import { useLatest } from './latest'
import { type Remedy, remedyFor, showLoadFailure } from './showFailure'

/** What a record or a list passes to the function that loads it, which hands it on to a cached operation. */
export interface LoadOptions {
  /** Bypasses the cache. */
  fresh?: boolean
}

export interface LoadedRecord<Data> {
  /** Undefined until it has loaded. A page may change it, field by field or as a whole. */
  data: Data | undefined
  readonly isLoading: boolean
  /** The message of the last load if that failed, otherwise undefined. */
  readonly failure: string | undefined
  /** What to offer for that failure in place of a retry. */
  readonly remedy?: Remedy
  /** Loads while the old data stays. Never rejects: resolves with whether new data came. */
  reload(): Promise<boolean>
  /** `reload` for a page that asks every few seconds: a failure in place of the data stays until the next answer. */
  poll(): Promise<boolean>
  /** `reload` past the cache, for a pull-down. */
  refresh(): Promise<boolean>
  /** `reload` without the old data, which belongs to another id or filter. */
  restart(): Promise<boolean>
}

/**
 * One record from the back-end, shown by `RecordView`. The latest request wins, and a failed one is repeated when the
 * network returns or a guest logs in. Old data survives a failed reload, whose failure is shown unless `quiet` is set.
 */
export function useRecord<Data>(
  load: (options: LoadOptions) => Promise<Data>,
  { quiet = false } = {},
): LoadedRecord<Data> {
  const data: Ref<Data | undefined> = ref()
  const isLoading = ref(false)
  const failure = ref<string>()
  const remedy = shallowRef<Remedy>()
  const latest = useLatest()
  let lastOptions: LoadOptions = {}

  async function request(options: LoadOptions): Promise<boolean> {
    forgetFailure()
    return ask(options)
  }

  async function ask(options: LoadOptions): Promise<boolean> {
    const isLatest = latest.start()
    lastOptions = options
    isLoading.value = true
    try {
      const loaded = await load(options)
      if (!isLatest()) return false
      data.value = loaded
      forgetFailure()
      return true
    } catch (reason) {
      if (isLatest()) fail(reason)
      return false
    } finally {
      if (isLatest()) isLoading.value = false
    }
  }

  function forgetFailure(): void {
    failure.value = remedy.value = undefined
  }

  function fail(reason: unknown): void {
    failure.value = failureText(reason)
    remedy.value = remedyFor(reason)
    // Without data, the view shows the failure in its place.
    if (data.value !== undefined && !quiet) showLoadFailure(reason)
  }

  function retry(): void {
    if (failure.value !== undefined) void request(lastOptions)
  }

  onReconnect(retry)
  onLogin(retry)

  return {
    get data() {
      return data.value
    },
    set data(next) {
      data.value = next
    },
    get isLoading() {
      return isLoading.value
    },
    get failure() {
      return failure.value
    },
    get remedy() {
      return remedy.value
    },
    reload: () => request({ fresh: false }),
    poll: () => ask({ fresh: false }),
    refresh: () => request({ fresh: true }),
    restart() {
      data.value = undefined
      return request({ fresh: false })
    },
  }
}

import { Cancelled } from '@/kit/failure'
import { t } from '@/kit/text'

/** Lets a page abandon a sequence of steps at any point. Cancelled waits reject with `Cancelled`. */
export class Scope {
  private readonly controller = new AbortController()

  constructor(private readonly cancelText = '') {}

  get canceled(): boolean {
    return this.controller.signal.aborted
  }

  cancel(): void {
    this.controller.abort(new Cancelled(this.cancelText))
  }

  /** Throws once the scope is cancelled. */
  check(): void {
    if (this.canceled) throw this.controller.signal.reason
  }

  /** Runs at once if the scope is already cancelled. Returns the function that unregisters the handler. */
  onCancel(handler: () => void): () => void {
    const { signal } = this.controller
    if (signal.aborted) handler()
    else signal.addEventListener('abort', handler)
    return () => signal.removeEventListener('abort', handler)
  }

  /** Settles like the task, unless a cancel or the time limit comes first. A task that loses keeps running. */
  async run<T>(task: () => Promise<T>, timeoutMs?: number): Promise<T> {
    this.check()
    let timer: ReturnType<typeof setTimeout> | undefined
    let unregister = (): void => {}
    try {
      return await new Promise<T>((resolve, reject) => {
        unregister = this.onCancel(() => reject(this.controller.signal.reason))
        if (timeoutMs !== undefined)
          timer = setTimeout(() => reject(new BridgeTimeout()), Math.max(1, timeoutMs))
        task().then(resolve, reject)
      })
    } finally {
      clearTimeout(timer)
      unregister()
    }
  }

  sleep(ms: number): Promise<void> {
    let timer: ReturnType<typeof setTimeout> | undefined
    const elapsed = () => new Promise<void>((resolve) => (timer = setTimeout(resolve, ms)))
    return this.run(elapsed).finally(() => clearTimeout(timer))
  }
}

export const DVR_BRIDGE_TIMEOUT = 'DVR_BRIDGE_TIMEOUT'

export class BridgeTimeout extends Error {
  constructor() {
    super(t('dvr.connect.timeout'))
  }
}

export const createConnectionScope = (): Scope => new Scope(t('dvr.connect.canceled'))
export const createDownloadScope = (): Scope => new Scope(t('dvr.download.canceled'))

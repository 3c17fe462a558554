import { BroadcastChannel } from 'node:worker_threads'
import { afterAll, vi } from 'vitest'

/** happy-dom lacks it, and the tests' own context hides Node's. */
if (!('BroadcastChannel' in globalThis)) Object.assign(globalThis, { BroadcastChannel })

// Files that share a process share vitest's mocks, so what still loads when a file ends would get the next one's.
afterAll(() => vi.dynamicImportSettled())

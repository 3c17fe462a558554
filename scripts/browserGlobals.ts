import { BroadcastChannel } from 'node:worker_threads'

/** happy-dom lacks it, and the tests' own context hides Node's. */
if (!('BroadcastChannel' in globalThis)) Object.assign(globalThis, { BroadcastChannel })

/*
 * Scans QR codes for the dash cam pages in two ways. `openScan` gives a single answer, while
 * `startQrScan` reports its stages through a repeated callback, from the permission to the result.
 * The controller in `embedded` belongs to the latest such scan; aborting it closes the screen and
 * silences whatever that scan would still report.
 */
import type { DataRecord } from '@/kit/data'
import { failureText, isCancelled } from '@/kit/failure'
import { t } from '@/kit/text'
import { callDevice } from '../callDevice'
import type { NativeMethod } from '../nativeModules'
import { permissions } from '../permissions'
import { scanCode } from '../scanner'
import { simulation } from '../simulation'
import { readLabel } from './label'
import { mountLayer } from './layer'
import { type Callback, FAILURE, method } from './method'

const CANCELLED_BY_USER = -2

let embedded: AbortController | undefined

const refusal = (): DataRecord => ({
  ...FAILURE,
  code: 'CAMERA_PERMISSION_DENIED',
  message: t('dashcam.noCamera'),
})

/** Unlike `scanCode`, it leaves the app in the foreground. Resolves with undefined when the user leaves. */
async function scanAbovePage(signal: AbortSignal): Promise<string | undefined> {
  const { answer, code } = simulation.scanner
  const preset = code || (await readLabel()).code
  // Any setting but "ask" answers without a screen: "code" yields the preset, and the others count
  // as the user leaving.
  if (answer !== 'ask') return answer === 'code' ? preset : undefined
  const { default: screen } = await import('../screens/ScannerScreen.vue')
  // The scan may have been stopped while the screen was loading. A listener added after the abort
  // would not fire, so the screen would stay open.
  if (signal.aborted) return undefined
  return new Promise((resolve) => {
    // `onClosed` wraps `remove` in a function because the constant has no value yet while
    // `mountLayer` runs.
    const remove = mountLayer(screen, { kinds: ['qr'], preset, onAnswer: resolve, onClosed: () => remove() })
    signal.addEventListener('abort', () => {
      remove()
      resolve(undefined)
    })
  })
}

async function runEmbedded(notify: Callback, signal: AbortSignal): Promise<void> {
  // Asked before the request, so that "authorizing" is reported just when the permission isn't
  // there yet.
  if (!(await permissions.isGranted('camera'))) notify({ event: 'authorizing' })
  if (!(await permissions.request('camera'))) return notify({ ...refusal(), event: 'error' })
  notify({ event: 'starting' })
  await callDevice('scanner', () => notify({ event: 'started' }))
  const result = await scanAbovePage(signal)
  // An empty result counts as a cancel, like undefined.
  notify(result ? { event: 'result', result } : { event: 'cancel' })
}

const startQrScan: NativeMethod = (_frame, done) => {
  // A new start ends the scan before it, whose own callback then receives "stopped".
  embedded?.abort()
  const { signal } = (embedded = new AbortController())
  const notify: Callback = (event) => signal.aborted || done(event)
  // Calls `done` directly, since `notify` is already mute when the abort listeners run.
  signal.addEventListener('abort', () => done({ event: 'stopped' }))
  runEmbedded(notify, signal).catch((reason) => notify({ event: 'error', message: failureText(reason) }))
}

export const scannerMethods = {
  openScan: method(async () => {
    try {
      return { data: { result: await scanCode({ kinds: ['qr'], preset: (await readLabel()).code }) } }
    } catch (reason) {
      // Leaving the scanner is a regular answer with code -2; other failures are thrown on.
      if (isCancelled(reason)) return { ...FAILURE, code: CANCELLED_BY_USER, message: 'cancel' }
      throw reason
    }
  }),
  prepareQrScan: method(async () => ((await permissions.request('camera')) ? {} : refusal())),
  startQrScan,
  stopQrScan: method(() => embedded?.abort()),
}

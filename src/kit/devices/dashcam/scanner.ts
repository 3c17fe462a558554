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

/** Unless another code is preset, the phone is held over the stand-in dash cam's label. */
async function aimedAtLabel<T>(scan: () => Promise<T>): Promise<T> {
  if (simulation.scanner.code) return scan()
  simulation.scanner.code = (await readLabel()).code
  return scan().finally(() => (simulation.scanner.code = ''))
}

/** Unlike `scanCode`, it leaves the app in the foreground. Resolves with undefined when the user leaves. */
async function scanAbovePage(signal: AbortSignal): Promise<string | undefined> {
  const { answer, code } = simulation.scanner
  if (answer !== 'ask') return answer === 'code' ? code : undefined
  const { default: screen } = await import('../screens/ScannerScreen.vue')
  if (signal.aborted) return undefined
  return new Promise((resolve) => {
    const remove = mountLayer(screen, { kinds: ['qr'], onAnswer: resolve, onClosed: () => remove() })
    signal.addEventListener('abort', () => {
      remove()
      resolve(undefined)
    })
  })
}

async function runEmbedded(notify: Callback, signal: AbortSignal): Promise<void> {
  if (!(await permissions.isGranted('camera'))) notify({ event: 'authorizing' })
  if (!(await permissions.request('camera'))) return notify({ ...refusal(), event: 'error' })
  notify({ event: 'starting' })
  await callDevice('scanner', () => notify({ event: 'started' }))
  const result = await aimedAtLabel(() => scanAbovePage(signal))
  notify(result ? { event: 'result', result } : { event: 'cancel' })
}

const startQrScan: NativeMethod = (_frame, done) => {
  embedded?.abort()
  const { signal } = (embedded = new AbortController())
  const notify: Callback = (event) => signal.aborted || done(event)
  signal.addEventListener('abort', () => done({ event: 'stopped' }))
  runEmbedded(notify, signal).catch((reason) => notify({ event: 'error', message: failureText(reason) }))
}

export const scannerMethods = {
  openScan: method(async () => {
    try {
      return { data: { result: await aimedAtLabel(() => scanCode({ kinds: ['qr'] })) } }
    } catch (reason) {
      if (isCancelled(reason)) return { ...FAILURE, code: CANCELLED_BY_USER, message: 'cancel' }
      throw reason
    }
  }),
  prepareQrScan: method(async () => ((await permissions.request('camera')) ? {} : refusal())),
  startQrScan,
  stopQrScan: method(() => embedded?.abort()),
}

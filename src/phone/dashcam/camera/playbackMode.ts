import { onUnload, usePage } from '@/kit/pages'
import { withTimeout } from '@/kit/timeout'
import type { CameraReply } from '../bridge/network'
import { ldvr2Log, ldvr2Warn } from '../log'
import { useDvrStore } from '../store'
import { setProperty, UNSUPPORTED } from './api'

const MAX_WAIT_MS = 8000
const UNSUPPORTED_HINT = '固件不支持 Playback，后续只走 recordStatus CLOSE/OPEN'

type Phase = 'enter' | 'exit'

export interface SwitchResult {
  /** Whether the camera took the `recordStatus`; the `Playback` step never decides it. */
  ok: boolean
  /** Why nothing was sent. */
  skipped?: string
}

/** Set before the camera responds and whatever it responds, so that an exit follows every enter. */
let active = false
let playbackPropSupported = true
const running: Partial<Record<Phase, Promise<SwitchResult>>> = {}

/** @public */
export const isPlaybackListActive = (): boolean => active

/** Stops the recording, which the camera needs for listing its files. */
export async function enterPlaybackList(serverUrl: string, { reason = '' } = {}): Promise<SwitchResult> {
  const url = serverUrl.trim()
  ldvr2Log('playbackMode.enter.start', {
    reason,
    serverUrl: url,
    alreadyActive: active,
    playbackPropSupported,
  })
  if (!url) return skip('enter', 'no-serverUrl')
  if (active) return skip('enter', 'already-active', true)
  if (running.enter) return skip('enter', 'enterBusy')

  active = true
  return run('enter', async () => {
    await waitFor('exit')
    const ok = await setRecordStatus('enter', url)
    await setPlayback('enter', url)
    return ok
  })
}

/** Puts the camera back to recording. Without `force`, only after an enter. */
export async function exitPlaybackList(
  serverUrl: string,
  { reason = '', force = false } = {},
): Promise<SwitchResult> {
  const url = serverUrl.trim()
  ldvr2Log('playbackMode.exit.start', { reason, force, serverUrl: url, active, playbackPropSupported })
  if (running.enter) {
    ldvr2Log('playbackMode.exit.waitEnter')
    await waitFor('enter')
  }
  if (!force && !active) return skip('exit', 'not-active', true)
  if (running.exit) return skip('exit', 'exitBusy')

  active = false
  if (!url) return skip('exit', 'no-serverUrl')
  return run('exit', async () => {
    await setPlayback('exit', url)
    return setRecordStatus('exit', url)
  })
}

/** For the pages above the file list. After a reload there is no list below them that would send the exit. */
export function exitPlaybackWhenAlone(): void {
  const { hasOpener, route } = usePage()
  const dvr = useDvrStore()
  if (!hasOpener) onUnload(() => exitPlaybackList(dvr.serverUrl, { reason: route, force: true }))
}

function skip(phase: Phase, reason: string, ok = false): SwitchResult {
  ldvr2Log(`playbackMode.${phase}.skip`, { reason })
  return { ok, skipped: reason }
}

function run(phase: Phase, steps: () => Promise<boolean>): Promise<SwitchResult> {
  const startedAt = Date.now()
  return (running[phase] = steps()
    .then((ok) => {
      ldvr2Log(`playbackMode.${phase}.done`, { ok, playbackPropSupported, elapsedMs: Date.now() - startedAt })
      return { ok }
    })
    .finally(() => delete running[phase]))
}

/** The camera must get the two switches in the order in which they were asked for. */
async function waitFor(phase: Phase): Promise<void> {
  const other = running[phase]
  if (other) await withTimeout(other, MAX_WAIT_MS).catch(() => {})
}

const summaryOf = ({ ok, code, message, data }: CameraReply) => ({ ok, code, message, data })

async function setRecordStatus(phase: Phase, serverUrl: string): Promise<boolean> {
  const value = phase === 'enter' ? 'CLOSE' : 'OPEN'
  const reply = summaryOf(await setProperty('recordStatus', value, serverUrl))
  if (reply.ok) ldvr2Log(`playbackMode.${phase}.recordStatus`, { action: `set ${value}`, ...reply })
  else ldvr2Warn(`playbackMode.${phase}.recordStatus.fail`, reply)
  return reply.ok
}

async function setPlayback(phase: Phase, serverUrl: string): Promise<void> {
  const tag = `playbackMode.${phase}.Playback`
  if (!playbackPropSupported) return ldvr2Log(`${tag}.skip`, { reason: 'unsupported-703' })
  const reply = summaryOf(await setProperty('Playback', phase, serverUrl))
  if (reply.code === UNSUPPORTED) {
    playbackPropSupported = false
    ldvr2Warn('playbackMode.Playback.unsupported', { ...reply, hint: UNSUPPORTED_HINT })
  } else if (reply.ok) ldvr2Log(tag, { action: `set ${phase}`, ...reply })
  else ldvr2Warn(`${tag}.fail`, reply)
}

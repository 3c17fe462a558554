import { delay } from '@/kit/delay'
import { onUnload, usePage } from '@/kit/pages'
import { onAppHide, onAppShow } from '@/kit/system'
import { bindDvrWifiNetwork, BINDING_TIMEOUT_MS, type CameraReply, NO_REPLY } from '../bridge/network'
import { readCurrentSsid } from '../connect/wifi'
import { ldvr2Log, ldvr2Warn, stopwatch } from '../log'
import { createConnectionScope } from '../scope'
import { useDvrStore } from '../store'
import { setProperty, UNSUPPORTED } from './api'

const REPEAT_DELAY_MS = 5000

const HINTS = {
  unsupported: '固件不支持 Playback，后续只走 recordStatus CLOSE/OPEN',
  skipped: '703：固件不支持，已标记跳过，不影响 recordStatus',
}

type Phase = 'enter' | 'exit'

export interface SwitchResult {
  /** Whether the camera took the `recordStatus`; the `Playback` step never decides it. */
  ok: boolean
  /** Why nothing was sent. */
  skipped?: string
}

interface Replies {
  record: CameraReply
  /** Absent when the firmware is known to lack the property. */
  playback?: CameraReply
}

/** What was asked for last, whatever the camera has responded, so that an exit follows every enter. */
let active = false
/** The app went to the background during playback, and takes it up again when it shows. */
let isPaused = false
let playbackPropSupported = true
/** The camera that has confirmed that it records, until the next enter. */
let recordingCamera: string | undefined
const running: Partial<Record<Phase, Promise<SwitchResult>>> = {}
/** The camera must get the switches in the order in which they were asked for. */
let latest: Promise<unknown> = Promise.resolve()

/** The one whose Wi-Fi the phone is on, since all cameras have the same address; the known one if that can't be read. */
const reachedCamera = async (): Promise<string> => (await readCurrentSsid()) || useDvrStore().cameraId

/** Whether the phone is on this camera's Wi-Fi, or on one whose name it can't read. */
async function reaches(camera: string): Promise<boolean> {
  const ssid = await readCurrentSsid()
  if (ssid || camera !== useDvrStore().cameraId) return ssid === camera
  return createConnectionScope()
    .run(bindDvrWifiNetwork, BINDING_TIMEOUT_MS)
    .catch(() => false)
}

const loggedState = () => ({
  enterBusy: 'enter' in running,
  exitBusy: 'exit' in running,
  playbackPropSupported,
})

// The phone may stay in a pocket for a whole ride, which the camera is there to record.
onAppHide(() => {
  if (!active) return
  void exitPlaybackList(useDvrStore().serverUrl, { reason: 'onAppHide' })
  isPaused = true
})
onAppShow(() => isPaused && enterPlaybackList(useDvrStore().serverUrl, { reason: 'onAppShow' }))

/** Resolves once the camera has settled every switch so far. It lists and plays recordings only in playback mode. */
export const playbackSettled = (): Promise<unknown> => latest

/** @public */
export const isPlaybackListActive = (): boolean => active

/** Stops the recording, which the camera needs for listing its files. */
export async function enterPlaybackList(serverUrl: string, { reason = '' } = {}): Promise<SwitchResult> {
  const url = serverUrl.trim()
  ldvr2Log('playbackMode.enter.start', { reason, serverUrl: url, alreadyActive: active, ...loggedState() })
  if (!url) return skip('enter', 'no-serverUrl')
  if (active) return skip('enter', 'already-active', true)

  active = true
  return run('enter', reason, async () => {
    const dvr = useDvrStore()
    recordingCamera = undefined
    const [record, firstSsid] = await Promise.all([setRecordStatus('enter', url), readCurrentSsid()])
    const playback = await setPlayback('enter', url)
    const hasAnswered = record.code !== NO_REPLY || playback?.ok
    // The phone may have joined the camera's Wi-Fi only after the name was read.
    const ssid = hasAnswered && firstSsid !== dvr.cameraId ? await readCurrentSsid() : firstSsid
    // Replies may be late, or missing because the phone was unlocked far from the camera, which goes on recording.
    if (hasAnswered || ssid === dvr.cameraId) dvr.playbackCamera = ssid || dvr.cameraId
    return { record, playback }
  })
}

/** Puts the camera back to recording. Without `force`, only after an enter. */
export async function exitPlaybackList(
  serverUrl: string,
  { reason = '', force = false } = {},
): Promise<SwitchResult> {
  const url = serverUrl.trim()
  isPaused = false
  ldvr2Log('playbackMode.exit.start', { reason, force, serverUrl: url, active, ...loggedState() })
  if (!force && !active) return skip('exit', 'not-active', true)
  if (running.exit && !active) return skip('exit', 'exitBusy')

  active = false
  return url ? sendExit(url, reason) : skip('exit', 'no-serverUrl')
}

function sendExit(url: string, reason: string): Promise<SwitchResult> {
  const dvr = useDvrStore()
  const waitedMs = running.enter && stopwatch()
  if (waitedMs) ldvr2Log('playbackMode.exit.waitEnter')
  const exit = run('exit', reason, async () => {
    if (waitedMs) ldvr2Log('playbackMode.exit.waitEnter.done', { waitedMs: waitedMs() })
    const playback = await setPlayback('exit', url)
    const [record, camera] = await Promise.all([setRecordStatus('exit', url), reachedCamera()])
    // A camera that didn't get the first step may still be in playback mode.
    if (record.ok && playback?.code !== NO_REPLY) {
      recordingCamera = camera
      if (dvr.playbackCamera === camera) dvr.playbackCamera = undefined
    }
    return { playback, record }
  })
  void repeatUnlessConfirmed(exit)
  return exit
}

/** Goes on while the phone is locked, and on whatever page the rider is, until the next switch is asked for. */
async function repeatUnlessConfirmed(exit: Promise<SwitchResult>): Promise<void> {
  const dvr = useDvrStore()
  await exit
  while (dvr.playbackCamera) {
    await delay(REPEAT_DELAY_MS)
    // Every request routes the app's traffic through the phone's Wi-Fi, so no other one will do.
    const isReached = await reaches(dvr.playbackCamera)
    if (latest !== exit) return
    if (isReached) return void sendExit(dvr.serverUrl, 'unconfirmed')
  }
}

/** Puts a camera back to recording that may still be in playback mode, because the app ended there. */
export async function ensureRecording(serverUrl: string, { reason = '' } = {}): Promise<void> {
  const camera = await reachedCamera()
  // The rider may have opened the recordings meanwhile.
  if (camera !== recordingCamera && !active) await exitPlaybackList(serverUrl, { reason, force: true })
}

/** For the pages above the file list. After a reload there is no list below them that would hold the camera there. */
export function holdPlaybackWhenAlone(): void {
  const { hasOpener, route: reason } = usePage()
  const dvr = useDvrStore()
  if (hasOpener) return
  void enterPlaybackList(dvr.serverUrl, { reason })
  onUnload(() => exitPlaybackList(dvr.serverUrl, { reason, force: true }))
}

function skip(phase: Phase, reason: string, ok = false): SwitchResult {
  const log = reason === 'no-serverUrl' ? ldvr2Warn : ldvr2Log
  log(`playbackMode.${phase}.skip`, { reason })
  return { ok, skipped: reason }
}

function run(phase: Phase, reason: string, steps: () => Promise<Replies>): Promise<SwitchResult> {
  const elapsedMs = stopwatch()
  function finish({ record: { ok }, playback }: Replies): SwitchResult {
    ldvr2Log(`playbackMode.${phase}.done`, {
      ok,
      reason,
      recordOk: ok,
      playbackOk: playback?.ok === true,
      playbackSkipped: !playback,
      playbackCode: playback?.code,
      playbackPropSupported,
      elapsedMs: elapsedMs(),
    })
    return { ok }
  }
  const switched = latest.then(steps).then(finish)
  latest = running[phase] = switched
  void switched.then(() => running[phase] === switched && delete running[phase])
  return switched
}

const summaryOf = ({ ok, code, message, data }: CameraReply) => ({ ok, code, message, data })

async function setRecordStatus(phase: Phase, serverUrl: string): Promise<CameraReply> {
  const tag = `playbackMode.${phase}.recordStatus`
  const value = phase === 'enter' ? 'CLOSE' : 'OPEN'
  const elapsedMs = stopwatch()
  const reply = await setProperty('recordStatus', value, serverUrl)
  ldvr2Log(tag, { action: `set ${value}`, ...summaryOf(reply), elapsedMs: elapsedMs() })
  if (!reply.ok) ldvr2Warn(`${tag}.fail`, summaryOf(reply))
  return reply
}

async function setPlayback(phase: Phase, serverUrl: string): Promise<CameraReply | undefined> {
  const tag = `playbackMode.${phase}.Playback`
  const action = `set ${phase}`
  if (!playbackPropSupported) return void ldvr2Log(`${tag}.skip`, { action, reason: 'unsupported-703' })

  const reply = await setProperty('Playback', phase, serverUrl)
  if (reply.code === UNSUPPORTED) {
    playbackPropSupported = false
    ldvr2Warn('playbackMode.Playback.unsupported', { code: UNSUPPORTED, hint: HINTS.unsupported })
  }
  const hint = playbackPropSupported ? '' : HINTS.skipped
  ldvr2Log(tag, { action, ...summaryOf(reply), hint, elapsedHint: phase })
  if (!reply.ok && playbackPropSupported) ldvr2Warn(`${tag}.fail`, summaryOf(reply))
  return reply
}

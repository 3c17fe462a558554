/*
 * Pings the session's camera every 3 s and turns the replies into a connection status and events.
 * A tick hands its reply to `takeBeat` or `takeMiss`, unless its run has ended or the session has
 * changed during the ping. The run, the pause depth and the delayed stop are shared by the whole
 * module, so pages that start it join one heartbeat. A start cancels a scheduled stop, and a stop
 * also clears open pauses.
 */
import { Emitter } from '@/kit/emitter'
import { failureText } from '@/kit/failure'
import { getCurrentPages, onShow, onUnload } from '@/kit/pages'
import { failedPing, type FwPingResult } from '../bridge/network'
import { ldvr2Log, ldvr2Warn, stopwatch } from '../log'
import { CONNECT, useDvrStore } from '../store'
import { PING_TIMEOUT_MS, pingCamera } from './api'

const INTERVAL_MS = 3000
/**
 * The first beat comes at once, so pings that fail quickly report a loss about 6 s after the
 * start, not 9.
 */
const MAX_MISSES = 3
const STOP_DELAY_MS = 240

const events = new Emitter<{
  ok: [{ fwVersion: string; res: FwPingResult }]
  fail: [{ failCount: number; res: FwPingResult }]
  disconnected: [{ failCount: number; serverUrl: string }]
  stop: [{ reason: string }]
}>()

/** From one start to the next stop. */
interface Run {
  timer: ReturnType<typeof setInterval>
  isPinging: boolean
  failCount: number
}

let current: Run | undefined
/** Tells the runs apart in the log. */
let generation = 0
/**
 * A count, so that after two pauses one resume isn't enough. Ticks go on during a pause without
 * pinging, and the misses so far are kept.
 */
let pauseDepth = 0
let stopTimer: ReturnType<typeof setTimeout> | undefined

/** Returns the function that stops listening. */
export const onDvrHeartbeat = events.on.bind(events)

const isDvrHeartbeatRunning = (): boolean => current !== undefined
const isDvrHeartbeatPaused = (): boolean => pauseDepth > 0
const getDvrHeartbeatFailCount = (): number => current?.failCount ?? 0

export function startDvrHeartbeat(): void {
  cancelScheduledStopDvrHeartbeat()
  if (isDvrHeartbeatRunning()) return ldvr2Log('heartbeat.alreadyRunning')
  const run: Run = { timer: setInterval(() => void tick(run), INTERVAL_MS), isPinging: false, failCount: 0 }
  // Must be set before the first tick, which compares its own run with this one after the ping.
  current = run
  ldvr2Log('heartbeat.start', { intervalMs: INTERVAL_MS, generation: ++generation })
  void tick(run)
}

export function stopDvrHeartbeat(reason = ''): void {
  ldvr2Log('heartbeat.stop', {
    reason,
    wasRunning: isDvrHeartbeatRunning(),
    failCount: getDvrHeartbeatFailCount(),
    generation: ++generation,
  })
  clearInterval(current?.timer)
  // A ping under way isn't cancelled; its tick sees that its run is no longer current and drops
  // the reply.
  current = undefined
  pauseDepth = 0
  events.emit('stop', { reason })
}

/** Stops shortly, unless a dash-cam page is on top by then. */
function scheduleStopDvrHeartbeat(reason = ''): void {
  cancelScheduledStopDvrHeartbeat()
  stopTimer = setTimeout(() => {
    const isStillInDvr = getCurrentPages().at(-1)?.route.includes('pages/dvr/')
    if (isStillInDvr) ldvr2Log('heartbeat.scheduleStop.skip', { reason: 'still-in-dvr' })
    else stopDvrHeartbeat(reason)
  }, STOP_DELAY_MS)
}

function cancelScheduledStopDvrHeartbeat(): void {
  clearTimeout(stopTimer)
}

export function pauseDvrHeartbeat(reason = ''): void {
  ldvr2Log('heartbeat.pause', { reason, depth: ++pauseDepth })
}

export function resumeDvrHeartbeat(reason = ''): void {
  // A stop may already have set the depth to 0. At -1 the next pause would only reach 0 and pause
  // nothing.
  pauseDepth = Math.max(0, pauseDepth - 1)
  ldvr2Log('heartbeat.resume', { reason, depth: pauseDepth })
}

/** Keeps the heartbeat running from the moment the page shows until the dash cam's pages are left. */
export function useSessionHeartbeat(page: string): void {
  onShow(() => {
    // With a run going this only cancels a pending stop, and the miss count stays.
    startDvrHeartbeat()
    ldvr2Log(`${page}.heartbeat.ensure`)
  })
  onUnload(() => scheduleStopDvrHeartbeat(`${page}.onUnload`))
}

async function tick(run: Run): Promise<void> {
  // While a slow ping is out, later ticks are dropped, so one silence isn't counted several times.
  if (run.isPinging) return
  const dvr = useDvrStore()
  const { serverUrl, ssid } = dvr
  if (isDvrHeartbeatPaused()) return ldvr2Log('heartbeat.tick.skip', { reason: 'paused' })
  if (!serverUrl) return ldvr2Log('heartbeat.tick.skip', { reason: 'no-serverUrl' })

  run.isPinging = true
  const elapsedMs = stopwatch()
  // A rejection becomes a failed reply, so it counts as a miss and the next line still runs;
  // otherwise the run would never ping again.
  const res = await pingCamera(serverUrl, PING_TIMEOUT_MS).catch((reason) => failedPing(failureText(reason)))
  run.isPinging = false
  if (run !== current) return

  // The session may have moved to another camera meanwhile, and cameras share one address.
  if (dvr.serverUrl !== serverUrl || dvr.ssid !== ssid) run.failCount = 0
  else if (res.ok) takeBeat(run, res, elapsedMs())
  else takeMiss(run, res, elapsedMs())
}

function takeBeat(run: Run, res: FwPingResult, elapsedMs: number): void {
  const dvr = useDvrStore()
  const { code, fwVersion, resolvedServerUrl } = res
  run.failCount = 0
  // A reply without a version clears the misses but doesn't make the camera connected.
  if (fwVersion) {
    dvr.setFwVersion(fwVersion)
    dvr.connectStatus = CONNECT.CONNECTED
  }
  if (resolvedServerUrl && resolvedServerUrl !== dvr.serverUrl)
    dvr.setSession({ serverUrl: resolvedServerUrl })
  ldvr2Log('heartbeat.tick', { ok: true, code, fwVersion, elapsedMs, failCount: 0 })
  events.emit('ok', { fwVersion, res })
}

function takeMiss(run: Run, res: FwPingResult, elapsedMs: number): void {
  const failCount = ++run.failCount
  const { code, message } = res
  ldvr2Warn('heartbeat.tick', { ok: false, code, message, failCount, threshold: MAX_MISSES, elapsedMs })
  events.emit('fail', { failCount, res })
  if (failCount < MAX_MISSES) return

  const dvr = useDvrStore()
  // An attempt to connect keeps its status, though listeners still hear of the loss.
  if (dvr.connectStatus !== CONNECT.CONNECTING) dvr.connectStatus = CONNECT.DISCONNECTED
  // Counting starts over, so lasting silence is reported at every third miss. The event below
  // still carries the 3 from the local copy.
  run.failCount = 0
  ldvr2Warn('heartbeat.disconnected', { failCount, serverUrl: dvr.serverUrl })
  events.emit('disconnected', { failCount, serverUrl: dvr.serverUrl })
}

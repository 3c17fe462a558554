/*
 * Plays a dash cam's HTTP interface on top of the camera state that the world keeps. The API,
 * thumbnail and video handlers go through whileOn, which decides whether the camera responds at
 * all, and then read or change that state. Recordings hold no video of their own: each points to
 * one of a few clips loaded at start. The situations at the end flip the same state, so a change
 * shows in the next request and, for the power switch, even in a running download.
 */
import { readFileSync } from 'node:fs'
import { setTimeout as wait } from 'node:timers/promises'
import { asList, asNumber, asText } from '@/kit/data'
import { type Answer, answers, type Call, open, refuse, reply, type Situations } from '../frame'
import { replyInRanges } from '../ranges'
import {
  CLIP_COUNT,
  type Dashcam,
  dashcam,
  FACTORY_SETTINGS,
  HOTSPOT,
  type Recording,
} from '../world/dashcam'
import { timeText } from '../world/time'

export const CAMERA_PATH = '/sandbox/dashcam'
export const FIRMWARE = 'V2.4.17'

/** The camera names files by its address on its own hotspot, whichever address it was reached at. */
const OWN_ADDRESS = 'http://192.168.169.1'
const CLIP_DURATION_MS = 6000
const MB = 1024 ** 2
/**
 * Free space is the total less 182 MB for each recording, whatever its clip really weighs: 334
 * recordings leave 118 MB, and from 335 on the settings report 0.
 */
const CARD = { totalMb: 60_906, recordingMb: 182 }
const HUGE_BYTES = 100 * MB
const CHUNKS = 20
/** A huge file comes at 20 MB a second, as over the camera's Wi-Fi. */
const CHUNK_PAUSE_MS = { fine: 20, huge: 250, slow: 600 }
const VIDEO_TYPE = 'video/webm'

/**
 * The values that each property accepts. The property handler checks against this table before it
 * changes anything, so a new property needs an entry here.
 */
const VALUES: Record<string, string[]> = {
  recordStatus: ['OPEN', 'CLOSE'],
  Playback: ['enter', 'exit'],
  gsr: ['OFF', 'LOW', 'MEDIUM', 'HIGH'],
  loopRecord: ['ON', 'OFF'],
  duration: ['1', '3', '5'],
  sdFormat: ['start'],
  factoryReset: ['start'],
}

const clips = Array.from({ length: CLIP_COUNT }, (_, index) => ({
  video: readFileSync(`${import.meta.dirname}/dashcam/clip-${index}.webm`),
  thumbnail: readFileSync(`${import.meta.dirname}/dashcam/clip-${index}.jpg`),
}))

const success = (data?: unknown) => ({ code: 0, code_text: 'success', data })
const failure = (code: number, code_text: string) => ({ code, code_text })

/** A camera that is switched off never responds. */
function whileOn(respond: (camera: Dashcam, call: Call) => unknown): Answer {
  // The promise never settles, so a caller sees silence and has to rely on its own timeout, rather
  // than getting an error.
  return open((call) =>
    dashcam(call.world).isOn ? respond(dashcam(call.world), call) : new Promise(() => {}),
  )
}

/**
 * A missing recording becomes index -1, which no array element has, so an unknown file and an
 * unknown clip both end in the 404.
 */
const clipOf = (recording?: Recording) =>
  clips[recording?.clip ?? -1] ?? refuse(404, 'There is no such file.')

/**
 * Thumbnails are named after the whole video path plus ".jpg". Dropping that ending lets one
 * lookup serve both kinds of address, and the slash before the path keeps a mere tail of a file
 * name from matching.
 */
function clipAt({ recordings }: Dashcam, url: string) {
  return clipOf(recordings.find(({ path }) => url.replace(/\.jpg$/, '').endsWith(`/${path}`)))
}

export const fileRecord = (recording: Recording) => ({
  name: `video/${recording.path}`,
  url: `${OWN_ADDRESS}/video/${recording.path}`,
  thumb_url: `${OWN_ADDRESS}/thumb/${recording.path}.jpg`,
  size: clipOf(recording).video.length,
  duration_ms: CLIP_DURATION_MS,
  time: timeText(recording.time),
})

/** Switching the camera off cuts the file short. */
async function* paced(file: Buffer, pauseMs: number, camera: Dashcam): AsyncIterable<Buffer> {
  // Rounding up keeps the file within 20 chunks, the last one possibly shorter. A 100 MB file goes
  // in 5 MB chunks, one every 250 ms.
  const chunkBytes = Math.ceil(file.length / CHUNKS)
  // The power is checked again before each chunk. The length was already announced in the headers,
  // so the client can tell that the file broke off.
  for (let start = 0; start < file.length && camera.isOn; start += chunkBytes) {
    yield file.subarray(start, start + chunkBytes)
    await wait(pauseMs)
  }
}

export default answers({
  [`GET ${CAMERA_PATH}/label`]: open(({ origin }) => ({
    ssid: HOTSPOT.ssid,
    code: `dvr://connect?${new URLSearchParams({ ...HOTSPOT, server_url: origin + CAMERA_PATH })}`,
  })),

  /** Whether the hotspot lets a phone in. */
  [`POST ${CAMERA_PATH}/hotspot`]: open(
    ({ world, data }) =>
      dashcam(world).isOn && data.ssid === HOTSPOT.ssid && data.password === HOTSPOT.password,
  ),

  [`GET ${CAMERA_PATH}/api/firmware`]: whileOn(() => success({ version: FIRMWARE })),

  [`GET ${CAMERA_PATH}/api/status`]: whileOn(({ lenses }) => success({ cameras: lenses })),

  [`GET ${CAMERA_PATH}/api/settings`]: whileOn(({ properties, recordings }) =>
    success({
      ...properties,
      sd_total_mb: CARD.totalMb,
      sd_free_mb: Math.max(0, CARD.totalMb - recordings.length * CARD.recordingMb),
    }),
  ),

  [`GET ${CAMERA_PATH}/api/files`]: whileOn(({ recordings, lenses }, { query }) => {
    if (!lenses.some((lens) => lens === query.camera)) return failure(702, '没有该摄像头')
    const found = recordings.filter(
      ({ lens, property }) => lens === query.camera && property === query.property,
    )
    // The stored order is what backward=1 asks for; otherwise it is turned round. filter made a
    // new array, so reversing it leaves the camera's own list alone.
    if (query.backward !== '1') found.reverse()
    // The offset counts within the filtered and ordered list, while amount is its full length:
    // from=20 and count=10 give entries 20 to 29.
    const from = asNumber(query.from)
    return success({
      amount: found.length,
      files: found.slice(from, from + asNumber(query.count)).map(fileRecord),
    })
  }),

  [`POST ${CAMERA_PATH}/api/delete`]: whileOn((camera, { data }) => {
    const paths = asList(data.paths)
    const kept = camera.recordings.filter(({ path }) => !paths.includes(path))
    // An unchanged length means that none of the paths matched. If at least one did, the request
    // succeeds and the unknown ones are ignored.
    if (kept.length === camera.recordings.length) return failure(704, '文件不存在')
    camera.recordings = kept
    return success()
  }),

  [`POST ${CAMERA_PATH}/api/property`]: whileOn((camera, { data }) => {
    const [key, value] = [asText(data.key), asText(data.value)]
    // hasOwn keeps inherited names such as "constructor" from passing as properties. A camera
    // without Playback answers as if it had never heard of it.
    const isKnown = Object.hasOwn(VALUES, key) && (key !== 'Playback' || camera.knowsPlayback)
    if (!isKnown) return failure(703, '不支持该属性')
    if (!VALUES[key]?.includes(value)) return failure(701, '参数错误')

    // Formatting empties the card and leaves the settings; a factory reset does the reverse.
    // Neither is stored as a property itself.
    if (key === 'sdFormat') camera.recordings = []
    else Object.assign(camera.properties, key === 'factoryReset' ? FACTORY_SETTINGS : { [key]: value })
    return success()
  }),

  [`GET ${CAMERA_PATH}/thumb/*`]: whileOn((camera, { path }) =>
    reply(clipAt(camera, path).thumbnail, { type: 'image/jpeg' }),
  ),

  /** Players ask for ranges; a download takes the whole file at the pace of a hotspot. */
  [`GET ${CAMERA_PATH}/video/*`]: whileOn((camera, call) => {
    const { video } = clipAt(camera, call.path)
    const { downloads } = camera
    // Ranges are answered before the download situation is looked at, so playback keeps working
    // while downloads are refused, empty or slow.
    if (call.headers.range) return replyInRanges(video, VIDEO_TYPE, call)
    if (downloads === 'refused') return refuse(503, 'The camera is busy.')
    if (downloads === 'empty') return reply(Buffer.alloc(0), { type: VIDEO_TYPE })
    // Given a total length, concat fills the rest with zeros, so the file starts with the real
    // clip and is 104,857,600 bytes long.
    const file = downloads === 'huge' ? Buffer.concat([video], HUGE_BYTES) : video
    return reply(paced(file, CHUNK_PAUSE_MS[downloads], camera), {
      type: VIDEO_TYPE,
      headers: { 'accept-ranges': 'bytes', 'content-length': String(file.length), connection: 'close' },
    })
  }),
})

export const situations: Situations = {
  'dash cam switched off': (world) => (dashcam(world).isOn = false),
  'dash cam switched on': (world) => (dashcam(world).isOn = true),
  'dash cam with one lens': (world) => (dashcam(world).lenses = ['front']),
  'dash cam without Playback': (world) => (dashcam(world).knowsPlayback = false),
  'dash cam with 500 recordings': (world) => dashcam(world).fill(500),
  'dash cam refuses downloads': (world) => (dashcam(world).downloads = 'refused'),
  'dash cam sends slowly': (world) => (dashcam(world).downloads = 'slow'),
  'dash cam sends empty files': (world) => (dashcam(world).downloads = 'empty'),
  'dash cam sends 100 MB files': (world) => (dashcam(world).downloads = 'huge'),
  'dash cam sends normally': (world) => (dashcam(world).downloads = 'fine'),
}

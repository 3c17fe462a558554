/*
 * Takes a video in numbered parts, joins them and plays the result. A client starts an upload,
 * sends the parts in whatever order, and completes it, which stores one file under a video id for
 * playback. Grants, uploads and videos are kept per world in videoCloud, which all the routes
 * share. Starting, sending and completing need an unexpired grant in the authorization header;
 * playing doesn't.
 */
import { randomUUID } from 'node:crypto'
import { asNumber, asText } from '@/kit/data'
import { answers, type Call, open, refuse, type Situations } from '../frame'
import { replyInRanges } from '../ranges'
import { type Grant, type Upload, videoCloud } from '../world/community/videos'

const MAX_PARTS = 10_000

/**
 * A grant that expires at this very moment counts as expired, and an unknown one is refused in the
 * same way.
 */
function grantOf({ world, headers, now }: Call): Grant {
  const grant = videoCloud(world).grants.get(asText(headers.authorization))
  return grant && grant.expires > now ? grant : refuse(401, 'The grant has expired.')
}

/**
 * Another user's upload looks like a missing one. The grant is checked first, so an expired one is
 * refused before any upload is looked up.
 */
function ownUpload(call: Call, id: unknown): Upload | undefined {
  const { uid } = grantOf(call)
  const upload = videoCloud(call.world).uploads.get(asText(id))
  return upload?.uid === uid ? upload : undefined
}

const uploadOf = (call: Call): Upload =>
  ownUpload(call, call.data.uploadId) ?? refuse(404, 'There is no such upload.')

/** The cloud video service: it takes a video in parts, and serves it afterwards. */
export default answers({
  'POST /video-cloud/start': open((call) => {
    const { data, world } = call
    const length = asNumber(data.parts)
    const interrupted = ownUpload(call, data.resume)
    // An upload is resumed only if the number of parts is still the same; otherwise a new one
    // starts. With parts 0 and 2 of 3 present, the client learns [0, 2] and can send just part 1.
    if (interrupted?.parts.length === length) {
      return {
        uploadId: data.resume,
        received: interrupted.parts.flatMap((bytes, index) => (bytes ? index : [])),
      }
    }
    if (length < 1 || length > MAX_PARTS) return refuse(400, 'The video is empty or too large.')
    const uploadId = randomUUID()
    const type = /^video\/[\w-]+$/.test(asText(data.type)) ? asText(data.type) : 'video/mp4'
    // Array.from fills the slots with undefined instead of leaving holes. The check of a part's
    // index needs this, and so does completion, because map skips holes and would miss an absent
    // part.
    videoCloud(world).uploads.set(uploadId, { uid: grantOf(call).uid, type, parts: Array.from({ length }) })
    return { uploadId, received: [] }
  }),
  'POST /video-cloud/part': open((call) => {
    const { parts } = uploadOf(call)
    const index = asNumber(call.data.index)
    if (!(index in parts)) return refuse(400, 'There is no such part.')
    // Of 4 parts, 0 and 1 get through and 2 is refused, since 2 + 1 > 2. What has arrived stays,
    // so the upload can be resumed.
    if (videoCloud(call.world).breaksHalfway && index + 1 > parts.length / 2)
      return refuse(503, 'Unavailable.')
    // A part that is sent again replaces the earlier one.
    parts[index] = call.files[0]
    return {}
  }),
  'POST /video-cloud/complete': open((call) => {
    const { parts, type } = uploadOf(call)
    const { videos } = videoCloud(call.world)
    const { videoId } = grantOf(call)
    const file = new Blob(
      parts.map((bytes) => bytes ?? refuse(400, 'A part is missing.')),
      { type },
    )
    // A grant that names a video replaces that video's file. Otherwise the number follows from how
    // many are stored: with two, the next is 5285890003.
    const id = videoId ?? String(5_285_890_001 + videos.size)
    // It can't decode a frame, so a drawn scene serves as the cover.
    const video = {
      id,
      file,
      path: `/video-cloud/play/${id}`,
      cover: `/sandbox/pictures/scene-dusk-${videos.size}.svg`,
    }
    videos.set(id, video)
    if (videoId) return { fileId: id }
    return { fileId: id, videoUrl: call.origin + video.path, coverUrl: call.origin + video.cover }
  }),
  'GET /video-cloud/play/*': open(async (call) => {
    const id = call.path.split('/').at(-1) ?? ''
    const { file } = videoCloud(call.world).videos.get(id) ?? refuse(404, 'There is no such video.')
    return replyInRanges(Buffer.from(await file.arrayBuffer()), file.type, call)
  }),
})

export const situations: Situations = {
  'video uploads break halfway': (world) => {
    videoCloud(world).breaksHalfway = true
  },
  'videos at Alibaba Cloud': (world) => {
    Object.assign(world.settings, {
      ali_video_is_open: 1,
      oss_alibaba_region: 'cn-shanghai',
      oss_user_id: '1001',
    })
  },
}

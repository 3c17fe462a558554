/*
 * Takes in pictures, files, audio and video, and hands out the addresses of attachments. An upload
 * is kept in the world's store and answered with its id and absolute address; a document is also
 * noted with its uploader, so that its address can be found before a post contains it. Videos take
 * another way: the answers here only grant an upload, and the video cloud holds the result.
 */
import { randomUUID } from 'node:crypto'
import { asText } from '@/kit/data'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse } from '../frame'
import { posts } from '../world/community/posts'
import { viewOf } from '../world/community/records'
import { mayManage, mustPay } from '../world/community/rights'
import { SAMPLE } from '../world/community/samplePosts'
import { grantUpload, videoCloud } from '../world/community/videos'
import { attachments } from '../world/community/written'
import { riders } from '../world/riders'
import { uploads } from '../world/uploads'
import { readablePost } from './posts'
import { keepPicture } from './profile'

/**
 * Turns a path in the store into what clients get: the same id for further requests, and an
 * address that is complete with the server's origin.
 */
const stored = ({ world, origin }: Call, path: string) => ({
  id: uploads(world).idOf(path),
  path: new URL(path, origin).href,
})

/**
 * Only the first file of the request is kept. The answer has the address as both `path` and `url`,
 * and the size in bytes.
 */
function keep(call: Call) {
  const [file] = call.files
  if (!file) return refuse(400, '请选择文件')
  const { id, path } = stored(call, uploads(call.world).keep(file))
  return { id, path, url: path, name: file.name, size: file.size }
}

function keepImage(call: Call) {
  const [file] = call.files
  // A request without a file passes this check, so that `keep` refuses it with the fitting
  // message.
  if (file && !file.type.startsWith('image/')) return refuse(400, '请上传图片')
  return keep(call)
}

/** An editor names no post: the file is a new upload of the member's, or part of a post that they may edit. */
function ownAttachmentAddress(call: Call): string {
  const { viewer } = viewOf(call)
  const uploaded = [...attachments(call.world).values()].flatMap(({ file, uploader }) =>
    uploader === viewer?.uid ? [file] : [],
  )
  // The files of posts that the viewer may manage are searched after the uploads, so an editor can
  // also open what was attached before this session.
  const published = posts(call.world).all.flatMap((post) => (mayManage(viewer, post) ? post.files : []))
  const file = [...uploaded, ...published].find(({ id }) => id === Number(call.data.id))
  return new URL(file?.path ?? refuse(400, '附件不存在'), call.origin).href
}

function attachmentAddress(call: Call): string {
  // `readablePost` comes first, so the files of a post are searched only after the post itself has
  // been found for this viewer.
  const post = readablePost(call, 'tid')
  const file = post.files.find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '附件不存在')
  // Paying matters only if the price covers the files too; with a price for the text alone they
  // stay open.
  if (post.price?.coversFiles && mustPay(viewOf(call).viewer, post)) return refuse(400, '付费后可查看附件')
  return new URL(file.path, call.origin).href
}

/** The file service converts nothing here, so only a PDF has a preview. */
function preview(call: Call) {
  const url = call.data.tid ? attachmentAddress(call) : ownAttachmentAddress(call)
  // The ending of the address decides, in either case of letters, so `plan.PDF` has a preview and
  // `plan.docx` is refused.
  return /\.pdf$/i.test(url) ? { url } : refuse(400, '该文件暂不支持预览')
}

export default answers({
  'POST /agapi/common/uploadPicture': keepImage,
  'POST /agapi/common/uploadFile'(call) {
    const { PlatformToken, accessToken } = call.data
    if (!PlatformToken || !riders(call.world).bySession(asText(accessToken))) return refuse(400, '请先登录')
    const file = keep(call)
    // The note holds the size as text, such as 1536 bytes as `1.5KB`, while the answer below keeps
    // the number of bytes.
    const size = `${(file.size / 1024).toFixed(1)}KB`
    attachments(call.world).set(file.id, { file: { ...file, size }, uploader: call.rider.userId })
    return file
  },
  'POST /commonapi/tencent/uploadAudio'(call) {
    const { id, url } = keep(call)
    return { file_id: id, media_url: url }
  },
  'POST /agapi/common/uploadBase64': (call) => stored(call, keepPicture(call)),
  'POST /agapi/weixin/uploadPicture': (call) => {
    // Here `serverId` is the path of a picture that is already in the store, so nothing is
    // uploaded again. The answer is a list with one entry.
    const path = asText(call.data.serverId)
    return uploads(call.world).find(path)
      ? [stored(call, path)]
      : refuse(400, '图片已过期', [{ info: '图片已过期' }])
  },
  async 'POST /agapi/common/imgToBase'({ data, origin, world }) {
    // The store is searched by path, so an absolute address and a relative one lead to the same
    // picture.
    const picture = uploads(world).find(new URL(asText(data.url), origin).pathname)
    if (!picture) return refuse(400, '图片地址无效')
    const bytes = Buffer.from(await picture.arrayBuffer()).toString('base64')
    return { base64: `data:${picture.type};base64,${bytes}` }
  },
  'GET /commonapi/tencent/getSignature': ({ world, rider }) => ({
    signature: grantUpload(world, rider.userId),
  }),
  'GET /commonapi/tencent/getAppId': open(() => ({ app_id: '1500000001' })),
  'GET /commonapi/tencent/getSwitch': open(() => ({ status: 1 })),
  'GET /commonapi/tencent/getMpSwitch': open(() => ({ status: 0 })),
  'GET /commonapi/index/getVideoUploadSet': open(() => ({ service: 'tencent', region: '', video_size: 200 })),
  'POST /commonapi/tencent/getTencentFile'({ world, data, origin }) {
    const { path } = videoCloud(world).videos.get(asText(data.file_id)) ?? refuse(400, '视频不存在')
    return { BasicInfo: { MediaUrl: origin + path } }
  },
  'POST /commonapi/ali_file/createUploadVideo'({ files, world, rider, origin }) {
    if (!files.length) return refuse(400, '请选择文件')
    // The new id goes both into the answer and into the grant, which ties the permission to this
    // one video.
    const VideoId = randomUUID()
    return {
      VideoId,
      UploadAddress: `${origin}/video-cloud`,
      UploadAuth: grantUpload(world, rider.userId, VideoId),
    }
  },
  'POST /commonapi/ali_file/viewFile': open(preview),
  'POST /commonapi/tencent/getThreadDownloadUrl': open((call) => ({ download: attachmentAddress(call) })),
  'POST /commonapi/tencent/getThreadPreviewUrl': open((call) => ({ url: attachmentAddress(call) })),
  'POST /commonapi/tencent/viewFile': open(preview),
})

export const examples: Examples = {
  'packageA/view-file/view-file': { query: { id: 1, tid: SAMPLE.attachments, type: 'tencent' } },
  'user/sign-in/webview': { query: ({ origin }) => ({ url: `${origin}/sandbox/pictures/scene-lake-3.svg` }) },
  'packageB/publish/outer-link': [
    { query: ({ origin }) => ({ url: `${origin}/sandbox/pictures/scene-dusk-3.svg` }) },
    {
      name: 'after the warning',
      query: ({ origin }) => ({ url: `${origin}/sandbox/pictures/scene-dusk-3.svg` }),
      taps: ['link.goOn'],
    },
    { name: 'with a script for an address', query: { url: 'javascript:alert(1)' } },
  ],
}

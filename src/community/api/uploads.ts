import { asFlag, asList, asText } from '@/kit/data'
import { readAll, record, type RecordOf, text } from '@/kit/fields'
import { t } from '@/kit/text'
import { dataOf, http, isAccepted, Refused, sendFile, sessionHeaders } from '@/community/core/http'
import type { Id } from './arguments'

// Pictures, videos and attachments at the back-end.

/** The upload path for each kind of file, relative to the back-end's address. */
const uploadPaths = {
  picture: '/agapi/common/uploadPicture',
  audio: '/commonapi/tencent/uploadAudio',
  attachment: '/agapi/common/uploadFile',
}

const pictureFields = { id: text, path: text }
export type StoredPicture = RecordOf<typeof pictureFields>

/** An answer without the address counts as a failure, or an empty picture would be published. */
function storedPicture(data: unknown): StoredPicture {
  const picture = readAll(pictureFields, data)
  if (!picture.path) throw { code: 200, statusCode: 200, message: t('failure.network') }
  return picture
}

export const sendPicture = (file: string | Blob, onProgress?: (percent: number) => void) =>
  sendFile({ url: uploadPaths.picture, file, fields: { thumb_mode: '1' }, onProgress }).then(
    dataOf(storedPicture),
  )

/** Stores a voice message. */
export const uploadAudio = (file: string | Blob) =>
  sendFile({ url: uploadPaths.audio, file }).then(dataOf(record({ file_id: text, media_url: text })))

/** Unlike the others, this path reads the session from fields of the form. */
export function uploadAttachmentFile(file: string | Blob) {
  const { 'Platform-Token': PlatformToken, 'access-token': accessToken } = sessionHeaders()
  const fields = { thumb_mode: '1', PlatformToken, accessToken }
  return sendFile({ url: uploadPaths.attachment, file, fields }).then(
    dataOf(record({ id: text, name: text, size: text })),
  )
}

/** Has the back-end fetch a picture uploaded to WeChat. A refusal comes in the first entry, or as for any request. */
export const wechatJsSDKUpload = (serverId: string) =>
  http.change('/agapi/weixin/uploadPicture', { serverId }, 'harmless').then((reply) => {
    const [first = reply.data.data] = asList(reply.data.data)
    if (!isAccepted(reply.data)) throw new Refused({ ...reply, data: { ...reply.data, data: first } })
    return storedPicture(first)
  })

/**
 * Uploads a picture given as a data URL.
 * @public
 */
export const uploadPictureApi = (base64: string) =>
  http.change('/agapi/common/uploadBase64', { base64 }, 'harmless').then(dataOf(storedPicture))

/** Converts a picture from any origin to a data URL, so that a canvas may draw it. */
export const imgToBase = (url: string) =>
  http.post('/agapi/common/imgToBase', { url }).then(dataOf(({ base64 }) => asText(base64)))

// Videos are stored with a cloud service, which requires a signature.

export const getVideoSignature = () =>
  http.get('/commonapi/tencent/getSignature').then(dataOf(({ signature }) => asText(signature)))

/** @public */
export const getTencentVideoAppId = () =>
  http.get('/commonapi/tencent/getAppId').then(dataOf(({ app_id }) => asText(app_id)))

const isOn = dataOf(({ status }) => asFlag(status))
/** @public */
export const getTencentVideoSwitch = () => http.get('/commonapi/tencent/getSwitch').then(isOn)
/** @public */
export const getMpVideoSwitch = () => http.get('/commonapi/tencent/getMpSwitch').then(isOn)

/**
 * Which of the services takes videos, and how large they may be.
 * @public
 */
export const getVideoUploadSet = () =>
  http
    .get('/commonapi/index/getVideoUploadSet')
    .then(dataOf(record({ service: text, region: text, video_size: text })))

/**
 * The address of an uploaded video.
 * @public
 */
export const getTencentFile = ({ file_id }: { file_id: Id }) =>
  http
    .post('/commonapi/tencent/getTencentFile', { file_id })
    .then(dataOf(({ BasicInfo }) => record({ MediaUrl: text })(BasicInfo).MediaUrl))

/** Asks for permission to upload this video to Alibaba Cloud. */
export const createUploadVideo = (file: Blob) =>
  sendFile({ url: '/commonapi/ali_file/createUploadVideo', file }).then(
    dataOf(record({ VideoId: text, UploadAddress: text, UploadAuth: text })),
  )

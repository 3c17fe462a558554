import { asText } from '@/kit/data'
import { dataOf, http } from '@/community/core/http'
import type { Id } from './arguments'

// Attachments of a post.

export const getThreadDownloadUrl = (id: Id, tid: Id) =>
  http
    .post('/commonapi/tencent/getThreadDownloadUrl', { id, tid })
    .then(dataOf(({ download }) => asText(download)))

/** The address for playing an audio or video attachment. */
export const getThreadPreviewUrl = (id: Id, tid: Id, type = 'play') =>
  http
    .post('/commonapi/tencent/getThreadPreviewUrl', { id, tid, type })
    .then(dataOf(({ url }) => asText(url)))

const previewAddress = dataOf(({ url }) => asText(url))

/** Prepares a document's preview and resolves with its address; rejects with the reason if there can be none. */
export const viewFileTencent = (id: Id, tid?: Id) =>
  http.post('/commonapi/tencent/viewFile', { id, tid }).then(previewAddress)

export const viewFileAli = (id: Id, tid?: Id) =>
  http.post('/commonapi/ali_file/viewFile', { id, tid }).then(previewAddress)

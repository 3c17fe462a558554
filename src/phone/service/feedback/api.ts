/*
 * Exchanges feedback with the back-end: its types, files, replies, list and conversation. Files go
 * first: `uploadAll` returns the records that `saveFeedback` or `saveFeedbackReply` then sends
 * along with the text. Both announce their success as `feedbackSaved` on the bus, so lists can
 * refresh without knowing the form.
 */
import { bus } from '@/kit/bus'
import { asRecords, asText, type DataRecord } from '@/kit/data'
import type { PageOfRows } from '@/kit/lists'
import { BaseUrl } from '@/phone/core/baseUrl'
import { pageOf, rowsOf, uploadFile } from '@/phone/core/http'
import { requestQuietly } from '@/phone/core/requestQuietly'
import {
  type ConversationEntry,
  type FeedbackFields,
  type FeedbackRecord,
  type FeedbackType,
  readConversationEntry,
  readFeedback,
} from './model'

/**
 * Adds the event to the bus's own type, so that its name and its empty payload are checked
 * wherever it is used.
 */
declare module '@/kit/bus' {
  interface BusEvents {
    /** A feedback was sent or added to, perhaps after the rider has left its form. */
    feedbackSaved: []
  }
}

/** The records that the uploads returned, which the back-end wants back unchanged. */
export interface UploadedFiles {
  imgs: DataRecord[]
  videos?: DataRecord[]
}

export function getFeedbackTypes(): Promise<FeedbackType[]> {
  return requestQuietly('GET', BaseUrl.queryDicOptions, { distCode: 'AFTER_SALES_FEEDBACK_TYPE' }).then(
    rowsOf(({ distname, distvalue }) => ({ label: asText(distname), value: asText(distvalue) })),
  )
}

/** One after the other, so that they keep their order. */
export async function uploadAll(paths: string[]): Promise<DataRecord[]> {
  const uploaded: DataRecord[] = []
  for (const filePath of paths) {
    // A failed upload rejects the whole call, and the paths after it aren't tried.
    const { data } = await uploadFile({
      url: BaseUrl.feedbackUploadFile,
      filePath,
      name: 'files',
      showLoading: false,
    })
    // An answer is a list of records, so it is spread to keep the result flat.
    uploaded.push(...asRecords(data))
  }
  return uploaded
}

/** Every try uploads its files anew, under other names. */
const wishOf = ({ imgs, videos, ...entered }: UploadedFiles) => ({
  ...entered,
  files: [imgs.length, videos?.length],
})

export async function saveFeedback(feedback: Partial<FeedbackFields> & UploadedFiles): Promise<void> {
  // `once` gets a description that stays equal when the same feedback is tried again, although the
  // upload records differ. Two pictures and a video count as `files: [2, 1]`, two pictures alone
  // as `[2, undefined]`.
  await requestQuietly('POST', BaseUrl.feedbackSaveAfterSalesFeedback, feedback, { once: wishOf(feedback) })
  // Reached only when the request succeeded; a failure rejects before it and announces nothing.
  bus.emit('feedbackSaved')
}

export async function saveFeedbackReply(
  reply: { feedbackId: string; content: string } & UploadedFiles,
): Promise<void> {
  await requestQuietly('POST', BaseUrl.feedbackSaveAfterSalesFeedbackReply, reply, { once: wishOf(reply) })
  // The same event as for a new feedback, so listeners can't tell the two apart.
  bus.emit('feedbackSaved')
}

export function getFeedbackList(pageNum: number, pageSize: number): Promise<PageOfRows<FeedbackRecord>> {
  return requestQuietly('POST', BaseUrl.feedbackQueryByPage, { pageNum, pageSize }).then(pageOf(readFeedback))
}

export async function feedbackRead(id: string): Promise<void> {
  await requestQuietly('POST', BaseUrl.feedbackRead, { id })
}

/** The first 100 entries. */
export function getConversation(id: string): Promise<ConversationEntry[]> {
  const query = { id, pageNum: 1, pageSize: 100 }
  return requestQuietly('POST', BaseUrl.feedbackQueryAfterSalesFeedbackConversation, query).then(
    rowsOf(readConversationEntry),
  )
}

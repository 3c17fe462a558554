import { asRecords, asText } from '@/kit/data'
import { flag, optionalNumber, record, text, unlessZero } from '@/kit/fields'
import { filterEmpty } from '@/phone/core/filters'
import { type Attachment, isVideoName } from '../attachment'

export const MAX_PICTURES = 6
export const MAX_PICTURE_MB = 10
export const MAX_DESCRIPTION_CHARS = 500

/** The types for which the feedback form asks more, by their value in the back-end's dictionary. */
export const APP_PROBLEM = '1'
export const VEHICLE_PROBLEM = '2'
export const SUGGESTION = '3'

export interface FeedbackType {
  label: string
  value: string
}

function readFiles(value: unknown): Attachment[] {
  return asRecords(value).map((file) => {
    const url = asText(file.url)
    const isVideo = isVideoName(url)
    return {
      type: isVideo ? 'video' : 'img',
      url,
      thumb: isVideo ? '' : url,
      fileName: asText(file.name, url),
    }
  })
}

/** A complaint or a feedback: the back-end keeps both alike. */
export type FeedbackRecord = ReturnType<typeof readFeedback>
export const readFeedback = record({
  id: text,
  type: text,
  typeStr: text,
  phone: text,
  problemDescription: text,
  imgs: readFiles,
  videos: readFiles,
  createTime: text,
  /** When the outcome was written. */
  updateTime: text,
  /** 0 untreated, 1 in progress, 2 done, 3 cancelled. */
  processStatus: optionalNumber,
  processReply: text,
  readStatus: unlessZero,
})

export type ConversationEntry = ReturnType<typeof readConversationEntry>
export const readConversationEntry = record({
  id: text,
  /** Written by customer service, otherwise by the rider. */
  staffFlag: flag,
  content: text,
  imgs: readFiles,
  videos: readFiles,
  createTime: text,
})

/** The name from the dictionary that the list was handed, otherwise the back-end's own. */
export function typeNameOf({ type, typeStr }: FeedbackRecord, typeList: FeedbackType[]): string {
  return filterEmpty(typeList.find(({ value }) => value === type)?.label ?? typeStr)
}

export type FeedbackFields = ReturnType<typeof readFields>
export const readFields = record({
  type: text,
  phone: text,
  problemDescription: text,
  phoneModel: text,
  phoneSystem: text,
  vin: text,
})
export type FieldName = keyof FeedbackFields

/** The text key of the message for each field that is required and empty. */
export const REQUIRED_MESSAGES: Record<FieldName, string> = {
  type: 'app.pleaseSelectComplaintType',
  phone: 'app.pleaseEnterPhone',
  problemDescription: 'app.pleaseEnterProblemDesc',
  phoneModel: 'app.feedback.add.phoneModelRule',
  phoneSystem: 'app.feedback.add.phoneSystemRule',
  vin: 'app.feedback.add.vinRule',
}

/** The fields that a new feedback of this type has, all of them required. */
export function fieldsOfType(type: string): FieldName[] {
  const common: FieldName[] = ['type', 'phone', 'problemDescription']
  if (type === APP_PROBLEM) return [...common, 'phoneModel', 'phoneSystem']
  return type === VEHICLE_PROBLEM ? [...common, 'vin'] : common
}

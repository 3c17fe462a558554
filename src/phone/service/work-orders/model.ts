/*
 * Turns a raw record into one flat work order. The form is determined first, because it selects
 * the table of ids by which the rider's and the engineer's entries are looked up in `detail`.
 * Number, category, status and times have plain keys and are taken from the record or its
 * `detail`, whichever has them. The untouched input stays available as `raw`.
 */
import { asRecord, asRecords, asText, type DataRecord } from '@/kit/data'
import { type Attachment, isVideoName } from '../attachment'

/** The form on the customer-service platform that a work order was made from. */
export type WorkOrderSchema = 'afterSales' | 'app' | 'customerAfterSales'

/**
 * Neither value is 0, which the query in `api.ts` takes as no filter.
 */
export const PROCESSING = 1
export const DONE = 2

export type WorkOrder = ReturnType<typeof normalizeHelpioWorkOrder>

/**
 * Needs the same keys as `APP_FIELDS`, because the reader indexes whichever table the form
 * selects.
 */
const AFTER_SALES_FIELDS = {
  phone: 'text_OJFp_1774406620466',
  phoneModel: '',
  osVersion: '',
  vin: 'text_X6qO_1773987118191',
  feedback: 'multi_text_1oLd_1773987330678',
  attachments: 'accessory_1FBQ_1773987362041',
  remark: 'multi_text_HfP2_1774058062122',
  engineerReply: 'multi_text_g2vt_1773987725294',
  engineerAttachments: 'accessory_oW8i_1775625093652',
}

const APP_FIELDS = {
  phone: 'text_K7x3_1776325642037',
  phoneModel: 'text_SNje_1784008923857',
  osVersion: 'text_0zIU_1784008957327',
  vin: 'text_FcFl_1776325535162',
  feedback: 'text_T0Ck_1776325726515',
  attachments: 'accessory_kS2K_1776332232022',
  remark: 'text_avGD_1776325816621',
  engineerReply: 'text_jpBc_1776325748180',
  engineerAttachments: 'accessory_E3Sg_1784009900367',
}

/** The ids that the platform generated for the fields of each form. */
export const workOrderFieldIds = {
  afterSales: AFTER_SALES_FIELDS,
  app: APP_FIELDS,
  customerAfterSales: APP_FIELDS,
}

/** A value in one of these reveals the app form where the category doesn't. */
const appSchemaProbeFields = ['phone', 'phoneModel', 'osVersion', 'vin', 'feedback', 'attachments'] as const

const SNAPSHOT = 'x-oss-process=video/snapshot,t_1000,f_jpg,w_400,h_400,m_fast'

/**
 * `Number` lets '30' match like 30; null becomes 0 and undefined becomes NaN, so both count as not
 * done.
 */
const isDoneOrderStatus = (code: unknown): boolean => [30, 40].includes(Number(code))

/**
 * 0 and false are values; null, undefined, '' and an empty list are not.
 */
const hasValue = (value: unknown): boolean => (Array.isArray(value) ? value.length > 0 : (value ?? '') !== '')

/**
 * Skips every falsy value, so an order number of 0 or '' gives way to the next candidate.
 */
const firstText = (...values: unknown[]): string => asText(values.find(Boolean))

function resolveWorkOrderSchemaType(record: DataRecord, detail: DataRecord = {}): WorkOrderSchema {
  // The category outranks the probe of the fields.
  const category = firstText(record.orderCategory, detail.orderCategory)
  // Has to come before the next test: '客户自建APP' contains 'APP' as well and would end up as 'app'.
  if (category.includes('客户自建')) return 'customerAfterSales'
  if (/APP|app/.test(category)) return 'app'
  return appSchemaProbeFields.some((field) => hasValue(detail[APP_FIELDS[field]])) ? 'app' : 'afterSales'
}

/** Any code but the two for done counts as processing. */
function resolveProcessStatus(record: DataRecord): typeof PROCESSING | typeof DONE {
  // `??` moves on only from null or undefined, so a status of 0 on the record hides a 40 in its
  // form.
  return isDoneOrderStatus(record.orderStatus ?? asRecord(record.detail).orderStatus) ? DONE : PROCESSING
}

/** The object storage makes a picture of a video's frame on request; "" for a video that lies elsewhere. */
function snapshotOf(url: string): string {
  // The fragment has to go first, or the parameters would land behind the '#' and never reach the
  // server.
  const [address = ''] = url.split('#')
  if (!/aliyuncs\.com|oss[-.]/i.test(address)) return ''
  return `${address}${address.includes('?') ? '&' : '?'}${SNAPSHOT}`
}

function readAttachments(value: unknown): Attachment[] {
  // `flatMap` lets an entry without an address vanish by returning an empty list.
  return asRecords(value).flatMap((entry): Attachment[] => {
    const url = firstText(entry.url)
    if (!url) return []
    const fileName = firstText(entry.fileName, url)
    // Either name can reveal a video: '1.MOV' does so even where the address has no ending.
    if (![fileName, url].some(isVideoName)) return [{ type: 'img', url, thumb: url, fileName }]
    // A supplied cover wins over a supplied thumbnail, and the derived snapshot is the last
    // resort.
    return [{ type: 'video', url, thumb: firstText(entry.cover, entry.thumb, snapshotOf(url)), fileName }]
  })
}

/** Flattens a record of the platform, whichever form it came from. Whatever is missing becomes empty. */
export function normalizeHelpioWorkOrder(record: DataRecord = {}) {
  // The lookups below index `detail`, so a missing one has to become an empty record first.
  const detail = asRecord(record.detail)
  const schemaType = resolveWorkOrderSchemaType(record, detail)
  const ids = workOrderFieldIds[schemaType]
  const orderCategory = firstText(record.orderCategory, detail.orderCategory)
  // The precedence differs by field: `createTime` prefers the form's value, while number, id and
  // category prefer the record's own.
  return {
    schemaType,
    orderNo: firstText(record.orderNo, detail.orderNo),
    orderId: firstText(record.orderId, detail.id),
    orderStatus: record.orderStatus,
    orderStatusStr: firstText(record.orderStatusStr),
    orderCategory,
    typeText: orderCategory || '--',
    processStatus: resolveProcessStatus(record),
    createTime: firstText(detail.createTime, record.createTime),
    phone: asText(detail[ids.phone]),
    vin: asText(detail[ids.vin]),
    problemDescription: asText(detail[ids.feedback]),
    remark: asText(detail[ids.remark]),
    phoneModel: asText(detail[ids.phoneModel]),
    osVersion: asText(detail[ids.osVersion]),
    attachments: readAttachments(detail[ids.attachments]),
    engineerReply: asText(detail[ids.engineerReply]),
    engineerTime: firstText(detail.updateTime),
    engineerAttachments: readAttachments(detail[ids.engineerAttachments]),
    raw: record,
  }
}

import { flag, given, number, optionalNumber, record, records, text, texts } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'

// The certifications that a member can apply for.

/** The state of a member's application. Without one, `status` is undefined. */
export const ApplicationStatus = { refused: -1, pending: 0, approved: 1 } as const

const FIRST_PAGE = { page: 1, page_num: 20 }

export const isCertificationOpen = () =>
  http
    .post('/commonapi/Certification/is_certification')
    .then(dataOf(({ is_certification }) => is_certification === '1'))

const kind = record({ id: text, name: siteWord, desc: siteWord, image_150: text, status: optionalNumber })
export type CertificationKind = ReturnType<typeof kind>

export const getCertificationKinds = () =>
  http.get('/commonapi/Certification/cate_list', FIRST_PAGE).then(rowsOf(kind))

const kindDetail = record({
  name: siteWord,
  status: optionalNumber,
  /** The member meets every condition. */
  satisfy_status: given,
  cateconditions: records({
    id: text,
    condition_value: number,
    condition: record({ name: siteWord, desc: siteWord, satisfy: record({ status: given }) }),
  }),
  cateprivileges: records({ id: text, privilege: record({ icon: text, name: siteWord, desc: siteWord }) }),
})
export type CertificationKindDetail = ReturnType<typeof kindDetail>

export const getCertificationKind = (id: Id) =>
  http.get('/commonapi/Certification/cate', { id }).then(dataOf(kindDetail))

const faq = record({ id: text, title: text, desc: text })

export const getCertificationFaqs = () =>
  http.get('/commonapi/Certification/faq_list', FIRST_PAGE).then(rowsOf(faq))

export const getCertificationFaq = (id: Id) =>
  http.get('/commonapi/Certification/faq', { id }).then(dataOf(faq))

const field = record({
  id: text,
  label: siteWord,
  /** "text", "textarea", "phone", "option", "region", "date", "datetime" or "images". */
  kind: text,
  required: flag,
  options: texts,
})
export type CertificationField = ReturnType<typeof field>

export const getCertificationForm = (id: Id) =>
  http.get('/commonapi/Certification/form', { id }).then(rowsOf(field))

/** `values` are by field id; the paths of pictures are joined with commas. Resolves with a tip to show. */
export const applyForCertification = (id: Id, values: Record<string, string>) =>
  http.change('/commonapi/Certification/apply', { id, values: JSON.stringify(values) }, 'once').then(infoOf)

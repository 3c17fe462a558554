import { record, text, texts } from '@/kit/fields'
import { dataOf, http, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id } from './arguments'

// Texts that the community's team writes. All contents are HTML.

const textOf = dataOf(record({ name: siteWord, content: text }))

export const getOneAgreement = ({ id }: { id: Id }) =>
  http.post('/agapi/common/one_agreement_data', { id }).then(textOf)

/** The user agreement, then the privacy policy. */
export const getUserProtocol = () =>
  http.post('/agapi/common/getUserProtocol').then(rowsOf(record({ id: text, name: siteWord })))

export const getProtocolText = (id: Id) => http.post('/agapi/common/getProtocolText', { id }).then(textOf)

/** @public */
export const userAgreement = () => http.post('/agapi/common/userAgreement').then(textOf)

/** The distributor agreement. */
export const getAgreement = () =>
  http.post('/agapi/common/getAgreement').then(dataOf(record({ agent_xieyi_config: text })))

const about = record({
  webSite: record({
    website_logo: text,
    website_name: text,
    website_introduce: text,
    /** "1" aligns the introduction to the left. */
    synopsis_aligning_way: text,
    business_cooperation: text,
    feedback: text,
    /** What the customer service's QR code holds. */
    service_link: text,
  }),
  pcSet: record({ icp: text, gaba: text, link: text, copyright: text }),
  /** Pictures of the site's licences. */
  companyInformation: texts,
})

export const aboutUs = () => http.post('/agapi/common/aboutUs').then(dataOf(about))

/** @public */
export const getCopyRight = () =>
  http.get('/agapi/common/getCopyRight').then(dataOf(record({ h5_icp: text, h5_copyright: text })))

export const article = ({ id }: { id: Id }) =>
  http.post('/agapi/common/article', { id }).then(dataOf(record({ title: siteWord, info: text })))

/** The login FAQ: its list, and one entry's answer. */
export const faqList = ({ page, row }: { page: number; row: number }) =>
  http.post('/agapi/common/faqList', { page, row }).then(rowsOf(record({ id: text, title: text })))

export const faq = ({ id }: { id: Id }) =>
  http.post('/agapi/common/faq', { id }).then(dataOf(record({ title: text, desc: text })))

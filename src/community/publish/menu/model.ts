import type { UserPower } from '@/community/api/members'
import type { InitConfig } from '@/community/store'
import { type Kind, type KindName, kinds } from '../kinds'

/** By the `sign` of an entry of `send_thread_type`. Other signs have no editor. */
const KIND_BY_SIGN: Record<string, Kind> = {
  thread: kinds.post,
  weibo: kinds.weibo,
  video: kinds.video,
  questionnaire: kinds.question,
  answer: kinds.answer,
}

/** Whether the site has the kind at all. */
export function siteHas({ name }: Kind, config: InitConfig): boolean {
  const has = (feature: string) => config.open_list.includes(feature)
  return {
    post: true,
    weibo: true,
    video: has('agapi_video') && (config.tencent_video_is_open || config.ali_video_is_open),
    question: has('questionnaire'),
    answer: has('answer'),
  }[name]
}

export function maySend({ name }: Kind, power: UserPower): boolean {
  return {
    post: power.send_thread,
    weibo: power.send_weibo,
    video: power.send_video,
    question: power.questionnaire_power.send,
    answer: power.sendQuestion,
  }[name]
}

export interface Offer {
  /** The kinds that the opener allows; all by default. */
  only?: readonly KindName[]
  /** `only` alone decides, whatever the site's switches and the member's rights say. */
  noSendType?: boolean
}

/** The kinds to offer, in the site's order, each with the site's own label. */
export function issueOrder(config: InitConfig, power: UserPower, { only, noSendType }: Offer = {}) {
  return config.send_thread_type.flatMap(({ sign, name, status }) => {
    const kind = KIND_BY_SIGN[sign]
    if (!kind || (only && !only.includes(kind.name))) return []
    const isOpen = status && (kind.name !== 'answer' || config.questionConfig.agapi_send_question_open)
    return noSendType || (isOpen && siteHas(kind, config) && maySend(kind, power)) ? [{ kind, name }] : []
  })
}

import { flag, number, record, type RecordOf, text } from '@/kit/fields'
import type { UserComSitePower } from '@/community/api/publishing'
import type { InitConfig } from '@/community/store'
import { readTipSettings } from '../pay/model'
import { readDepartments, readMembers } from '../people/model'

export type SettingsRoute = `/user/publish/${'publish' | 'weibo' | 'video' | 'quiz'}-setting`

declare module '@/kit/pages/messages' {
  interface PageChannels extends Record<
    SettingsRoute,
    { receives: { rights: [SettingRights] }; sends: { change: [] } }
  > {}
}

/** What the settings page changes and hands back. */
export const settingFields = {
  isNameless: flag,
  is_support_reply_nameless: flag,
  isCloseComment: flag,
  is_accept_reward: flag,
  messagePush: flag,
  /** 0 everybody, 1 the author's fans, 2 the author, 3 the board's members. */
  look_jurisdiction: number,
  /** If either list has an entry, only they may see the post. */
  seeUserList: readMembers,
  seeDepartMentList: readDepartments,
}

const rightFields = {
  allowPaid: flag,
  allowAnonymous: flag,
  allowAnonymousComments: flag,
  allowAccessPermissions: flag,
  allowMessagePush: flag,
  allowCloseComment: flag,
  allow_is_reward_open: flag,
}

export type SettingRights = RecordOf<typeof rightFields>

/** What an editor hands to the settings page. */
export const readSettings = record({
  ...rightFields,
  ...settingFields,
  tipSet: readTipSettings,
  tipType: text,
  /** The paid settings start from the editor's. */
  isEdit: flag,
  /** A published post is being edited, whose anonymity can't change. */
  editorShow: flag,
  hasBoard: flag,
  is_show_dep: flag,
  at_friend_all: flag,
})
export type PublishSettings = ReturnType<typeof readSettings>

interface Circumstances {
  config: Pick<InitConfig, 'open_list' | 'nameless_open' | 'nameless_forum_open'>
  power: Partial<UserComSitePower>
  hasRewards: boolean
  /** A board is chosen, and it or its class allows anonymous content. */
  isBoardAnonymous: boolean
  onlyAnonymity: boolean
  /** It has a part that readers can be asked to pay for. */
  isSellable: boolean
}

/** Which settings the member may make. */
export function settingRights(circumstances: Circumstances): SettingRights {
  const { config, power, hasRewards, isBoardAnonymous, onlyAnonymity, isSellable } = circumstances
  const has = (feature: string) => config.open_list.includes(feature)
  const nameLess =
    has('nameless_name') && config.nameless_open && (!config.nameless_forum_open || isBoardAnonymous)
  const others = {
    allowPaid: has('thread_pay') && power.set_pay_thread && isSellable,
    allowAnonymousComments: nameLess && power.nameless_comment && !power.nameless_comment_dominate,
    allowAccessPermissions: power.visit_jurisdiction,
    allowMessagePush: has('company_weixin') && power.message_push,
    allowCloseComment: power.close_comment,
    allow_is_reward_open: hasRewards,
  }
  return record(rightFields)({
    allowAnonymous: nameLess && power.nameless_send,
    ...(!onlyAnonymity && others),
  })
}

/** In the order of `look_jurisdiction`. */
export const AUDIENCES = ['everybody', 'fans', 'author', 'board'] as const
const BOARD_AUDIENCE = AUDIENCES.indexOf('board')
export type Audience = (typeof AUDIENCES)[number] | 'chosen'

/** Without a board, nobody could open what only its members may see. The choice waits for the next board. */
export const audienceIn = (fid: string, look_jurisdiction: number): number =>
  look_jurisdiction === BOARD_AUDIENCE && !fid ? 0 : look_jurisdiction

export function audiencesFor({ is_show_dep, hasBoard }: PublishSettings): Audience[] {
  const common = AUDIENCES.filter((audience) => audience !== 'board')
  return is_show_dep ? [...common, 'chosen'] : hasBoard ? [...AUDIENCES] : common
}

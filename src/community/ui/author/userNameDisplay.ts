import { useInit } from '@/community/store'

/** What decides how a member shows. */
export interface NameFields {
  nickname?: string
  /** As the organisation's directory has it. */
  real_name?: string
  /** Shows who they are in the organisation. */
  is_show_dep?: boolean
  user_position?: string
  /** The title of a certification. */
  rztx?: string
}

/** Posts, comments and whatever else has an author. */
export interface Signed {
  /** Anything but nothing and 0 hides the author. */
  nameless_id?: number | string
  user?: NameFields
}

/** What `cycleNickname` adds to a record. */
export interface Named {
  newName: string
  newUserPosition: string
}

export const isAnonymous = (nameless_id?: number | string): boolean =>
  Boolean(nameless_id) && String(nameless_id) !== '0'

const organisation = () => useInit().config.organization_set_data

/** 0: full names, 1: nicknames with the full name in brackets, 2: nicknames. */
export const nameIsShowType = (): number => organisation().organization_show_nickname
export const newOrganization = (): boolean => nameIsShowType() !== 0
export const newShowPost = (): boolean => organisation().organization_show_post

/** The part of a name that comes from the organisation. */
export function newNickname(is_show_dep?: boolean, _nickname?: string, real_name = ''): string {
  if (nameIsShowType() === 2) return ''
  return nameIsShowType() === 1 && is_show_dep && real_name ? `(${real_name})` : real_name
}

export const oldNickname = (nickname = ''): string => (newOrganization() ? nickname : '')

/** The line under or beside a name; `inline` leaves out the blank before it. */
export function userPosition(is_show_dep?: boolean, position = '', rztx = '', inline?: 1): string {
  const isShown = useInit().getHaveEmpower('company_weixin') && newShowPost() && is_show_dep && position
  const line = isShown ? position : rztx
  return inline || !line ? line : ` ${line}`
}

export function displayName({ nameless_id, user = {} }: Signed): string {
  const { is_show_dep, nickname = '', real_name } = user
  if (!is_show_dep) return nickname
  if (isAnonymous(nameless_id)) return oldNickname(nickname)
  return oldNickname(nickname) + newNickname(is_show_dep, nickname, real_name) || nickname
}

export function cycleNickname<Entry extends Signed>(entry: Entry, inline?: 1): Entry & Named {
  const { is_show_dep, user_position, rztx } = entry.user ?? {}
  return Object.assign(entry, {
    newName: displayName(entry),
    newUserPosition: userPosition(is_show_dep, user_position, rztx, inline),
  })
}

interface SignedComment extends Signed {
  comment?: SignedComment[]
}

/** Names the writers of comments and of all replies below them. */
export function getItem(comments: SignedComment[], inline?: 1): void {
  for (const entry of comments) {
    cycleNickname(entry, inline)
    getItem(entry.comment ?? [], 1)
  }
}

/** Gives a record that has the name fields itself the form of one with an author. */
export function itemUser<Entry extends NameFields>(
  entry: Entry,
  isShown?: 1,
): Entry & { nameless_id: 0; user: NameFields } {
  const { nickname, real_name, user_position, rztx } = entry
  const is_show_dep = isShown === 1 || undefined
  return Object.assign(entry, {
    nameless_id: 0 as const,
    user: { is_show_dep, nickname, real_name, user_position, rztx },
  })
}

/** Names those who are mentioned. */
export function getAtList<Entry extends NameFields>(entries: Entry[]): (Entry & Pick<Named, 'newName'>)[] {
  return entries.map((entry) =>
    entry.real_name
      ? cycleNickname(itemUser(entry, 1))
      : Object.assign(entry, { newName: entry.nickname ?? '' }),
  )
}

/** Whether there is anything among the further settings of a post that the member may set. */
export function showPubilsh(
  power: Partial<Record<PublishingRight, boolean>>,
  user: NameFields,
  isAnonymityOpen: boolean,
  isCommentClosed: boolean,
  hasOrganisation: boolean,
): boolean {
  const rights: (boolean | undefined)[] = [
    power.at_friend && (!user.is_show_dep || hasOrganisation),
    power.visit_jurisdiction,
    power.message_push,
    power.close_comment,
    power.set_pay_thread,
    isAnonymityOpen && power.nameless_send,
    isAnonymityOpen && !isCommentClosed && power.nameless_comment,
  ]
  return rights.some(Boolean)
}

type PublishingRight =
  | 'at_friend'
  | 'visit_jurisdiction'
  | 'message_push'
  | 'close_comment'
  | 'set_pay_thread'
  | 'nameless_send'
  | 'nameless_comment'

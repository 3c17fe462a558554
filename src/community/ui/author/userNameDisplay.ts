import { useInit } from '@/community/store'

/** The fields that determine a member's display name. */
export interface NameFields {
  nickname?: string
  /** The name in the organisation's directory. */
  real_name?: string
  /** Whether the member's identity in the organisation is shown. */
  is_show_dep?: boolean
  user_position?: string
  /** The title of a certification. */
  rztx?: string
}

/** Posts, comments and whatever else has an author. */
export interface Signed {
  /** Any value but "" and 0 marks an anonymous author. */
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

/** 0: full names, 2: nicknames, otherwise nicknames with the full name in brackets. */
const nameIsShowType = (): number => organisation().organization_show_nickname
const newOrganization = (): boolean => nameIsShowType() !== 0
export const newShowPost = (): boolean => organisation().organization_show_post

/** The part of a name that comes from the organisation. */
function newNickname(real_name = ''): string {
  if (nameIsShowType() === 2) return ''
  return newOrganization() && real_name ? `(${real_name})` : real_name
}

const oldNickname = (nickname = ''): string => (newOrganization() ? nickname : '')

/** The position or certification shown with a name. It starts with a space unless `inline` is set. */
export function userPosition(is_show_dep?: boolean, position = '', rztx = '', inline?: 1): string {
  const isShown = useInit().getHaveEmpower('company_weixin') && newShowPost() && is_show_dep && position
  const line = isShown ? position : rztx
  return inline || !line ? line : ` ${line}`
}

/** "" for an anonymous author where the site shows full names. */
function newName({ nameless_id, user = {} }: Signed): string {
  const { is_show_dep, nickname = '', real_name } = user
  if (!is_show_dep) return nickname
  if (isAnonymous(nameless_id)) return oldNickname(nickname)
  return oldNickname(nickname) + newNickname(real_name) || nickname
}

/** The name to show. An anonymous author's nickname is the one that the back-end has given in place of the member's. */
export const displayName = (entry: Signed): string => newName(entry) || (entry.user?.nickname ?? '')

export function cycleNickname<Entry extends Signed>(entry: Entry, inline?: 1): Entry & Named {
  const { is_show_dep, user_position, rztx } = entry.user ?? {}
  return Object.assign(entry, {
    newName: newName(entry),
    newUserPosition: userPosition(is_show_dep, user_position, rztx, inline),
  })
}

interface SignedComment extends Signed {
  comment?: SignedComment[]
}

/** Adds display names to comments and to all their replies. */
export function getItem(comments: SignedComment[], inline?: 1): void {
  for (const entry of comments) {
    cycleNickname(entry, inline)
    getItem(entry.comment ?? [], 1)
  }
}

/** Copies a record's own name fields into `user`, so that it can be treated like a record with an author. */
function itemUser<Entry extends NameFields>(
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

/** Adds display names to mentioned members. */
export function getAtList<Entry extends NameFields>(entries: Entry[]): (Entry & Pick<Named, 'newName'>)[] {
  return entries.map((entry) =>
    entry.real_name
      ? cycleNickname(itemUser(entry, 1))
      : Object.assign(entry, { newName: entry.nickname ?? '' }),
  )
}

/**
 * Whether the member may change any of a post's advanced settings.
 * @public
 */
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

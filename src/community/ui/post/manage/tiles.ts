/*
 * Works out which tiles a viewer is offered for a post, as data for the sheets to draw. Moderation
 * tiles depend mainly on the board rights, content tiles on whether the post is the viewer's own
 * and on the site's features. Each group lists its tiles in display order with the condition in
 * front of each one, and tiles whose condition fails drop out. Nothing is requested here, so the
 * rights have to be loaded before.
 */
import type { BoardRights } from '@/community/api/boards'
import { type Mark, MARK_FIELDS } from '@/community/api/moderation'
import type { PostListEntry } from '@/community/api/records/post'
import { reachesWeChat } from '../../share/shareOrCopy'
import { hasFeature } from '../../viewer'
import { editorOf } from '../postActions'
import { isOwnPost } from '../postKinds'

type ModeratorAction = Mark | 'reward' | 'mute' | 'move' | 'channel' | 'adminEdit' | 'adminDelete'
type PostAction =
  'collect' | 'edit' | 'delete' | 'report' | 'comments' | 'personalTop' | 'invite' | 'circusee'
export type TileId = ModeratorAction | PostAction | 'home' | 'session' | 'timeline' | 'send' | 'poster'

export interface Tile {
  id: TileId
  /** What it sets is in force, and a tap takes that back. */
  isOn?: boolean
}

export interface TileGroup {
  name: 'moderation' | 'content' | 'shareTo'
  tiles: Tile[]
}

/** What the viewer may do with one post. */
export interface PostRights extends Partial<BoardRights> {
  /**
   * A right that is absent counts as not granted, so an empty object is a valid answer for a
   * viewer whose rights couldn't be checked.
   */
  showIsCloseComment?: boolean
  showNameless?: boolean
}

/**
 * Lets a condition stand in front of its tile: `false && tile` leaves false and an absent right
 * leaves undefined, and neither is an object.
 */
const offered = (...tiles: (Tile | false | undefined)[]): Tile[] =>
  tiles.filter((tile) => typeof tile === 'object')

const hasEditor = (post: PostListEntry): boolean => editorOf(post) !== undefined

/** What every list offers: collecting, and editing and deleting or else reporting. */
export function briefTiles(post: PostListEntry): Tile[] {
  const isOwn = isOwnPost(post)
  // Both editing and deleting need the posting feature; without it an author is left with
  // collecting, and isn't offered a report of their own post either.
  const mayChange = isOwn && hasFeature('agapi_send')
  return offered(
    { id: 'collect', isOn: post.is_collect },
    mayChange && hasEditor(post) && { id: 'edit' },
    mayChange && { id: 'delete' },
    !isOwn && hasFeature('agapi_report') && { id: 'report' },
  )
}

function contentTiles(post: PostListEntry, { showIsCloseComment, showNameless }: PostRights): Tile[] {
  const isOwn = isOwnPost(post)
  return offered(
    ...briefTiles(post),
    (showIsCloseComment || showNameless) && { id: 'comments' },
    // An anonymous post doesn't show on its author's page.
    isOwn && !post.nameless_id && { id: 'personalTop', isOn: post.personal_top },
    isOwn && post.answer.can_invite_answer && { id: 'invite' },
    isOwn && post.answer.can_set_look && { id: 'circusee' },
    { id: 'home' },
  )
}

function moderatorTiles(post: PostListEntry, rights: PostRights): Tile[] {
  // Any one of the three rights opens the full set. A channel's administrator without them gets
  // the channel tile alone.
  if (!rights.forum_admin && !rights.forum_super_admin && !rights.is_admin) {
    return offered(rights.channel_admin && { id: 'channel' })
  }
  // The order here is the order on the sheet. Each mark's state is read from the post field that
  // MARK_FIELDS names for it.
  const marks: Mark[] = ['index_top', 'top', 'detail_top', 'essence', 'recommend', 'light']
  // Muting, adminEdit and adminDelete are for other people's posts. Muting also needs the author's
  // uid, which is empty for an anonymous post.
  const isOthers = !isOwnPost(post)
  return offered(
    ...marks.map((id) => ({ id, isOn: post[MARK_FIELDS[id]] })),
    { id: 'reward' },
    { id: 'channel' },
    { id: 'move' },
    isOthers && post.user.uid !== '' && hasFeature('agapi_estoppel') && { id: 'mute' },
    isOthers && hasEditor(post) && { id: 'adminEdit' },
    isOthers && { id: 'adminDelete' },
  )
}

export function postGroups(post: PostListEntry, rights: PostRights, hasPoster = false): TileGroup[] {
  const shares: Tile[] = reachesWeChat() ? [{ id: 'session' }, { id: 'timeline' }] : [{ id: 'send' }]
  const groups: TileGroup[] = [
    { name: 'moderation', tiles: moderatorTiles(post, rights) },
    { name: 'content', tiles: contentTiles(post, rights) },
    { name: 'shareTo', tiles: offered(...shares, hasPoster && { id: 'poster' }) },
  ]
  // A group without tiles would leave an empty section. For an ordinary reader that removes
  // moderation; content always holds at least collect and home.
  return groups.filter(({ tiles }) => tiles.length)
}

export const activityGroups = (isCollected: boolean): TileGroup[] => [
  { name: 'content', tiles: [{ id: 'collect', isOn: isCollected }, { id: 'home' }] },
]

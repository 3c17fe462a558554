import { asText, parseJson } from '@/kit/data'
import { lastTap } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { getBlockPower } from '@/community/api/boardRights'
import { type PostDetail, type PostListEntry, readPostDetail } from '@/community/api/records/post'
import { open } from '@/community/core/routes'
import { useInit, useVideos } from '@/community/store'
import { withSpinner } from '../page/spinner'
import { PostType } from './postKinds'

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/packageA/post-page/post-page': { receives: { postDetailChannel: [{ data: true }] } }
  }
}

export const POST_PAGE = '/packageA/post-page/post-page'
const SNAPSHOT_KEY = 'prePostData'
const IMMERSIVE_PATTERN = 2

/** How a channel shows its videos, and where a row stands in it. */
export interface VideoFeed {
  /** 2: a video opens the immersive feed. */
  videoShowPattern?: number
  channelId?: number | string
  immersiverIndex?: number | string
  immersiverPage?: number | string
}

export interface OpenPostOptions extends VideoFeed {
  /** Opens the post at its comments. */
  comment?: boolean
  noBlackList?: boolean
  /** The kind of list, for the immersive feed. */
  type?: number
  /** Runs before the immersive feed opens. */
  onImmersive?: () => void
}

/** What the post page shows of a list's entry while the post loads. */
const getDetailsInfo = (post: PostListEntry): PostDetail => readPostDetail(post)

/** The snapshot that a list has left for this post. */
export function readPrePostData(id: string): PostDetail | undefined {
  const snapshot = readPostDetail(parseJson(asText(webStorage.get(SNAPSHOT_KEY))))
  return id && snapshot.id === id ? snapshot : undefined
}

export const removePrePostData = (): void => webStorage.remove(SNAPSHOT_KEY)

const opensImmersive = ({ type }: PostListEntry, { videoShowPattern }: VideoFeed): boolean =>
  type === PostType.video &&
  videoShowPattern === IMMERSIVE_PATTERN &&
  useInit().getHaveEmpower('video_immersion')

/** Opens an entry of a list: its activity, the immersive feed or the post page. */
export async function openPost(post: PostListEntry, options: OpenPostOptions = {}): Promise<void> {
  const comment = options.comment ? 1 : undefined
  if (post.type === PostType.activity) return openActivity(post.event.id, comment)
  if (!comment && opensImmersive(post, options)) return openImmersive(post, options)

  // A list knows too little of a question to show it.
  if (post.type !== PostType.question) webStorage.set(SNAPSHOT_KEY, JSON.stringify(getDetailsInfo(post)))
  await open(POST_PAGE, {
    query: { id: post.id, comment, noBlackList: options.noBlackList },
    messages: { postDetailChannel: { data: true } },
  })
}

export async function openActivity(activityId: string, comment?: 1): Promise<void> {
  await open(POST_PAGE, { query: { activityId, comment } })
}

async function openImmersive(post: PostListEntry, options: OpenPostOptions): Promise<void> {
  const { channelId = 0, immersiverIndex = 0, immersiverPage = 0, type } = options
  const isIndexTop = post.index_top ? 1 : undefined
  options.onImmersive?.()
  if (isIndexTop) useVideos().setIndexTopVideoInfo(post)
  await open('/packageC/immersive-browse/immersive-browse', {
    query: { id: post.id, channelId, immersiverIndex, immersiverPage, isIndexTop, type },
  })
}

/** A board that the viewer has to apply or pay for, with the hint of its application. */
export interface ClosedBoard {
  fid: string
  name: string
  logo: string
  pay_forum_open: boolean
  audit_message: string
}

/** Opens the board of a post. If the viewer may not enter, `onClosed` gets the board instead. */
export const enterBoard = lastTap(
  async ({ forum }: PostListEntry, onClosed: (board: ClosedBoard) => void) => {
    const fid = forum.id
    const { audit, audit_message, fid: board } = await withSpinner(getBlockPower({ fid }))
    return () =>
      audit
        ? open('/packageA/forum-detail/normal', { query: { fid } })
        : onClosed({ ...board, fid, audit_message })
  },
)

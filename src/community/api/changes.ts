import { bus, type BusEvents } from '@/kit/bus'
import { trackLogin } from '@/kit/login'
import { configBaseUrl } from '@/community/core/appConfig'
import { requestCache, sessionId } from '@/community/core/http'
import type { CommentRecord } from './records/comment'
import type { ActivityEvent } from './records/event'
import type { PostDetail } from './records/post'

/** What the operations tell every open page and list about their changes. The first value is the changed record's id. */
interface Changes {
  postChanged: [id: string, fields: Partial<PostDetail>]
  postRemoved: [id: string]
  /** A document closed before it learned whether it had deleted the post. */
  postInDoubt: [id: string]
  draftRemoved: [id: string]
  questionnaireRemoved: [id: string]
  /** A board has other posts or another order; "" for posts outside boards. Without an id, it may be any board. */
  refreshlist: [fid?: string]
  /** A post was added to a channel of the home page. */
  channelChanged: [id: string]
  activityChanged: [id: string, fields: Partial<ActivityEvent>]
  commentRemoved: [id: string]
  commentChanged: [id: string, fields: Partial<CommentRecord>]
  followChanged: [uid: string, isFollowed: boolean]
  /** The viewer has blocked a member, which hides their messages, or lifted the block. */
  blockChanged: [uid: string]
  topicFollowChanged: [id: string, isFollowed: boolean]
  membershipChanged: [fid: string, isMember: boolean]
  /** A board was edited, or the viewer's part in it may have changed. Without an id, it may be any board; "" is a new one. */
  boardChanged: [fid?: string]
  cardRedeemed: []
  /** The member has changed their own profile. */
  initUserInfo: []
}

declare module '@/kit/bus' {
  interface BusEvents extends Changes {}
}

type Change = keyof Changes

interface News<Name extends Change> {
  session: string
  name: Name
  values: BusEvents[Name]
}

/** The phone app shows two communities at once, and a browser may have several tabs. */
const otherDocuments = new BroadcastChannel(`changes:${configBaseUrl}`)

function tell<Name extends Change>(name: Name, values: BusEvents[Name]): void {
  requestCache.forget(values[0])
  bus.emit(name, ...values)
}

/** Drops what is cached of a record, and tells every open page and list of the change. */
export function announce<Name extends Change>(name: Name, ...values: BusEvents[Name]): void {
  tell(name, values)
  otherDocuments.postMessage({ session: sessionId(), name, values } satisfies News<Name>)
}

otherDocuments.onmessage = <Name extends Change>({ data }: MessageEvent<News<Name>>) => {
  if (data.session === sessionId()) tell(data.name, data.values)
}

/**
 * Announces a change once it is made, unless somebody else has logged in by then. A failed request may have made it too, so
 * it also drops what is cached.
 */
export async function announced<Result, Name extends Change>(
  request: Promise<Result>,
  name: Name,
  ...values: BusEvents[Name]
): Promise<Result> {
  const isLoggedIn = trackLogin()
  try {
    const result = await request
    if (isLoggedIn()) announce(name, ...values)
    return result
  } catch (reason) {
    requestCache.forget(values[0])
    throw reason
  }
}

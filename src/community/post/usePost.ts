import { reactive, ref, watch } from 'vue'
import { asText } from '@/kit/data'
import { toast } from '@/kit/feedback'
import { onShow, onUnload } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { t } from '@/kit/text'
import { getEvent } from '@/community/api/event'
import { getThreadInfo, userBrowsingHistory } from '@/community/api/posts'
import type { PostDetail } from '@/community/api/records/post'
import { isActivity, postOfActivity, useActivityChanges } from '@/community/comments'
import { needsLogin, Refused } from '@/community/core/http'
import { onLaunched } from '@/community/core/launched'
import { historyBack } from '@/community/core/navigation/back'
import { replace } from '@/community/core/routes'
import { siteWord } from '@/community/core/siteWords'
import { useInit } from '@/community/store'
import { useAskToLogIn } from '@/community/ui/login/askToLogIn'
import { useDelay } from '@/community/ui/page/delay'
import { readPrePostData, removePrePostData } from '@/community/ui/post/openPost'
import { onPostUpdate, type PostUpdate, usePostChanges } from '@/community/ui/post/postChanges'
import { viewerId } from '@/community/ui/viewer'
import type { Entry } from './entry'
import { cachePost, dropCache, readCache } from './postCache'

const LEAVE_DELAY_MS = 1000
const PAID_BOARD_DELAY_MS = 1500

// The back-end tells its refusals apart only by their texts.
const NEEDS_LOGIN = ['请先登录', '没有权限访问']
const NO_ACCESS = '没有访问权限'
const IN_PAID_BOARD = '付费版块内容,购买后查看'

/** The page's post or activity. Its data is null if the viewer can't have it, and the page then leaves. */
export function usePost({ id, activityId, cacheName }: Entry) {
  const delay = useDelay()
  const askToLogIn = useAskToLogIn()
  const record = useRecord(load)
  const cached = readCache(cacheName)?.postDetail
  /** False while a list's snapshot stands in for the post. */
  const isWhole = ref(cached !== undefined)
  const isLoaded = ref(false)
  /** Why the viewer can't have it, if that isn't a review or a deletion. */
  const refusal = ref('')
  const isForMembers = ref(false)
  let loadedFor: string | undefined
  /** What has happened to the post since it was asked for, such as a like, and its response may not know. */
  let missed: PostUpdate[] = []

  async function load(): Promise<PostDetail | null> {
    await onLaunched
    loadedFor = viewerId()
    missed = []
    try {
      if (activityId)
        return useInit().getHaveEmpowerModal('event')
          ? catchUp(postOfActivity(await getEvent(activityId)))
          : null
      const post = await getThreadInfo(id)
      if (post) return catchUp(post)
      leave(t('post.deleted'))
    } catch (reason) {
      if (!(reason instanceof Refused)) throw reason
      followRefusal(reason)
    }
    return null
  }

  function catchUp(post: PostDetail): PostDetail {
    for (const update of missed) update(post)
    return isActivity(post) ? postOfActivity(post.event) : post
  }

  function leave(message: string): void {
    toast(message)
    delay(LEAVE_DELAY_MS, historyBack)
  }

  /** For a refusal that may pass, such as that of a busy back-end: it doesn't take away what is being read. */
  function giveUp(reason: Refused): void {
    if (isLoaded.value && record.data) throw reason
    refusal.value = reason.message
    if (activityId) toast(reason.message)
    else leave(reason.message)
  }

  function followRefusal(reason: Refused): void {
    const { message, details } = reason
    isForMembers.value = NEEDS_LOGIN.some((text) => message === siteWord(text)) || needsLogin(reason)
    if (isForMembers.value) return askToLogIn()
    if (activityId) return giveUp(reason)
    const hasNoAccess = message === siteWord(NO_ACCESS)
    if (!hasNoAccess && message !== siteWord(IN_PAID_BOARD)) return giveUp(reason)
    refusal.value = message
    if (hasNoAccess) return delay(0, () => replace('/packageA/post-page/no-power'))
    const query = { fid: asText(details.fid), fromCard: true }
    delay(PAID_BOARD_DELAY_MS, () => replace('/packageA/forum-detail/normal', { query }))
  }

  function arrive(post?: PostDetail | null): void {
    if (!post) return dropCache(cacheName)
    cachePost(cacheName, post)
    if (!isLoaded.value && !activityId) {
      userBrowsingHistory({ tid: id, uid: viewerId(), fid: post.fid, t_uid: post.author_uid }).catch(() => {})
    }
    isWhole.value = isLoaded.value = true
  }

  if (cached) record.data = catchUp(cached)
  else if (!activityId) record.data = readPrePostData(id)
  watch(() => record.data, arrive)
  onPostUpdate((update) => missed.push(update))
  useActivityChanges(record)
  usePostChanges(() => ({
    get rows() {
      return record.data && !activityId ? [record.data] : []
    },
    set rows(rest) {
      if (rest.length || !record.data || activityId) return
      record.data = null
      delay(0, historyBack)
    },
  }))
  // The pages above this one sign up, answer, edit and pay. A refusal stands until somebody else is logged in.
  onShow(async () => {
    if (record.data !== null || viewerId() !== loadedFor) await record.reload()
  })
  onUnload(removePrePostData)

  return reactive({ record, refusal, isForMembers, isWhole, isLoaded })
}

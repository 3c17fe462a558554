import { computed, reactive, ref, watch } from 'vue'
import { whenIdle } from '@/kit/delay'
import { usePagedList } from '@/kit/lists'
import { t } from '@/kit/text'
import { getThreadReply } from '@/community/api/comments'
import { activityThreadReply } from '@/community/api/events'
import type { CommentRecord } from '@/community/api/records/comment'
import { needsLogin, Refused } from '@/community/core/http'
import { useRowChanges } from '@/community/core/pagedList'
import { useInit } from '@/community/store'
import { isMember, viewerId } from '@/community/ui/viewer'
import { useCommentChanges } from '../commentChanges'
import {
  type CommentedPost,
  isActivity,
  isQuestion,
  isSupplement,
  listState,
  mayNameAuthor,
  shownComments,
} from '../model'

/** Only "all" and "lord" (the author's) are comments; the host shows the other tabs. */
export type CommentListType = 'all' | 'lord' | 'detail' | 'registered' | 'recommend'

interface Query {
  page: number
  type: number
  lord: 0 | 1
}

type Response = Awaited<ReturnType<typeof getThreadReply>>

/** Requests of the current task: lists that reload together share one. */
const started = new Map<string, Promise<Response>>()

async function request(post: CommentedPost, query: Query): Promise<Response> {
  if (!isActivity(post)) return getThreadReply({ ...query, tid: post.id })
  const comments = await activityThreadReply({ ...query, event_id: post.event?.id ?? '' })
  return { ...comments, authorAnswerCount: 0, show_author_list: false }
}

/** A response whose code isn't 200 has no text that is meant for readers. */
function explain(reason: unknown): never {
  const isUnexplained = reason instanceof Refused && reason.code !== 200 && !needsLogin(reason)
  throw isUnexplained ? new Error(t('comments.failed')) : reason
}

function requestOnce(post: CommentedPost, query: Query): Promise<Response> {
  const key = JSON.stringify([post.type, post.id, query])
  const response = started.get(key) ?? request(post, query).catch(explain)
  started.set(key, response)
  queueMicrotask(() => started.delete(key))
  return response
}

/** For the pages that load while the list scrolls: each step waits for a quiet frame. */
async function requestAhead(post: CommentedPost, query: Query): Promise<Response> {
  await whenIdle()
  const response = await requestOnce(post, query)
  await whenIdle()
  return response
}

/** Whether the viewer gets more than the first page. */
function readsOn(post: CommentedPost): boolean {
  if (!isQuestion(post)) return isMember()
  return post.answer_user?.can_look !== false && (Boolean(post.is_me) || !post.answer?.can_invite_answer)
}

export type CommentList = ReturnType<typeof useCommentList>

/** One list of a post's comments, with its own tab and order. */
export function useCommentList(post: () => CommentedPost, firstType: CommentListType = 'all') {
  const type = ref(firstType)
  const chosenSort = ref<number>()
  const sortType = computed(() => chosenSort.value ?? useInit().config.reply_default_sort)
  const hasComments = computed(() => type.value === 'all' || type.value === 'lord')
  /** Shown first, such as the comment that a message is about. */
  const featured = ref<CommentRecord>()
  const answerNum = ref(0)
  const showsSupplements = ref(false)
  const supplements = ref<CommentRecord[]>([])

  const loadPage = async (page: number) => {
    const query: Query = { page, type: sortType.value, lord: type.value === 'lord' ? 1 : 0 }
    const send = page === 1 ? requestOnce : requestAhead
    const { rows, total = rows.length, authorAnswerCount, show_author_list } = await send(post(), query)
    if (page === 1) {
      answerNum.value = total - authorAnswerCount
      showsSupplements.value = show_author_list
    }
    // The list also knows what has happened to it since, such as that it was pinned.
    featured.value = rows.find(({ id }) => id === featured.value?.id) ?? featured.value
    return { rows, total, hasNextPage: readsOn(post()) ? undefined : false }
  }
  const paged = usePagedList(loadPage, { keyOf: ({ commentType, id }) => `${commentType}:${id}` })
  const change = useRowChanges(() => paged.status)

  // They are part of the question, so they stay while its answers load in another order.
  watch(
    () => paged.rows,
    (rows) => {
      if (paged.page) supplements.value = showsSupplements.value ? rows.filter(isSupplement) : []
    },
  )

  const comments = computed(() => {
    const first = featured.value && type.value === 'all' ? [featured.value] : []
    const rows = type.value === 'lord' ? paged.rows.filter((row) => mayNameAuthor(row, post())) : paged.rows
    return shownComments([...first, ...rows], post(), isMember())
  })
  const state = computed(() => {
    if (!paged.page) return undefined
    const isAuthorOnly = type.value === 'lord'
    return listState(post(), {
      comments: comments.value,
      isAuthorOnly,
      answerNum: answerNum.value,
      viewerUid: viewerId(),
    })
  })

  function updateCommentType(next: CommentListType): void {
    type.value = next
    if (hasComments.value) void paged.restart()
  }

  function updateCommentSortType(next: number): void {
    chosenSort.value = next
    if (hasComments.value) void paged.restart()
  }

  /** Supplements show on every tab. */
  const isNeeded = (): boolean => hasComments.value || isQuestion(post())

  /** Loads as many pages as are there, so that nobody loses their place. */
  async function reload(): Promise<void> {
    if (isNeeded()) await paged.update()
  }

  async function showNewest(): Promise<void> {
    if (isNeeded()) await paged.renewTop()
  }

  function remove(id: string): void {
    const hadRows = paged.rows.length > 0
    change(() => {
      if (featured.value?.id === id) featured.value = undefined
      paged.rows = paged.rows.filter((row) => row.id !== id)
      supplements.value = supplements.value.filter((row) => row.id !== id)
    })
    if (hadRows && !paged.rows.length) void reload()
  }

  useCommentChanges(() => comments.value, paged)

  return reactive({
    type,
    sortType,
    hasComments,
    featured,
    answerNum,
    supplements,
    paged,
    comments,
    state,
    updateCommentType,
    updateCommentSortType,
    reload,
    showNewest,
    remove,
  })
}

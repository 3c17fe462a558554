/*
 * Drives a member's card page: the card, a quiet record of further information, the post tabs, and
 * the edit, chat and block actions. Once the member is known, a copy remembered for that uid is
 * shown first, then load() fetches everything again and stores a new copy. Bus events work on two
 * levels: the module-wide handlers drop remembered copies, while those inside useCard reload or
 * patch the card on display. The tab that opens first follows from the page's query, or else from
 * whether the member has posts.
 */
import { watch } from 'vue'
import { bus } from '@/kit/bus'
import { confirm, toast } from '@/kit/feedback'
import { onShow, usePage } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { webStorage } from '@/kit/storage'
import { t } from '@/kit/text'
import { blackList, createChat } from '@/community/api/members'
import { getMyPostList } from '@/community/api/posts'
import { getUserOtherInfo } from '@/community/api/profile'
import type { UserCard } from '@/community/api/records/member'
import type { PostListEntry } from '@/community/api/records/post'
import { recount } from '@/community/core/format'
import { openOrReturn } from '@/community/core/navigation/back'
import { statusOf, useRowChanges } from '@/community/core/pagedList'
import { open } from '@/community/core/routes'
import { memberRef } from '@/community/store'
import { judgeLoginRedirect } from '@/community/ui/login/session'
import { reloadAfter } from '@/community/ui/page/reloadAfter'
import { spinUntil, withSpinner } from '@/community/ui/page/spinner'
import { usePageShare } from '@/community/ui/share/pageShare'
import { viewerId } from '@/community/ui/viewer'
import { loadCard } from '../loadCard'
import { usePostTabs } from '../posts/tabs'
import { useShownMember } from '../shownMember'
import { useProfileEditor } from '../store'
import { contentOf } from './share'

interface SeenCard {
  ucardInfo: UserCard
  ucardPostList: PostListEntry[]
  ucardOtherInfo?: Awaited<ReturnType<typeof getUserOtherInfo>>
}

/**
 * Forum type "6" in the query opens the video tab. A type without an entry is looked up as "",
 * which names no tab.
 */
const TAB_OF_FORUM_TYPE: Record<string, string> = { 1: 'post', 2: 'weibo', 6: 'video', 12: 'answer' }

/** By uid. A card that was seen before shows at once while it loads again. */
const seenCards = memberRef(() => new Map<string, SeenCard>())

// These three handlers belong to the module, not to a page, so outdated copies go even while no
// card is open.
bus.on('followChanged', (uid) => seenCards.value.delete(uid))
bus.on('initUserInfo', () => seenCards.value.delete(viewerId()))
// The handler takes no uid from the event, so it can't tell whose post is gone and drops every
// copy.
bus.on('postRemoved', () => seenCards.value.clear())

export function useCard() {
  const { query } = usePage()
  const { forumType = '', tab: chosenTab } = query
  const member = useShownMember()
  const editor = useProfileEditor()
  const about = { type: 'about', name: t(member.hasId ? 'ucard.aboutThem' : 'ucard.aboutMe') }
  const posts = usePostTabs(
    (type, page) => getMyPostList({ uid: member.uid(), page, type }),
    (postTabs) => [about, ...postTabs],
  )
  const all = posts.lists.get('all')
  const otherInfo = useRecord(() => getUserOtherInfo(member.uid()), { quiet: true })

  const card = useRecord(() => loadCard(member.uid()))
  const change = useRowChanges(() => statusOf(card))

  /** Resolves once the card and the posts are there. */
  async function load(): Promise<void> {
    // Both are read before the first await, so the result is filed under the uid and in the map
    // that were current when loading began.
    const [uid, seen] = [member.uid(), seenCards.value]
    const others = otherInfo.reload()
    await Promise.all([card.reload(), all?.reload()])
    if (!card.data || !all?.page) return
    // The copy goes into the map before the other information has arrived. That request isn't
    // awaited, so a slow one doesn't hold up load(), and its result is added to the same object
    // later.
    const seenCard: SeenCard = { ucardInfo: card.data, ucardPostList: all.rows }
    seen.set(uid, seenCard)
    void others.then(() => (seenCard.ucardOtherInfo = otherInfo.data))
  }

  function showSeen({ ucardInfo, ucardPostList, ucardOtherInfo }: SeenCard): void {
    card.data = ucardInfo
    otherInfo.data = ucardOtherInfo
    if (all) all.rows = ucardPostList
  }

  async function edit({ my_picture }: UserCard): Promise<void> {
    editor.setUserImage(my_picture)
    await open('/packageA/ucard/ucard-edit')
  }

  const doChat = useAction(async ({ user }: UserCard) => {
    const { to_uid_im } = await withSpinner(createChat(user.uid))
    const query = { id: to_uid_im, uname: user.nickname, uid: user.uid }
    await openOrReturn('/packageA/im/chat', { query })
  })

  const block = useAction(async ({ user: { uid, nickname } }: UserCard) => {
    // Comes before the question, so that nobody confirms a block only to be stopped for want of a
    // login.
    if (!judgeLoginRedirect()) return
    const content = t('ucard.askBlock', { name: nickname })
    if (!(await confirm({ content, confirmText: t('share.block'), danger: true }))) return
    await spinUntil(blackList(uid, true))
    toast(t('ucard.blocked'))
  })

  /** A card opens with the member's posts, or with the profile of somebody who has none. */
  function selectFirst(hasPosts: boolean): void {
    posts.select(hasPosts ? 'all' : about.type)
    // A login only brings back what the reader has chosen.
    delete query.tab
  }

  member.onKnown(async () => {
    const seen = seenCards.value.get(member.uid())
    if (seen) showSeen(seen)
    const isTabGiven = chosenTab !== undefined || posts.select(TAB_OF_FORUM_TYPE[forumType] ?? '')
    // With nothing remembered, the optional chain gives undefined, which differs from 0, so the
    // posts come up first. A remembered empty list opens the profile at once.
    if (isTabGiven) posts.loadCurrent()
    else selectFirst(seen?.ucardPostList.length !== 0)
    // Kept for the comparison after loading: if the reader has changed tabs in the meantime, the
    // choice by number of posts must not pull them away.
    const { value: first } = posts.current
    await load()
    if (!isTabGiven && posts.current.value === first && all?.page) selectFirst(all.rows.length > 0)
  })
  // One retry is for all that failed together.
  watch(
    () => card.data !== undefined,
    () => {
      for (const part of [all, otherInfo]) if (part?.failure !== undefined) void part.reload()
    },
  )
  onShow(() => void webStorage.set('postSendMessage', ''))
  usePageShare(() => card.data && contentOf(card.data))
  // At once, although an editor covers the page: who comes back from it looks for what they have saved.
  bus.on('initUserInfo', () => void load())
  // The card counts the member's posts.
  reloadAfter(['postRemoved', 'refreshlist'], card.reload)
  bus.on('authorChanged', (uid, fields) => {
    if (card.data?.user.uid === uid) Object.assign(card.data.user, fields)
  })
  bus.on('followChanged', (uid, isFollowed) => {
    // The event carries no totals for the viewer's own card, so that one is fetched again.
    if (card.data?.is_me) void card.reload()
    change(() => {
      const { data } = card
      if (data?.user.uid !== uid) return
      // Needs the old is_follow, so it has to run before the next line overwrites it.
      data.user.fans = recount(data.user.fans, data.is_follow, isFollowed)
      data.is_follow = isFollowed
    })
  })

  // isSelfUcard goes by the absence of an id, while card.is_me also holds when the viewer's own
  // card is opened by uid.
  return { card, otherInfo, posts, isSelfUcard: !member.hasId, edit, doChat, block }
}

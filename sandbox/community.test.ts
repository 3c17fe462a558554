import { get } from 'node:http'
import { afterAll, beforeAll, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { failureText } from '@/kit/failure'
import { webStorage } from '@/kit/storage'
import { setLanguage } from '@/kit/text'
import { reviewPostContentList, reviewThreadContentApply } from '@/community/api/moderationQueues'
import { isUserProhibit, prohibit } from '@/community/api/mutes'
import {
  collectPost,
  commentSectionOpenClose,
  deletePostApi,
  getindexPostList,
  getMyCollectList,
  getThreadInfo,
  likePost,
} from '@/community/api/posts'
import { getThreadDownloadUrl } from '@/community/api/attachments'
import { wechatJsSDKUpload } from '@/community/api/uploads'
import { getThreadReply } from '@/community/api/comments'
import { createColumnOrder, quoteColumnOrder } from '@/community/api/columnOrders'
import { addBookShelf, addReaderComment, getReading, subscribeFreeColumn } from '@/community/api/columns'
import { postAdd } from '@/community/api/forumPosts'
import { getForumDetail, joinExitForum, transferForum } from '@/community/api/boards'
import { forumManagement } from '@/community/api/moderation'
import { applyForCertification } from '@/community/api/certification'
import { inviteCircleMember } from '@/community/api/circles'
import { blackList, getBlackList, updateUserFollow } from '@/community/api/members'
import {
  getAtMyMessage,
  getNewFollow,
  getNotifyMessage,
  getSupportMessage,
  readAllMessage,
} from '@/community/api/messages'
import { getIndexMessageInfo } from '@/community/api/unreadMessages'
import { sendNormalPost, sendNormalQuestion } from '@/community/api/publishing'
import { getFavorite, removeFavourites } from '@/community/api/shop'
import { renWu } from '@/community/api/signIn'
import { inEnglish } from '@/community/core/siteWords/english'
import { emojiAddress, emojiList, toMoving } from '@/community/ui/richText/emoji'
import { ORDER_TYPE_IMAGE } from '@/community/ui/payment/paymentPlugin'
import { anything, operations } from './communityOperations'
import { type Sandbox, startSandbox } from './server'
import { ledger } from './world/community/ledger'
import { Audience } from './world/community/post'
import { posts } from './world/community/posts'
import { addCashOut } from './world/community/promotion'
import { robotMessages } from './world/community/robots'
import { SAMPLE } from './world/community/samplePosts'
import { riders } from './world/riders'
import { MINUTE } from './world/time'
import { uploads } from './world/uploads'

// `spy` keeps the real translation and records its calls, which the first test reads.
vi.mock('@/community/core/siteWords/english', { spy: true })

let sandbox: Sandbox
/**
 * Taken before `fetch` is replaced. The replacement calls it, and would call itself without end if
 * it used the global name.
 */
const send = fetch
beforeAll(async () => {
  sandbox = await startSandbox()
})
afterAll(() => sandbox.close())

/**
 * A place without a rider stores an empty token, which makes the requests those of a guest.
 */
function logIn(place: number): void {
  const rider = riders(sandbox.world).all[place]
  webStorage.set('token', rider ? riders(sandbox.world).openSession(rider) : '')
}

// `logIn` follows the clearing and the reset, so that neither can undo the session it opens.
beforeEach(() => {
  localStorage.clear()
  sandbox.reset()
  logIn(0)
  vi.stubGlobal('fetch', (url: string | URL, request: RequestInit) =>
    send(String(url).replace(location.origin, sandbox.url), request),
  )
})

// Most of the arguments make no sense to the operation they go to, so a refusal is a fine answer.
// A problem is only a failure whose text says that the sandbox has no answer yet or that the
// network is busy.
it('answers every operation of the community, in words that an English reader gets in English', async () => {
  setLanguage('en-US')
  onTestFinished(() => setLanguage('zh-CN'))
  // The first argument is a record, or the id of a post, a board or a member.
  const calls = operations.flatMap(({ title, operation }) =>
    [anything, anything.id].map(async (first) => {
      // Calling the operation inside `then` turns an error thrown at once into a rejection, which
      // `allSettled` can take like the others.
      const [result] = await Promise.allSettled([Promise.resolve(first).then((it) => operation(it, 1, 1))])
      const text = result.status === 'rejected' ? failureText(result.reason) : ''
      return /no answer yet|network is busy/.test(text) ? [`${title}: ${text}`] : []
    }),
  )
  // Each kind of task has words of its own.
  await Promise.all([1, 2, 3, 4].map(renWu))
  // Success has words of its own where `anything` is refused.
  await inviteCircleMember({ id: 345, uid: 100202 })
  const problems = (await Promise.all(calls)).flat()
  expect(problems).toEqual([])
  const { calls: read, results } = vi.mocked(inEnglish).mock
  // Words that came back from the translation just as they went in.
  const left = read.map(([word]) => word).filter((word, place) => results[place]?.value === word)
  // At least one word must have been translated, or the next check could pass because nothing was
  // recorded.
  expect(left.length).toBeLessThan(read.length)
  // Text without Chinese characters, such as a number or a name, may rightly stay as it is.
  expect([...new Set(left)].filter((word) => /\p{Script=Han}/u.test(word))).toEqual([])
})

// Neither the shelf nor an order counts as a purchase: the order of 99.00 is made here but not
// paid. Each way to the content is tried in turn: subscribing for free, commenting on an issue,
// getting a quote for a column for members, and reading.
it('withholds a paid issue from someone who has only shelved or ordered its column', async () => {
  await addBookShelf(1001)
  await createColumnOrder({ id: 1001, plan: 0, couponId: '', payPrice: '99.00', payPoints: 0 })
  await expect(subscribeFreeColumn(1001)).rejects.toThrow('该课程需要购买')
  await expect(addReaderComment({ content_id: 100101, comment: '好' })).rejects.toThrow('订阅后')
  await expect(quoteColumnOrder({ id: 1008, plan: 0, couponId: '' })).rejects.toThrow('仅限会员')

  // The response itself must lack the text and the media address. A flag alone would leave it to
  // the page to hide them.
  const { contentData } = await getReading({ id: 1001, content_id: 100102 })
  expect(contentData).toMatchObject({ content: '', info: '', media_url: '' })
  // A free column is no way in.
  expect(await getReading({ id: 1009, content_id: 100102 })).toMatchObject({ contentShow: false })
})

// Both favourites have the `pid` 1007, so removal has to go by `key`, or it would take the column
// along with the product.
it('tells a favourite product from a column with the same id', async () => {
  const favourites = () => getFavorite({ page: 1 })
  // The list has the product before the column, hence the `reverse`.
  const [column, product] = (await favourites()).filter(({ pid }) => pid === '1007').reverse()
  expect([column?.is_zg, product?.is_zg]).toEqual([true, false])
  await removeFavourites(await favourites(), [product?.key ?? ''])
  expect(await favourites()).toContainEqual(column)
  expect(await favourites()).not.toContainEqual(product)
})

// The third rider acts and the first one looks. One like, one follow and one mention make three
// unread messages, and opening the three lists brings the count from 3 to 0.
it("brings a member's like, follow and mention to the other, who counts them down by looking", async () => {
  const unread = async () => (await getIndexMessageInfo()).message_count
  // Clears what the sample world has left unread, so that the count starts from 0.
  await readAllMessage()
  logIn(2)
  await likePost({ id: String(SAMPLE.own), post_id: (await getThreadInfo(SAMPLE.own))?.post_id ?? '' }, true)
  await updateUserFollow('100200', true)
  await postAdd({ thread_id: SAMPLE.article, content: '来看看', is_at: 1, at_user: '100200' })

  logIn(0)
  const [page, user] = [{ page: 1, row: 10 }, { uid: riders(sandbox.world).all[2]?.userId }]
  expect(await unread()).toBe(3)
  expect((await getSupportMessage(page))[0]).toMatchObject({ user, post: { tid: String(SAMPLE.own) } })
  expect((await getNewFollow(page))[0]).toMatchObject({ user })
  expect((await getAtMyMessage(1))[0]?.post).toMatchObject({ user, tid: String(SAMPLE.article) })
  expect(await unread()).toBe(0)
})

// Both notices depend on the world's clock. Right after the requests the newest two are the same
// as before; three minutes later they are the two new ones.
it('tells of a certification and a cash-out when they are through, not before', async () => {
  // Sorted, because the order in which the two arrive doesn't matter here.
  const routes = async () => (await getNotifyMessage({ page: 1, row: 2 })).map(({ route }) => route).sort()
  const before = await routes()
  await applyForCertification(3, {})
  addCashOut(sandbox.world, { seller: '100200', cents: 100, type: 'alipay', account: '13800000001' })
  expect(await routes()).toEqual(before)

  // Moves the sandbox's clock, so the test needn't wait.
  sandbox.world.advance(3 * MINUTE)
  expect(await routes()).toEqual(['cash_out', 'certification_details'])
})

// Counts are compared with those read beforehand, so the sample post may have any number of likes
// and replies to begin with.
it('remembers what a rider does with a post', async () => {
  const id = String(SAMPLE.article)
  const before = await getThreadInfo(id)
  await likePost({ id, post_id: before?.post_id ?? '' }, true)
  await collectPost(id, true)
  await postAdd({ thread_id: id, content: '下次一起' })

  const after = await getThreadInfo(id)
  expect(after).toMatchObject({
    is_support: true,
    support_count: (before?.support_count ?? 0) + 1,
    is_collect: true,
    reply_count: (before?.reply_count ?? 0) + 1,
  })
  // The post collected last comes first in the list.
  expect((await getMyCollectList({ page: 1, type: 'all' })).rows[0]?.id).toBe(String(id))
  const [comment] = (await getThreadReply({ tid: id, page: 1, row: 10, type: 1 })).rows
  expect(comment).toMatchObject({ content: '下次一起', user: { nickname: '山野的风' } })
})

// Opening a deleted post gives `undefined` and not an error, and the event lets lists drop the
// post without loading again.
it('tells the lists of a post that somebody has deleted meanwhile', async () => {
  const removed: string[] = []
  // `on` returns the function that ends the listening, which runs when the test is over.
  onTestFinished(bus.on('postRemoved', (id) => removed.push(id)))
  expect(await getThreadInfo(SAMPLE.deleted)).toBeUndefined()
  expect(removed).toEqual([String(SAMPLE.deleted)])
})

// A reply changes two counts, one of the post and one of the comment it answers, and each is told
// in an event of its own. The events may carry only those counts: a like from the same response
// could be older than a tap made meanwhile, and would undo it on the page.
it('tells the open pages of a comment, not of likes that were tapped since it was sent', async () => {
  const told: Record<string, unknown>[] = []
  onTestFinished(bus.on('postChanged', (_, fields) => told.push(fields)))
  onTestFinished(bus.on('commentChanged', (_, fields) => told.push(fields)))
  const [comment] = (await getThreadReply({ tid: SAMPLE.article, page: 1, row: 10, type: 1 })).rows
  await postAdd({ thread_id: SAMPLE.article, content: '下次一起', to_reply_id: comment?.id })
  // Waits until both events have come.
  await vi.waitFor(() => expect(told).toHaveLength(2))
  const fields = Object.assign({}, ...told)
  expect(fields).toMatchObject({ reply_count: expect.any(Number), comment_count: expect.any(Number) })
  expect(fields).not.toHaveProperty('is_support')
})

// Each row gives the refusal for a logged-in stranger and the one for a guest. They differ for a
// private post, where a guest is first asked to log in, and are equal in a paid board, where both
// are told to buy.
it.each([
  ['private', '没有访问权限', '请先登录'],
  ['inRestrictedBoard', '没有访问权限', '没有权限访问'],
  ['inPaidBoard', '付费版块内容,购买后查看', '付费版块内容,购买后查看'],
] as const)('keeps the post %s from strangers and guests', async (name, toMember, toGuest) => {
  await expect(getThreadInfo(SAMPLE[name])).rejects.toThrow(toMember)
  // So many rows are asked for that the post can't be absent merely for being on a later page.
  const listed = await getindexPostList({ page: 1, row: 999 })
  // `SAMPLE` holds numbers. Compared as text, an id would match none of them, and the check would
  // prove nothing.
  expect(listed.map(({ id }) => Number(id))).not.toContain(SAMPLE[name])
  webStorage.set('token', '')
  await expect(getThreadInfo(SAMPLE[name])).rejects.toThrow(toGuest)
})

// Text, summary and file address are empty in the response before payment, and the download is
// refused on its own, since its address can be asked for without opening the post.
it('withholds paid content until it is paid', async () => {
  const id = SAMPLE.paidInTokens
  expect(await getThreadInfo(id)).toMatchObject({
    need_pay: true,
    content: '',
    summary: '',
    file: [{ url: '' }],
  })
  await expect(getThreadDownloadUrl(4, id)).rejects.toThrow('付费后')

  // Enters the rider as a buyer directly, so the test depends on no way of paying.
  posts(sandbox.world).byId(id)?.buyers.add('100200')
  expect(await getThreadInfo(id)).toMatchObject({
    need_pay: false,
    content: expect.stringContaining('七条支线'),
  })
  expect(await getThreadDownloadUrl(4, id)).toContain('.pdf')
})

// The first rider moderates board 345 but not 348. The same measures are tried on a post in each.
it("lets a moderator manage the posts of their own board, and nobody else's", async () => {
  // Calling this sends the three requests at once; the caller awaits them.
  const measures = (id: number, fid: number) => [
    forumManagement({ id, type: 'light', is_on: 1 }),
    prohibit({ uid: 200_008, fid, time: 1, prohibit_reason: 1, other_reason: '' }),
    commentSectionOpenClose({ tid: id, field: 'is_support_reply_nameless', value: 0 }),
  ]
  // `allSettled` waits for all the refusals, where `all` would stop at the first.
  const elsewhere = await Promise.allSettled([
    ...measures(SAMPLE.short, 348),
    transferForum({ tid: SAMPLE.short, id: 345 }),
    deletePostApi({ id: SAMPLE.short }),
  ])
  // Three measures, one move and one deletion make five.
  expect(elsewhere).toMatchObject(Array(5).fill({ reason: { message: '没有权限' } }))

  await Promise.all(measures(SAMPLE.article, 345))
  // Moved once the measures are through, so that these are judged while the post is still in board
  // 345.
  await transferForum({ tid: SAMPLE.article, id: 347 })
  const changed = { high_light: true, is_support_reply_nameless: false, fid: '347' }
  expect(await getThreadInfo(SAMPLE.article)).toMatchObject(changed)
})

it('publishes in a board, but not what the audit refuses', async () => {
  const post = { type: 1, is_weibo: 1 as const, fid: 350, content: '<p>雨停了，出发</p>' }
  await sendNormalPost(post)
  // The newest post stands first.
  expect(posts(sandbox.world).all[0]).toMatchObject({ paragraphs: ['雨停了，出发'], board: { id: 350 } })
  // `is_ai` in the details tells a refusal by the audit from others.
  await expect(sendNormalPost({ ...post, content: '代开发票' })).rejects.toMatchObject({
    details: { is_ai: 1 },
  })
  // With `artificial` the same text is accepted, to wait for a moderator. A rejection here would
  // fail the test.
  await sendNormalPost({ ...post, content: '代开发票', artificial: 1 })
})

// Board 345 has a subscribed robot and board 352 has none. The last two rows use the subscribed
// board, so it is the audience or the review that keeps the message back.
it.each([
  ['in a subscribed board', { fid: 345 }, 1],
  ['in another board', { fid: 352 }, 0],
  ['for fans only', { fid: 345, look_jurisdiction: Audience.fans }, 0],
  ['that waits for review', { fid: 345, artificial: 1 as const }, 0],
])('tells robots only of public posts that they subscribe to: one %s', async (_, fields, count) => {
  await sendNormalPost({ type: 1, is_weibo: 1, content: '<p>出发</p>', ...fields })
  // A count of 0 makes an empty list, which matches only if there are no messages at all.
  expect(robotMessages(sandbox.world)).toMatchObject(Array(count).fill({ text: '新内容：出发' }))
})

it('fetches a picture that was uploaded to WeChat', async () => {
  // Puts the file where WeChat would have it, and returns the id that the app gets from WeChat.
  const serverId = uploads(sandbox.world).keep(new File(['picture'], 'pass.jpg'))
  expect((await wechatJsSDKUpload(serverId)).path).toContain('pass.jpg')
  await expect(wechatJsSDKUpload('gone')).rejects.toThrow('图片已过期')
})

// `isUserProhibit` is refused as well, so a page can ask before the member starts to write, and
// the post and the comment are refused even if it doesn't.
it('tells a member who is muted on the whole site before they write, and takes nothing of theirs', async () => {
  sandbox.situation('muted on the whole site')
  const attempts = await Promise.allSettled([
    isUserProhibit(),
    sendNormalPost({ type: 1, is_weibo: 1, fid: 350, content: '<p>出发</p>' }),
    postAdd({ thread_id: SAMPLE.article, content: '下次一起' }),
  ])
  expect(attempts).toMatchObject(Array(3).fill({ reason: { message: expect.stringContaining('禁言') } }))
})

// With 4 comments at first, the lost one makes 5, sending it again leaves 5, and an equal one
// after that makes 6. A retry is thus told from a new comment by whether the earlier one got its
// answer, not by its text.
it('stores a comment once whose response was lost, and an equal one that follows', async () => {
  const comment = { thread_id: SAMPLE.article, content: '+1' }
  const count = async () => Number((await getThreadReply({ tid: SAMPLE.article, page: 1, type: 1 })).total)
  const before = await count()
  // Holds for the next request to this path: the comment is stored, but the app sees a network
  // failure.
  sandbox.next({ path: '/agapi/com/postAdd', fault: 'lost' })
  await expect(postAdd(comment)).rejects.toMatchObject({ reason: 'network' })
  await postAdd(comment)
  expect(await count()).toBe(before + 1)

  await postAdd(comment)
  expect(await count()).toBe(before + 2)
})

it('lists a comment that went to review only once a moderator has passed it', async () => {
  const [tid, content] = [SAMPLE.article, '别信刷单的好评']
  const isListed = async () =>
    (await getThreadReply({ tid, page: 1, type: 1 })).rows.some((row) => row.content === content)
  await postAdd({ thread_id: tid, content, artificial: 1 })
  expect(await isListed()).toBe(false)

  // The author also moderates board 345, so the same session can see and pass what waits there.
  const [waiting] = await reviewPostContentList({ fid: 345, page: 1, row: 10 })
  await reviewThreadContentApply({ ids: [waiting?.id ?? ''], verdict: 'pass' })
  expect(await isListed()).toBe(true)
})

// The first read puts the board into the cache. Joining has to renew that entry, or the second
// read would return the old membership.
it('sees at once that a board was joined, though it is kept for an hour', async () => {
  const before = await getForumDetail(352)
  // Turns round whatever the sample world has, so the test holds for a member and for a stranger.
  await joinExitForum('352', !before.forum.is_member)
  expect((await getForumDetail(352)).forum.is_member).toBe(!before.forum.is_member)
})

it.each([
  [
    'a board',
    (isOn: boolean) => joinExitForum('352', isOn),
    async () => (await getForumDetail(352)).forum.is_member,
  ],
  [
    'a block',
    (isOn: boolean) => blackList('200013', isOn),
    async () => (await getBlackList()).some(({ uid }) => uid === '200013'),
  ],
])('leaves %s as it was tapped last, though no tap had its answer before the next', async (_, tap, isOn) => {
  // The three taps are sent without waiting. Dropping the third as equal to the first, or letting
  // the second arrive last, would leave `false`.
  await Promise.all([tap(true), tap(false), tap(true)])
  expect(await isOn()).toBe(true)
})

/** The test's browser may not read pictures of another origin. */
const statusOf = (address: string) =>
  new Promise((resolve, reject) => {
    // One of the picture names has spaces, which `get` doesn't accept in an address.
    const file = encodeURI(address.replace(location.origin, sandbox.url))
    // `resume` throws the body away, so that the connection is freed; just the status is needed.
    get(file, (reply) => resolve(reply.resume().statusCode)).on('error', reject)
  })

it('has the pictures that texts and records name', async () => {
  const emoji = emojiList.newFluentEmojis.imgArr.flatMap((group) =>
    group.emojiList.flat().map((entry) => emojiAddress(group, entry)),
  )
  const addresses = [
    ...emoji,
    ...emoji.map(toMoving),
    ...[1, 2, 3, 5, 6, 7, 8, 9, 10, 11, 21, 23, 24, 25, 26, 30].map((code) => ORDER_TYPE_IMAGE(code) ?? ''),
    `${location.origin}//public/frontend/icons/fluent - fire-24-filled.png`,
  ]
  const statuses = await Promise.all(addresses.map(statusOf))
  // Compares addresses, not statuses, so a failure names the missing pictures.
  expect(addresses.filter((_, index) => statuses[index] !== 200)).toEqual([])
})

// From 500 points, a bounty of 100 leaves 400. Changing it to 60 leaves 440, since the first
// amount is given back and not added to, and withdrawing the question restores 500.
it('holds a bounty from asking until it is changed or withdrawn, but not once an answer waits for it', async () => {
  const { world } = sandbox
  // The ledger counts in hundredths of a point.
  const points = () =>
    ledger(world)
      .of(riders(world).all[0]?.userId ?? '')
      .balance('score') / 100
  const before = points()
  // With an `id` the question is changed, without one a new question is asked.
  const ask = (award_score: number, id?: string) =>
    sendNormalQuestion({ type: 12, title: '胎压多少？', award_score, award_score_type: 1, id })

  await expect(ask(before + 1)).rejects.toThrow('积分不足')
  const { threadId: id } = await ask(100)
  expect(points()).toBe(before - 100)
  await ask(60, id)
  expect(points()).toBe(before - 60)
  await deletePostApi({ id })
  expect(points()).toBe(before)
  // This sample question already has an answer, whose author could lose the bounty by a deletion.
  await expect(deletePostApi({ id: SAMPLE.ownQuestion })).rejects.toThrow('采纳后才能删除')
})

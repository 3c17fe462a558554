/*
 * Checks that pages tell the truth when something changes outside them: in another tab, on another
 * device, or while an older answer is still on its way. Tables hold the cases under names that
 * become test titles, and a loop after a table turns its entries into tests. An entry supplies
 * routes, request paths and callbacks for the act and the expectation, while the loop fixes the
 * order in which they run. That order is the point of the tests, since moving a fault, a change or
 * a wait past the act would let them pass without the situation arising.
 */
import type { Locator, Page } from '@playwright/test'
import type { Scene } from '../sandbox/examples'
import { addresses } from '../sandbox/world/community/addresses'
import { FIRST_CIRCLE_ID } from '../sandbox/world/community/circles'
import { remarks } from '../sandbox/world/community/columns/opinions'
import { drafts } from '../sandbox/world/community/drafts'
import { members } from '../sandbox/world/community/members'
import { InviteStatus, noticesOf } from '../sandbox/world/community/notices'
import { placePointsOrder, pointsGoodsOf } from '../sandbox/world/community/pointsShop'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { MINUTE } from '../sandbox/world/time'
import type { World } from '../sandbox/world/world'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { button, choose, expectPage, openSecondTab, pane, swipe, tap } from './steps'

const POST = 'packageA/post-page/post-page'
const BOARD = 'packageA/forum-detail/normal'

/** Opens a page above the one that shows. */
async function show(page: Page, url: string): Promise<void> {
  // Right after a load the handle may not exist yet. Without this wait the `?.` in the next step
  // would skip the call silently and no page would open.
  await page.waitForFunction(() => window.__phone)
  await page.evaluate((url) => window.__phone?.pages.show(url), url)
  // The page is compared without its query: `packageA/ucard/ucard?id=200004` is checked as
  // `packageA/ucard/ucard`.
  await expectPage(page, url.split('?')[0] ?? '')
}

/**
 * Looks on the top page alone, so the same post on a page beneath isn't found. `first()` allows
 * for several matches, and with none the count is zero, which the checks for a vanished post rely
 * on.
 */
const row = (page: Page, text: string) => topPage(page).getByRole('article').filter({ hasText: text }).first()

interface Change {
  /** The page that shows the change, and the one where it is made. */
  list: string
  at: string
  make: (page: Page) => Promise<unknown>
  expectIt: (page: Page) => Promise<unknown>
}

/**
 * `make` runs in the second tab and `expectIt` in the first, once before and once after a reload.
 * The expectation must therefore hold both for a page updated in place and for one loaded from
 * scratch.
 */
const changes: Record<string, Change> = {
  'a like': {
    list: `${BOARD}?fid=345`,
    at: `${POST}?id=${SAMPLE.article}`,
    make: (page) => tap(page, /^点赞/),
    // The label begins with 点赞 whether or not the post is liked, so the pressed state is what
    // tells the two apart.
    expectIt: (page) =>
      expect(row(page, '环千岛湖').getByRole('button', { name: /^点赞/, pressed: true })).toBeVisible(),
  },
  'a follow': {
    list: 'user/admin/member?fid=345',
    at: 'packageA/ucard/ucard?id=200004',
    make: (page) => tap(page, '关注'),
    expectIt: (page) => expect(topPage(page).getByRole('button', { name: '已关注' }).first()).toBeVisible(),
  },
  'a payment': {
    list: `${BOARD}?fid=352`,
    at: `${POST}?id=${SAMPLE.paidInPoints}`,
    async make(page) {
      await tap(page, /解锁全部付费/)
      await choose(page, '确定')
      await expect(page.getByText('支付成功')).toBeVisible()
    },
    expectIt: (page) => expect(row(page, '今年最满意的三张').getByText('付费')).toHaveCount(0),
  },
  'an invitation': {
    list: `packageA/forum-detail/index?fid=${FIRST_CIRCLE_ID + 2}`,
    at: 'user/message/sys-news',
    make: (page) => tap(page, '同意'),
    expectIt: (page) => expect(button(page, '进入版块')).toBeVisible(),
  },
  'a comment': {
    list: 'packageA/ucenter-list/page-post',
    at: `${POST}?id=${SAMPLE.own}`,
    async make(page) {
      await page.locator('footer').getByRole('button').first().tap()
      await page.getByRole('textbox').fill('下次带上我')
      await tap(page, '发送')
    },
    // The number includes the comment just sent, so a list that shows the post with its old count
    // fails.
    expectIt: (page) => expect(row(page, '换了新胎').getByRole('button', { name: '评论 7' })).toBeVisible(),
  },
  'an activity that is no longer collected': {
    list: 'packageC/activity/my_activity',
    at: `${POST}?activityId=32`,
    make: (page) => tap(page, /^收藏/),
    async expectIt(page) {
      await page.getByRole('tab', { name: '我的收藏' }).tap()
      // Another collected activity must show first. Until the list has loaded, the removed one
      // would be missing anyway and the count of zero would mean nothing.
      await expect(topPage(page).getByText('夜骑钱塘江')).toBeVisible()
      await expect(topPage(page).getByText(/追着晚霞去海边/)).toHaveCount(0)
    },
  },
  'a deletion': {
    list: 'packageA/ucenter-list/page-post',
    at: `${POST}?id=${SAMPLE.own}`,
    async make(page) {
      await topPage(page).getByRole('button', { name: '更多' }).first().tap()
      await choose(page, '删除')
      await choose(page, '确定')
    },
    expectIt: (page) => expect(row(page, '换了新胎')).toHaveCount(0),
  },
}

for (const [name, { list, at, make, expectIt }] of Object.entries(changes)) {
  test(`${name} shows in another tab, also after a reload`, async ({ page, context, openCommunity }) => {
    await openCommunity('pages/index/index')
    // The second tab comes from the same browser context, so it shares the login and the storage
    // through which tabs can hear of each other.
    const other = await openSecondTab(context, page)

    await show(page, list)
    await show(other, at)
    await make(other)
    // Nothing has been done in this tab since the change, so the page has to learn of it by
    // itself. After the reload below, the same result has to come from the server.
    await expectIt(page)
    await page.reload()
    await expectIt(page)
  })
}

test('a tap on an old page does what it says, and never the opposite', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  // The same rider on another device, which hears nothing of the first one.
  const devices = [page, secondPage]
  // Both devices load the card before either taps. The second one then still offers 关注 although
  // the rider already follows the member, which is the old page the test needs.
  for (const device of devices) {
    await openCommunity('packageA/ucard/ucard', { page: device, query: { id: 200004 } })
  }
  for (const device of devices) {
    await tap(device, '关注')
    // On the second device the tap asks for something that is already so. It has to end in 已关注 and
    // not switch the follow off.
    await expect(button(device, '已关注').last()).toBeVisible()
  }
  const [rider] = members(sandbox.world).all
  await expect.poll(() => rider?.follows.has('200004')).toBe(true)

  for (const device of devices) await show(device, `${POST}?id=${SAMPLE.article}`)
  const likes = posts(sandbox.world).byId(SAMPLE.article)?.likes
  const before = likes?.count ?? 0
  for (const device of devices) {
    await tap(device, /^点赞/)
    await expect(device.getByText('点赞成功')).toBeVisible()
  }
  // Two taps on pages that both showed the post as not liked must add one like: neither two, nor
  // none because the second took the first back.
  await expect.poll(() => likes?.count).toBe(before + 1)
})

/**
 * The first member of the world, whose addresses, drafts and notices the cases below change.
 */
const me = (world: World) => members(world).all[0]!

interface Gone {
  at: string
  query?: Record<string, string | number>
  before?: (world: World) => unknown
  /** What has happened on another device since the page was loaded. */
  change: (world: World) => unknown
  /**
   * Runs on a page that still shows the state from before `change`. The page has to display
   * `refusal` and then correct itself, which `expectIt` checks without a reload.
   */
  act: (page: Page) => Promise<unknown>
  refusal: string
  expectIt: (page: Page) => Promise<unknown>
}

/**
 * In the pattern `^` belongs to the first alternative alone: a label that starts with 赞 matches,
 * and so does one with 点赞 anywhere in it.
 */
const likeFirstComment = (page: Page) =>
  pane(page)
    .getByRole('button', { name: /^赞|点赞/ })
    .first()
    .tap()

const gone: Record<string, Gone> = {
  'a deleted post': {
    at: 'packageA/ucenter-list/page-post',
    change: (world) => posts(world).remove(posts(world).byId(SAMPLE.own)!),
    act: (page) => row(page, '换了新胎').getByRole('button', { name: /^点赞/ }).tap(),
    refusal: '内容不存在',
    expectIt: (page) => expect(row(page, '换了新胎')).toHaveCount(0),
  },
  'a deleted comment': {
    at: POST,
    query: { id: SAMPLE.own, comment: 1 },
    change(world) {
      const all = posts(world)
      all.removeComment(all.byId(SAMPLE.own)!.comments.find(({ text }) => text.startsWith('年检'))!)
    },
    act: likeFirstComment,
    refusal: '内容不存在',
    expectIt: (page) => expect(pane(page).getByText(/^年检/)).toHaveCount(0),
  },
  'a deleted comment above its open replies': {
    at: POST,
    query: { id: SAMPLE.own, comment: 1 },
    change(world) {
      const all = posts(world)
      all.removeComment(all.byId(SAMPLE.own)!.comments.find(({ text }) => text.startsWith('年检'))!)
    },
    // The replies are opened after the comment above them is already gone from the world. The like
    // inside the dialog is refused, and the dialog has to close along with the comment.
    async act(page) {
      await pane(page)
        .getByRole('button', { name: /^查看回复/ })
        .first()
        .tap()
      await page
        .getByRole('dialog')
        .getByRole('button', { name: /^赞|点赞/ })
        .first()
        .tap()
    },
    refusal: '内容不存在',
    expectIt: (page) => expect(page.getByRole('dialog')).toHaveCount(0),
  },
  "a lesson's deleted comment": {
    at: 'packageC/columnsRead/readArticle',
    query: { id: 1001, contentId: 100101 },
    // `splice(0)` empties the array in place. Assigning a new array here would leave the world's
    // own list untouched.
    change: (world) => remarks(world).splice(0),
    act: (page) =>
      topPage(page)
        .getByRole('article')
        .getByRole('button', { name: /^赞|点赞/ })
        .first()
        .tap(),
    refusal: '评论不存在',
    expectIt: (page) => expect(topPage(page).getByRole('article')).toHaveCount(0),
  },
  'an answered invitation': {
    at: 'user/message/sys-news',
    change(world) {
      for (const notice of noticesOf(world, me(world))) notice.inviteStatus = InviteStatus.declined
    },
    act: (page) => tap(page, '同意'),
    refusal: '该邀请已处理',
    expectIt: (page) => expect(topPage(page).getByText('已拒绝')).toBeVisible(),
  },
  'a deleted address': {
    at: 'packageB/address/address',
    change: (world) => addresses(world).remove('mall', me(world).uid, 2),
    async act(page) {
      await tap(page, '删除')
      await choose(page, '删除')
    },
    refusal: '地址不存在',
    expectIt: (page) => expect(topPage(page).getByText('周师傅')).toHaveCount(0),
  },
  'the deleted address of an order': {
    at: 'packageB/order/createOrder',
    query: { productId: 1012, num: 1 },
    change: (world) => addresses(world).remove('mall', me(world).uid, 1),
    act: (page) => tap(page, '立即支付'),
    refusal: '收货地址有变动，请确认后再提交',
    // The order has to fall back on another address. In the case above, 周师傅 disappears with
    // address 2, so seeing the name here, after 1 was removed, means that 2 has taken its place.
    expectIt: (page) => expect(topPage(page).getByText(/周师傅/)).toBeVisible(),
  },
  'a deleted draft': {
    at: 'packageB/draft/draft',
    // Has to be saved before the page opens, because the list must show the draft that is then
    // deleted behind its back.
    before: (world) => drafts(world).save(me(world).uid, { type: 1, title: '川藏线笔记', content: '第一天' }),
    change: (world) => drafts(world).remove(me(world).uid, 1),
    act: (page) => tap(page, /川藏线笔记/),
    refusal: '草稿不存在',
    expectIt: (page) => expect(topPage(page).getByText('川藏线笔记')).toHaveCount(0),
  },
}

for (const [name, { at, query, before, change, act, refusal, expectIt }] of Object.entries(gone)) {
  test(`${name} shows as it is now, once the page has been told`, async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    before?.(sandbox.world)
    await openCommunity(at, { query })
    // A visible button shows that the page has its content, and `atRest` that no request is left
    // running. Otherwise the page might load the changed state from the start, and there would be
    // nothing to refuse.
    await expect(topPage(page).getByRole('button').first()).toBeVisible()
    await atRest(page)
    change(sandbox.world)
    await act(page)
    await expect(page.getByText(refusal)).toBeVisible()
    await expectIt(page)
  })
}

interface Early {
  at: string
  before?: (scene: Scene) => unknown
  /** Its answer is older than the change, and comes later. */
  late: string
  act: (page: Page) => Promise<unknown>
  expectIt: (page: Page) => Promise<unknown>
}

/**
 * In these cases the page is right after the act and is put at risk by an answer from before it.
 * The expectation is checked after that answer has arrived.
 */
const early: Record<string, Early> = {
  'an activity that is no longer liked': {
    at: 'packageC/activity/detail?id=32',
    late: '/agapi/event/get_event',
    act: (page) => tap(page, /^点赞/),
    expectIt: (page) =>
      expect(topPage(page).getByRole('button', { name: /^点赞/, pressed: false })).toBeVisible(),
  },
  'a parcel that is received': {
    at: 'packageC/points-record/index',
    before({ world, rider }) {
      const [address] = addresses(world).of('points', rider.userId)
      placePointsOrder(world, rider.userId, { goods: pointsGoodsOf(world, 3001), address, mark: '' }).pay(
        'integral',
      )
      // Two minutes after payment the parcel has to be far enough along for the page to offer
      // 确认收货.
      world.advance(2 * MINUTE)
    },
    late: '/shopapi/user_api/order_list',
    async act(page) {
      await tap(page, '确认收货')
      await choose(page, '确定')
    },
    expectIt: (page) => expect(topPage(page).getByText('已完成')).toBeVisible(),
  },
}

for (const [name, { at, before, late, act, expectIt }] of Object.entries(early)) {
  test(`${name} while its page loads anew stays so`, async ({ page, sandbox, openCommunity }) => {
    await openCommunity('pages/index/index', { prepare: before })
    await show(page, at)
    // Covers the page with another one, so that going back later makes it load anew while its
    // content already shows.
    await show(page, 'packageB/wallet/problem')
    await atRest(page)
    // Set after everything has come to rest, so that the late answer falls to the reload on return
    // and not to the first load.
    sandbox.next({ path: late, fault: 'late', ms: 2500 })
    const loaded = page.waitForResponse((response) => response.url().includes(late))
    await page.goBack()
    // The act falls between the request and its answer, 2,500 ms apart. When the answer arrives it
    // must not overwrite what the member has just done.
    await act(page)
    await loaded
    await atRest(page)
    await expectIt(page)
  })
}

test('an expired session ends no follow and no collection, but leads to the login', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const unfollow = { at: 'packageA/ucard/ucard', query: { id: 200004 }, on: '关注', off: '已关注' }
  // Both patterns are the same because the label starts with 收藏 before and after. The second tap
  // is the one meant to take the collection back.
  const uncollect = { at: POST, query: { id: SAMPLE.article }, on: /^收藏/, off: /^收藏/ }
  for (const { at, query, on, off } of [unfollow, uncollect]) {
    await openCommunity(at, { query })
    await tap(page, on)
    await expect(page.getByText(/成功/)).toBeVisible()
    // The lapse comes after the success message, so the first tap is stored and the second is the
    // one that meets the expired session.
    sandbox.situation('login lapsed')
    await tap(page, off)
    await expect(page).toHaveURL(/login-reg/)
  }
})

/**
 * Drags from a height of 250 down to 700, 450 pixels straight down, which makes a page reload when
 * it is at its top.
 */
const pullDown = (page: Page) => swipe(page, [180, 250], [180, 700])
const CARD = 'packageA/ucard/ucard?id=200004'

interface Reload {
  url: string
  path: string
  tapped?: string
  becomes?: string
  reload?: (page: Page) => Promise<unknown>
  /** Where on the page it is. */
  area?: (page: Page) => Locator
}

/**
 * An entry names just what differs from the loop's defaults, which are a 关注 button that becomes
 * 已关注, a pull to reload, and the top page as the area to search.
 */
const reloads: Record<string, Reload> = {
  'a followed topic': { url: 'packageA/topic/topic-detail?id=67', path: '/agapi/com/topicDetail' },
  'a followed member': {
    url: CARD,
    path: '/agapi/user/userCard',
    // A card that was seen before shows at once.
    reload: (page) => page.goBack().then(() => show(page, CARD)),
  },
  'a suggested member who is followed': {
    url: 'packageA/ucenter-list/page-follow',
    path: '/agapi/user/getRecommendedUserList',
    // Narrowed to the first suggestion, so that the button tapped and the button checked belong to
    // the same member.
    area: (page) => topPage(page).getByRole('listitem').first(),
  },
  'a joined board': {
    url: 'packageA/forum-detail/index?fid=350',
    path: '/agapi/com/forumIndex',
    tapped: '加入',
    becomes: '进入版块',
  },
  'a like of a paid board’s best post': {
    url: 'packageA/forum-detail/index?fid=358',
    path: '/agapi/com/threadList',
    tapped: '点赞 80',
    becomes: '点赞 81',
    reload: (page) => show(page, 'packageA/topic/topic-class').then(() => page.goBack()),
  },
  'a board joined among search results': {
    url: `packageA/search/search-result?key=${encodeURIComponent('安全驾驶')}&tab=3`,
    path: '/agapi/search/forum',
    tapped: '加入',
    becomes: '已加入',
  },
}

for (const [name, row] of Object.entries(reloads)) {
  const { url, path, tapped = '关注', becomes = '已关注', reload = pullDown, area = topPage } = row
  test(`${name} stays so when the page was just loading again`, async ({ page, sandbox, openCommunity }) => {
    const done = area(page).getByRole('button', { name: becomes }).first()
    await openCommunity('pages/index/index')
    await show(page, url)
    await atRest(page)
    // Held back for 4,000 ms so that the tap lands while the reload is under way and the old state
    // still shows.
    sandbox.next({ path, fault: 'late', ms: 4000 })
    await reload(page)
    // `exact` matters because 已关注 contains 关注 and 已加入 contains 加入. Without it an already finished
    // button could be tapped.
    await area(page).getByRole('button', { name: tapped, exact: true }).first().tap()
    await expect(done).toBeVisible()
    await atRest(page)
    // The first check shows that the tap took effect, this one that the reload's late answer
    // didn't undo it.
    await expect(done).toBeVisible()
  })
}

/** Taps that lead on only after an answer. */
const checks: Record<string, { url: string; path: string; act: (page: Page) => Promise<unknown> }> = {
  'a cash-out': {
    url: 'packageB/promotion-center/my-profit',
    path: '/shareapi/user/canCashOut',
    act: (page) => tap(page, '提现'),
  },
  'a saved activity': {
    url: 'packageC/activity/my_activity',
    path: '/agapi/event/check_event',
    async act(page) {
      await page.getByRole('tab', { name: '我的收藏' }).tap()
      await pane(page).getByRole('button').first().tap()
    },
  },
  'a checkout': {
    url: 'packageB/cart/cart',
    path: '/ebapi/auth_api/change_cart_num',
    // The first tap changes the number in the cart, and the checkout can't go on until that change
    // has been answered.
    async act(page) {
      await button(page, '增加').first().tap()
      await tap(page, '去结算')
    },
  },
  'the price of a paid board': {
    url: 'packageA/forum-detail/index?fid=358',
    path: '/agapi/com/forumConfirmOrder',
    act: (page) => tap(page, '付费加入'),
  },
}

for (const [name, { url, path, act }] of Object.entries(checks)) {
  test(`${name} that is slow to come isn't opened later, after another page`, async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    await openCommunity('pages/index/index')
    await show(page, url)
    await atRest(page)
    sandbox.next({ path, fault: 'late', ms: 1500 })
    const isAsked = page.waitForRequest((request) => request.url().includes(path))
    await act(page)
    // The page may be left only once the request is out, or there would be no answer to arrive
    // late.
    await isAsked
    await show(page, 'packageB/wallet/problem')
    await atRest(page)
    await page.goBack()
    await atRest(page)
    // Had the late answer opened its page on top of the other one, the step back would have closed
    // that instead and ended on the wallet page, not here.
    await expectPage(page, url.split('?')[0] ?? '')
  })
}

/** What is left before it is stored: its path, what the list says then, and how the member gets there. */
const leftChanges: Record<string, { path: RegExp; state: string; act: (page: Page) => Promise<unknown> }> = {
  'a claimed prize': {
    path: /loot\/claim_goods/,
    state: '待发货',
    async act(page) {
      await show(page, 'packageD/blind-box/my-lucky')
      await tap(page, '待领取')
      await tap(page, '确认领取')
    },
  },
  'a received prize': {
    path: /loot\/receive/,
    state: '已完成',
    async act(page) {
      await show(page, 'packageD/blind-box/my-lucky')
      await tap(page, '待收货')
      await tap(page, '确认收货')
      await choose(page, '确定')
    },
  },
  'an order that was received': {
    path: /user_take_order/,
    state: '您还没有相关订单',
    async act(page) {
      await show(page, 'packageB/order/order?state=3')
      await tap(page, '防水驮包 40 升')
      await expectPage(page, 'packageB/order/detail')
      await tap(page, '确认收货')
      await choose(page, '确定')
    },
  },
  "a course's cancelled order": {
    path: /columnapi\/user_api\/cancel_order/,
    state: '已取消',
    async act(page) {
      // There is no order to begin with, so one is made and left unpaid at the cashier before the
      // list is opened.
      await show(page, 'packageC/columnsOrder/createOrder?id=1001')
      await tap(page, '立即支付')
      await expectPage(page, 'packageB/pay/pay')
      await show(page, 'packageC/columnsOrder/order')
      await tap(page, /从零开始的山路课/)
      await tap(page, '取消订单')
      await choose(page, '取消订单')
    },
  },
}

for (const [name, { path, state, act }] of Object.entries(leftChanges)) {
  test(`${name} shows in the list of who has gone back before it was stored`, async ({
    page,
    openCommunity,
  }) => {
    let store = (): unknown => undefined
    // The handler stores the way to continue instead of continuing, which holds the request back
    // until `store` is called. The change is then sent but not yet stored, for as long as the test
    // wants.
    await page.route(path, (route) => void (store = () => route.continue()))
    await openCommunity('pages/index/index')
    const isSent = page.waitForRequest(path)
    await act(page)
    await isSent
    const list = page.waitForResponse(/loot\/orders|get_user_order_list/)
    await page.goBack()
    // The list has now been answered while the change was still held back, so it shows the old
    // state.
    await list
    await store()
    // The list must catch up once the change is stored, without being opened or reloaded again.
    await expect(topPage(page).getByText(state, { exact: true })).toBeVisible()
  })
}

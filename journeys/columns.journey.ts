/*
 * Follows riders through the paid courses of the community, from the trial lesson and the order to
 * reading, discussing, collecting and reviewing, and a guest as far as the login. The tests act
 * through taps and visible texts, while the sandbox's world holds the data behind the pages. A
 * test may alter that world in the middle of a visit, or queue an answer that comes late, refused
 * or malformed, and then checks what the page makes of it. A fault has to be queued, and a wait
 * for a response begun, before the action that causes the request.
 */
import { devices, type Page, type Route } from '@playwright/test'
import { columnOf, issues } from '../sandbox/world/community/columns/catalog'
import { remarks } from '../sandbox/world/community/columns/opinions'
import { grantColumn } from '../sandbox/world/community/columns/shelves'
import { ledger } from '../sandbox/world/community/ledger'
import { favourites } from '../sandbox/world/community/mall/marks'
import { expect, test } from './fixtures'
import { openPage, topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, payFromBalance, tap, typePin } from './steps'

const PAID_TEXT = '山里没有修车铺'

/**
 * dispatchEvent returns false once a listener has called preventDefault on a cancelable event, so
 * false means that the page forbids selecting. Without cancelable the result would be true
 * whatever the listeners do.
 */
const maySelect = (page: Page) =>
  page.evaluate(() =>
    document.body.dispatchEvent(new Event('selectstart', { bubbles: true, cancelable: true })),
  )

test('a rider tries a column, buys it, and hears, watches and discusses it', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = ledger(sandbox.world).of('100200')
  account.credit('money', 10_000, { type: 'topUp', info: '余额充值' })
  const money = account.balance('money')
  // An init script runs before the page's own scripts, and again after the reload below, so the
  // player gets this class both times.
  await page.addInitScript(() => {
    // The player's element isn't in the document, so it reports its state there.
    window.Audio = class extends Audio {
      constructor() {
        super()
        for (const name of ['playing', 'pause', 'emptied'])
          this.addEventListener(name, () => (document.body.dataset.sound = this.paused ? 'off' : 'on'))
      }
    }
  })

  await openCommunity('pages/mix-mall/index/knowledge')
  await topPage(page)
    .getByRole('button', { name: /从零开始的山路课.*订阅/ })
    .first()
    .tap()
  await tap(page, /眼睛看哪里.*试读/)
  await expectText(page, /新手过弯跑偏/)
  expect(await maySelect(page)).toBe(false)
  const locked = page.waitForResponse(/get_content/)
  await tap(page, '下一篇')
  // Looks at the answer itself: a page that merely hides the paid text or the film would still
  // have received them.
  expect(await (await locked).text()).not.toMatch(new RegExp(`${PAID_TEXT}|webm`))
  await expectText(page, '订阅后即可学习本期内容')

  await tap(page, '立即订阅')
  await tap(page, /选择优惠券/)
  await tap(page, /无门槛/)
  await expect(page.getByRole('status', { name: '实付款' })).toHaveText('¥94')
  expect(await maySelect(page)).toBe(true)
  // The order is made, but the page doesn't learn of it.
  sandbox.next({ path: '/columnapi/auth_api/create_order', fault: 'malformed' })
  await tap(page, '立即支付')
  await expect(page.getByText('网络繁忙')).toBeVisible()
  // The page forgets the coupon, which the order has kept.
  await page.reload()
  await tap(page, '立即支付')
  await expect(page.getByText('订单已提交过，请核对')).toBeVisible()
  await expectPage(page, 'packageC/columnsOrder/detail')
  await tap(page, '立即支付')
  await payFromBalance(page)
  await expectPage(page, 'packageB/pay/pay_success')
  // The ledger counts in hundredths, so the ¥94 of the order page is 9400 here. Exactly this sum
  // shows that one order was paid, with its coupon, despite the repeated taps and the reload.
  expect(account.balance('money')).toBe(money - 9400)

  await tap(page, '立即阅读')
  await tap(page, /先听听你的车/)
  await expectText(page, PAID_TEXT)
  await tap(page, '播放')
  await expect(page.locator('body')).toHaveAttribute('data-sound', 'on')
  await tap(page, '下一篇')
  await expect(topPage(page).locator('video')).toBeVisible()
  await expect(page.locator('body')).toHaveAttribute('data-sound', 'off')

  await tap(page, '参与讨论')
  await page.getByPlaceholder('输入评论').fill('刹车点讲得很清楚')
  await snap(page, 'comment popup')
  // What is typed meanwhile would be lost.
  sandbox.next({ path: '/columnapi/user_api/add_comment', fault: 'late', ms: 1500 })
  await tap(page, '发表')
  await expect(page.getByPlaceholder('输入评论')).not.toBeEditable()
  // The locator is looked up anew at each use and means whichever article is first then: this
  // comment for now, but the one about next week once that is posted and loaded.
  const comment = topPage(page).getByRole('article').first()
  await expect(comment).toContainText('刹车点讲得很清楚')
  // A like that is taken back while it is still being sent leaves the count as it was.
  const unliked = page.waitForResponse(
    (response) => /zan_comment/.test(response.url()) && /"zan":0/.test(response.request().postData() ?? ''),
  )
  // Both clicks happen in one run of the script, so no answer can be handled between them.
  await comment.getByRole('button', { name: '点赞 0' }).evaluate((button: HTMLElement) => {
    button.click()
    button.click()
  })
  await unliked
  await expect(comment.getByRole('button', { name: '点赞 0' })).toBeVisible()
  // A like that is stored stays, though the page doesn't learn of it.
  sandbox.next({ path: '/columnapi/user_api/zan_comment', fault: 'malformed' })
  await comment.getByRole('button', { name: '点赞 0' }).tap()
  await atRest(page)
  await expect(comment.getByRole('button', { name: '点赞 1' })).toBeVisible()
  // A like is taken back while the discussion loads anew, which still has it.
  await tap(page, '参与讨论')
  await page.getByPlaceholder('输入评论').fill('下周去练')
  sandbox.next({ path: '/columnapi/column_api/get_comments', fault: 'late', ms: 1500 })
  await tap(page, '发表')
  await comment.getByRole('button', { name: '点赞 1' }).tap()
  await expectText(page, '下周去练')
  const liked = topPage(page).getByRole('article').filter({ hasText: '刹车点讲得很清楚' })
  await expect(liked.getByRole('button', { name: '点赞 0' })).toBeVisible()
  // The newest comment is deleted elsewhere.
  remarks(sandbox.world).shift()
  // By now first() means the comment about next week, which the world has just lost. Liking it
  // makes the page drop it.
  await comment.getByRole('button', { name: '点赞 0' }).tap()
  await expect(page.getByText('下周去练')).toBeHidden()

  await page.evaluate(() => window.__phone?.pages.show('packageC/columnsOrder/createOrder?id=1001'))
  await expectPage(page, 'packageC/columnsDetails/columnsDetails')
})

test('a video goes on where it was, though its address is signed anew', async ({ page, openCommunity }) => {
  // Counts the answers to get_content and goes into the film's address: key=1 at the first visit,
  // key=2 after the return. The film stays the same while its address changes.
  let signature = 0
  await page.route(/get_content/, async (route) => {
    const response = await route.fetch()
    const body = (await response.text()).replace('.webm', `.webm?key=${++signature}`)
    await route.fulfill({ response, body })
  })
  await openCommunity('packageC/columnsRead/readVideo', {
    query: { id: 1001, contentId: 100103 },
    prepare: ({ world, rider }) => grantColumn(world, rider.userId, columnOf(1001)),
  })
  const video = page.locator('video')
  const seconds = () => video.evaluate((film: HTMLVideoElement) => film.currentTime)
  await video.evaluate((film: HTMLVideoElement) => film.play())
  await expect.poll(seconds).toBeGreaterThan(1)
  await tap(page, '目录')
  await expectPage(page, 'packageC/columnsCatalog/columnsCatalog')
  await page.goBack()
  // A new src makes a video element load from its beginning, so the page has to restore the
  // position itself.
  await expect(video).toHaveAttribute('src', /key=2$/)
  await expect.poll(seconds).toBeGreaterThan(1)

  await tap(page, '目录')
  await tap(page, /刹车点示范/)
  await expectPage(page, 'packageC/columnsRead/readVideo')
  // A film page left behind in the document would make this two, and the position could not be
  // read, as evaluate wants a single match.
  await expect(video).toHaveCount(1)
  await expect.poll(seconds).toBeGreaterThan(1)
})

test('a rider goes on with the lesson that was opened last, not with one passed on the way out', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageC/columnsDetails/columnsDetails', {
    query: { id: 1001 },
    prepare: ({ world, rider }) => grantColumn(world, rider.userId, columnOf(1001)),
  })
  await tap(page, '立即阅读')
  await expectText(page, /第1期/)
  await tap(page, '目录')
  await tap(page, /发卡弯的走线/)
  await expectText(page, /第4期/)

  // Going back passes through a lesson that loads its content again. This visit has to be complete
  // before the rider leaves, since it must not count as the lesson opened last.
  const reloaded = page.waitForResponse(/get_content/)
  await page.goBack()
  await reloaded
  // The rider doesn't wait until the course has loaded again.
  const lateCourse = { path: '/columnapi/column_api/details', fault: 'late', ms: 1500 } as const
  sandbox.next(lateCourse)
  await page.goBack()
  await expectPage(page, 'packageC/columnsDetails/columnsDetails')
  await tap(page, '立即阅读')
  await expectText(page, /第4期/)

  await atRest(page)
  const [first] = issues(sandbox.world)
  // A copy of the first lesson, with its own id and phase, joins the course meanwhile. Its name on
  // the page proves that the late answer has arrived.
  issues(sandbox.world).push({ ...first!, id: 100199, phase: 7, name: '夜里的山路' })
  sandbox.next(lateCourse)
  await page.goBack()
  await expectPage(page, 'packageC/columnsDetails/columnsDetails')
  await expectText(page, '夜里的山路')
  await tap(page, '已收藏')
  await atRest(page)
  await expect(button(page, '收藏')).toBeVisible()
})

test('a collected column that can’t be removed doesn’t keep the others', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageC/bookShelf/myCollect', {
    prepare: ({ world, rider }) => void favourites(world, rider.userId).push({ pid: 1002, is_zg: 1 }),
  })
  await tap(page, '管理')
  const rows = topPage(page).locator('.list-row')
  await expect(rows).toHaveCount(2)
  await page.getByText('全选').tap()
  // The fault hits one request, and one of the two rows still goes away: the columns are removed
  // by separate requests, and a refusal must not stop the other.
  sandbox.next({ path: '/columnapi/column_api/delCollect', fault: 'refused' })
  await tap(page, '取消收藏')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(rows).toHaveCount(1)

  await tap(page, '完成')
  await rows.tap()
  await expectPage(page, 'packageC/columnsDetails/columnsDetails')
  await atRest(page)
  // The list that loads at the return still has what is removed meanwhile.
  sandbox.next({ path: '/columnapi/column_api/get_collect_list', fault: 'late', ms: 1500, times: 2 })
  await page.goBack()
  await tap(page, '管理')
  await page.getByText('全选').tap()
  await tap(page, '取消收藏')
  await expect(rows).toHaveCount(0)
  await atRest(page)
  // Counted a second time because the late list has arrived by now and must not bring the removed
  // column back.
  await expect(rows).toHaveCount(0)
})

test('a course that was deleted leaves no blank card on the shelves', async ({ page, openCommunity }) => {
  await page.route(/get_(book_shelf|buy_goods|collect_list)/, async (route) => {
    const response = await route.fetch()
    const { data, ...envelope } = await response.json()
    // The entry without a product is put before the real ones, so that the page has to get past it
    // to show the course.
    await route.fulfill({ response, json: { ...envelope, data: [{ product: null }, ...data] } })
  })
  for (const shelf of ['bookShelf', 'myBuy', 'myCollect']) {
    await openCommunity(`packageC/bookShelf/${shelf}`, {
      prepare: ({ world, rider }) => grantColumn(world, rider.userId, columnOf(1001)),
    })
    await expectText(page, '从零开始的山路课')
    await expect(topPage(page).getByText('匿名')).toHaveCount(0)
  }
})

test('a rider pays for a single item, finds it among the bought ones and reviews it', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Set before the page loads, which is why the total below reads 岚币12 and not a sum in ¥.
  sandbox.situation('columns priced in tokens')
  await openCommunity('packageC/columnsList/columnsList')
  await page.getByRole('searchbox').fill('封车')
  await tap(page, '搜索')
  await tap(page, /冬季封车/)
  await tap(page, '立即订阅')
  await expect(page.getByRole('status', { name: '实付款' })).toHaveText('岚币12')
  await tap(page, '立即支付')
  await page.getByRole('radio').check()
  await tap(page, '确认支付')
  await typePin(page)
  await tap(page, '查看订单')
  await tap(page, '立即评价')
  await page.getByPlaceholder(/专栏内容满足/).fill('照着做，开春一把就着')
  await tap(page, '提交评价')
  await tap(page, '查看评价')
  await expectText(page, '照着做，开春一把就着')

  await openCommunity('packageC/bookShelf/myBuy', { query: { is_column: 0 } })
  await tap(page, /冬季封车/)
  await tap(page, '立即阅读')
  await expectText(page, /封车前洗净擦干/)
})

test('who reads on after paying for a course meets its page once', async ({ page, openCommunity }) => {
  await openCommunity('packageC/columnsList/columnsList')
  await tap(page, /从零开始的山路课/)
  await tap(page, '立即订阅')
  await tap(page, '立即支付')
  await payFromBalance(page)
  await tap(page, '立即阅读')
  // The course's page was already open before the purchase. If reading on added a second copy to
  // the history, one step back would show it again instead of the list.
  await expectPage(page, 'packageC/columnsDetails/columnsDetails')
  await expect(button(page, '立即阅读')).toBeVisible()
  await page.goBack()
  await expectPage(page, 'packageC/columnsList/columnsList')
})

test('who goes back while a coupon is being claimed finds it among the own ones', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageC/coupon-page/mycoupon', { account: '13800000003' })
  await tap(page, '马上领取')
  // The handler hands the route to the promise and does nothing more, so the request hangs until
  // continue is called below. That leaves time to go back with the claim still open.
  const claim = new Promise<Route>((resolve) => void page.route('**/user_get_coupon?*', resolve))
  await button(page, '立即领取').first().tap()
  await claim
  const coupons = page.waitForResponse('**/get_use_coupons')
  await page.goBack()
  await coupons
  // The rider's own coupons have loaded without the claimed one, so the page must learn of it
  // later, without a tap.
  await expectText(page, '还没有可使用优惠券哦')
  await (await claim).continue()
  await expect(button(page, '去使用')).toBeVisible()
})

test('an English reader finds the courses of a category', async ({ page, sandbox }) => {
  await openPage(page, sandbox, { app: 'community', route: 'packageC/columns/columns', language: 'en-US' })
  await tap(page, /Riding skills/)
  await expectText(page, '从零开始的山路课')
})

test.describe('on an iPhone', () => {
  // Takes the user agent alone from the device, not its screen size.
  test.use({ userAgent: devices['iPhone 15'].userAgent })

  test('a guest who buys is warned, and goes on to the login', async ({ page, openCommunity }) => {
    await openCommunity('packageC/columnsDetails/columnsDetails', { query: { id: 1001 }, guest: true })
    await tap(page, '立即订阅')
    await expect(page.getByText(/^当前为游客账号/)).toBeVisible()
    await snap(page, 'guest warned')
    await choose(page, '取消')
    await expect(page.getByRole('dialog')).toBeHidden()

    await tap(page, '立即订阅')
    // Whether the guest picks 立即登录 or, after the step back, 直接支付, the login comes next.
    await choose(page, '立即登录')
    await expectPage(page, 'user/login-reg/ophonelogin')
    await page.goBack()
    await tap(page, '立即订阅')
    await choose(page, '直接支付')
    await expectPage(page, 'user/login-reg/ophonelogin')

    await openCommunity('packageB/wallet/recharge', { guest: true })
    await tap(page, '立即充值')
    await expect(page.getByText(/^当前为游客账号/)).toBeVisible()
  })
})

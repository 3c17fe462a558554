/*
 * Follows riders through the points shop: exchanges with and without postage, the cashier, logs,
 * records, and pages left or reloaded halfway. The tests tap through the pages but read balances
 * and orders straight from the sandbox world, so the display and the account are checked apart.
 * The ledger counts in hundredths: 15_000 of score are 150 points, and 600 of money are ¥6. A
 * fault for a path is queued before the tap whose request should meet it.
 */
import type { Route } from '@playwright/test'
import { ledger } from '../sandbox/world/community/ledger'
import { placePointsOrder, pointsGoodsOf } from '../sandbox/world/community/pointsShop'
import { MINUTE } from '../sandbox/world/time'
import { expect, test } from './fixtures'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, tap, typePin } from './steps'

const RIDER = '100200'

test('a rider exchanges points with postage, follows the parcel and finds it in the log', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = ledger(sandbox.world).of(RIDER)
  const [points, money] = [account.balance('score'), account.balance('money')]
  await openCommunity('pages/user/index')
  await tap(page, '积分商城')
  await tap(page, /速干骑行袜/)
  await tap(page, '立即兑换')
  await tap(page, /林远/)
  await tap(page, /周师傅/)
  await expect(page.getByRole('status', { name: '实付款' })).toHaveText('¥6')
  // The postage leads to the cashier, whatever the button says.
  await tap(page, '立即兑换')
  await page.getByRole('radio', { name: /余额支付/ }).check()
  // Choosing how to pay takes no points yet. They leave the account together with the postage,
  // after the PIN.
  expect(account.balance('score')).toBe(points)
  await tap(page, '确认支付')
  await typePin(page)
  await tap(page, '回到首页')
  expect([account.balance('score'), account.balance('money')]).toEqual([points - 15_000, money - 600])
  // The shop is there once.
  await expectPage(page, 'packageC/points/index')
  // One step back must reach the user page, where 积分商城 can be tapped again. A second copy of the
  // shop in the history would stand in between.
  await page.goBack()
  await tap(page, '积分商城')

  // Moves the sandbox's time on instead of waiting for the parcel.
  sandbox.world.advance(2 * MINUTE)
  await tap(page, '兑换记录')
  await tap(page, '速干骑行袜')
  await expectText(page, /老周修车铺/)
  await tap(page, '确认收货')
  // The receipt holds, though its answer gets lost.
  sandbox.next({ path: '/shopapi/user_api/user_take_order', fault: 'malformed' })
  await page.getByRole('button', { name: '确定' }).tap()
  await expectText(page, '已完成')
  await tap(page, '查看物流')
  await expectText(page, /快件已签收/)

  for (let ride = 0; ride < 10; ride++) account.credit('score', 100, { type: 'income', info: '骑行打卡' })
  await openCommunity('packageC/points/my-points')
  // The oldest entry comes with the second page.
  await expectText(page, '社区成长奖励')
  account.credit('score', 500, { type: 'income', info: '每日签到' })
  // Plays a rider who leaves the browser and returns. The own property hides the document's
  // built-in hidden, and it must be configurable, or the second round couldn't set it back to
  // false. The entry credited just before has to appear without a reload.
  await page.evaluate(() => {
    for (const value of [true, false]) {
      Object.defineProperty(document, 'hidden', { configurable: true, value })
      document.dispatchEvent(new Event('visibilitychange'))
    }
  })
  await expectText(page, '每日签到')
  await tap(page, '全部类型')
  await tap(page, '积分兑换')
  await tap(page, '确定')
  await expect(page.getByText('社区成长奖励')).toBeHidden()
  // The exchange from above, 15_000 in the ledger, is the spending that the filter must keep while
  // it drops the income.
  await expectText(page, '-150')
  // Each kind of points has a log of its own.
  await page.getByRole('tab', { name: '油滴' }).tap()
  await expect(page.getByText('-150')).toBeHidden()
})

test('points alone buy a code once, and too few buy nothing', async ({ page, sandbox, openCommunity }) => {
  const account = ledger(sandbox.world).of(RIDER)
  // Debits whatever exceeds the given points, so the balance must not be lower than that
  // beforehand. keep(300) leaves 30_000; keep(259) then debits 4_100 and leaves 25_900, one point
  // short of the price of 260.
  const keep = (points: number) =>
    account.debit('score', account.balance('score') - points * 100, { type: 'spending', info: '消费' })
  const exchange = async () => {
    await tap(page, '立即兑换')
    await page.getByRole('button', { name: '确定' }).tap()
  }
  keep(300)
  await openCommunity('packageC/points/index')
  await expectText(page, '速干骑行袜')
  // The fault is meant for the column opened next, so the shop settles first; a request still to
  // come from the first column could use it up.
  await atRest(page)
  // A column that couldn't load tries again when the rider comes back to it.
  sandbox.next({ path: '/shopapi/shop_api/get_shop_column_list', fault: 'refused' })
  await page.getByRole('tab', { name: '卡券福利' }).tap()
  await expect(button(page, '重试')).toBeVisible()
  await page.getByRole('tab', { name: '骑行好物' }).tap()
  await page.getByRole('tab', { name: '卡券福利' }).tap()
  await tap(page, /20 元加油券/)
  await tap(page, /分享/)
  await snap(page, 'share sheet')
  await page.goBack()
  await tap(page, '立即兑换')
  await expectText(page, '确认订单')

  keep(259)
  await exchange()
  await expect(page.getByText('积分不足')).toBeVisible()
  expect(account.balance('score')).toBe(25_900)

  account.credit('score', 30_000, { type: 'income', info: '奖励' })
  // The points are taken, but the page doesn't learn of it, not even when it asks.
  sandbox.next({ path: '/shopapi/auth_api/pay_order', fault: 'malformed' })
  sandbox.next({ path: '/payapi/Index/query_order', fault: 'malformed' })
  await exchange()
  await expect(page.getByText('网络繁忙')).toBeVisible()
  // The reload makes the page forget what it was doing, so the second try can learn of the payment
  // from the server alone.
  await page.reload()
  await exchange()
  await expect(page.getByText('上次的支付已成功')).toBeVisible()
  await tap(page, '查看兑换码')
  await expectText(page, /^LF\d{10}$/)
  // 25_900 + 30_000 - 26_000 = 29_900: the price was taken once, although the rider confirmed
  // twice.
  expect(account.balance('score')).toBe(29_900)
})

for (const seen of ['points that remain', 'record'])
  test(`who leaves an exchange before its answer still sees the ${seen}`, async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    // In whole points, as the page shows them.
    const points = ledger(sandbox.world).of(RIDER).balance('score') / 100
    await openCommunity('packageC/points/index')
    await page.getByRole('tab', { name: '卡券福利' }).tap()
    await tap(page, /20 元加油券/)
    await tap(page, '立即兑换')
    await expectText(page, '确认订单')
    await tap(page, '立即兑换')
    // Its payment follows.
    const order = new Promise<Route>((resolve) => void page.route('**/auth_api/confirm_order?*', resolve))
    // The handler above hands over the route without answering, so the order stays unanswered
    // until continue is called on it. Meanwhile the rider can walk back through the pages.
    await choose(page, '确定')
    await order
    await page.goBack()
    await expectPage(page, 'packageC/points-goods/detail')
    // Listening starts before the step back that triggers the request. Awaiting the answer below
    // makes sure that the old balance is loaded before the order goes on, so the lower one can't
    // come from this first load.
    const balance = page.waitForResponse('**/myScore')
    await page.goBack()
    await expectText(page, String(points))
    await balance
    if (seen === 'record') {
      await tap(page, '兑换记录')
      // The list is loaded and empty at this point; the record has to join it while the page is
      // open.
      await expectText(page, '没有相关记录')
    }
    await (await order).continue()
    await expectText(page, seen === 'record' ? /20 元加油券/ : String(points - 260))
  })

test('who comes back to the exchange records finds the latest one', async ({ page, openCommunity }) => {
  await openCommunity('packageC/points-record/index', {
    account: '13800000003',
    // Gives this account enough for the 260 points of the voucher.
    prepare: ({ world, rider }) =>
      ledger(world).of(rider.userId).credit('score', 30_000, { type: 'income', info: '奖励' }),
  })
  await tap(page, '去逛逛')
  await page.getByRole('tab', { name: '卡券福利' }).tap()
  await tap(page, /20 元加油券/)
  await tap(page, '立即兑换')
  await expectText(page, '确认订单')
  await tap(page, '立即兑换')
  await choose(page, '确定')
  // After the purchase, the order lies on top of the goods, and these on top of the shop. Each
  // round checks one page and closes it.
  for (const route of ['points-order/detail', 'points-goods/detail']) {
    await expectPage(page, `packageC/${route}`)
    await page.goBack()
  }
  await expectPage(page, 'packageC/points/index')
  await expect(button(page, /20 元加油券/)).toContainText('110人兑换')
  await page.goBack()
  // The records were opened first, while they were still empty, and lay under the shop ever since.
  // They must fetch the new one on return.
  await expectPage(page, 'packageC/points-record/index')
  await expectText(page, '20 元加油券')
})

test("the shop's own pay page asks for the pay password, and before it is left", async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  // The order is placed directly in the world, so the test can begin at the pay page and read the
  // order's status from the same object.
  const order = placePointsOrder(world, RIDER, { goods: pointsGoodsOf(world, 3003), mark: '' })
  await openCommunity('packageC/points-pay/pay', {
    query: { source: 'createOrder', orderId: order.id, totalPrice: '19.90' },
  })
  await expectText(page, '¥19.90 + 200积分')
  await tap(page, '返回')
  await expect(page.getByText(/确认放弃支付吗/)).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()

  await page.getByRole('radio', { name: /余额支付/ }).check()
  await tap(page, '确认支付')
  await page.getByLabel('6 位数字').fill('000000')
  await expect(page.getByText(/支付密码错误/).first()).toBeVisible()
  // A wrong password leaves the order unpaid and the entry open, so the right one can be typed at
  // once.
  expect(order.status).toBe('unpaid')
  await typePin(page)
  await expectText(page, '待发货')
})

test.describe('in WeChat', () => {
  test.use({ phoneState: { browser: 'wechat' } })

  test('binding an account leads back to the unpaid order', async ({ page, sandbox, openCommunity }) => {
    const { world } = sandbox
    const order = placePointsOrder(world, RIDER, { goods: pointsGoodsOf(world, 3003), mark: '' })
    await openCommunity('packageC/points-pay/pay', {
      situations: ['WeChat not bound'],
      query: { source: 'createOrder', orderId: order.id, totalPrice: '19.90' },
    })
    await tap(page, '确认支付')
    await page.getByRole('button', { name: '立即绑定' }).tap()
    // Set up before the tap, as the answer may come during the way back. Paying again makes sense
    // only once the binding is known.
    const binding = page.waitForResponse('**/isMustBindPhone*')
    await page.getByRole('link', { name: '允许（山野的风）' }).tap()
    await binding
    await atRest(page)
    await tap(page, '确认支付')
    await page.getByTitle('微信支付').contentFrame().getByRole('button', { name: '确认付款' }).tap()
    await expectText(page, '待发货')
  })
})

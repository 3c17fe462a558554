/*
 * Buys, pays, returns and collects goods in the community's shop, and checks the result both on
 * the page and in the sandbox's books. Riders get money from fund, and pay ends a purchase on the
 * page that confirms it. Accounts, orders and favourites are read from the sandbox's world, whose
 * clock the tests move on so that parcels and refunds make progress. Several tests hold or delay
 * an answer while the member moves on, and the order of those steps is what they are about.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { ledger } from '../sandbox/world/community/ledger'
import { productOf, products } from '../sandbox/world/community/mall/catalog'
import { favourites } from '../sandbox/world/community/mall/marks'
import { flashSaleOf, groupBuyOf } from '../sandbox/world/community/mall/offers'
import { stageOf } from '../sandbox/world/community/mall/orderRecords'
import { ordersOf } from '../sandbox/world/community/mall/orders'
import { riders } from '../sandbox/world/riders'
import { MINUTE } from '../sandbox/world/time'
import type { World } from '../sandbox/world/world'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, payFromBalance, swipe, tap } from './steps'

/**
 * The rider whom openCommunity logs in when no account is named, so the books read here belong to
 * the page.
 */
const FIRST_RIDER = '100200'
/**
 * Lacks the content, which is a fresh screenshot added at the upload.
 */
const PHOTO = { name: 'parcel.png', mimeType: 'image/png' }

/**
 * Adds 100,000 cents, which is ¥1000. The account that is returned stays current, so its balance
 * can be read again after a payment.
 */
function fund({ world }: Sandbox, uid: string) {
  const account = ledger(world).of(uid)
  account.credit('money', 100_000, { type: 'topUp', info: '余额充值' })
  return account
}

/**
 * Waits for the confirmation, so that balances read afterwards include the payment.
 */
async function pay(page: Page): Promise<void> {
  await payFromBalance(page)
  await expectPage(page, 'packageB/pay/pay_success')
}

test('a rider finds goods, pays once with a coupon and points, receives and reviews them', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = fund(sandbox, FIRST_RIDER)
  await openCommunity('pages/mix-mall/index/index')
  await tap(page, /大家都在搜/)
  await page.getByRole('searchbox').fill('保温壶')
  await tap(page, '搜索')
  await tap(page, /保温壶/)
  await tap(page, '加入购物车')
  await tap(page, '珍珠白')
  // A colour alone isn't enough: the size is still to be chosen.
  await expect(button(page, '完成')).toBeDisabled()
  await tap(page, '750毫升')
  // The late answer leaves time to type into the quantity, which must stay at 1 while the goods
  // are being added.
  sandbox.next({ path: '/ebapi/auth_api/set_cart', fault: 'late', ms: 1500 })
  await tap(page, '完成')
  const quantity = page.getByRole('textbox', { name: '购买数量' })
  await quantity.pressSequentially('2')
  await expect(quantity).toHaveValue('1')
  // The sheet that is opened next isn't the one that the answer closes.
  await page.goBack()
  await tap(page, '立即购买')
  await expect(page.getByText('已加入购物车')).toBeVisible()
  // This tap finds the second sheet still open after the answer to the first one has come.
  await tap(page, '森林绿')
  await page.goBack()

  await tap(page, '购物车 4')
  await expect(page.getByRole('checkbox', { name: '选择头灯' })).toBeDisabled()
  await expect(page.getByRole('status', { name: '合计' })).toHaveText('¥344')
  await tap(page, '去结算')
  await tap(page, /选择优惠券/)
  await snap(page, 'coupon picker')
  await tap(page, /订单满150元/)
  const due = page.getByRole('status', { name: '实付款' })
  // The coupon applies from ¥150 and takes ¥20 off the ¥344.
  await expect(due).toHaveText('¥324')
  await page.getByRole('switch', { name: '积分抵扣' }).tap()
  // The amount is read below, so the page must have taken the points into account before that.
  await expect(due).not.toHaveText('¥324')
  // Rounding is needed because a product such as 4.35 * 100 comes out just below 435.
  const dueCents = Math.round(Number((await due.innerText()).slice(1)) * 100)
  // Balances and the number of orders are noted before the order is made, as the measure for what
  // it costs.
  const [money, points] = [account.balance('money'), account.balance('score')]
  const orderCount = ordersOf(sandbox.world, FIRST_RIDER).length

  // The order is made, but the page doesn't learn of it.
  sandbox.next({ path: '/ebapi/auth_api/create_order', fault: 'malformed' })
  await tap(page, '立即支付')
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await page.reload()
  // After the reload the checkout has to recognise the order that was made and lead to its
  // payment, not make another.
  await expect(page.getByText('订单已提交过')).toBeVisible()
  await tap(page, '立即付款')
  await pay(page)
  expect(ordersOf(sandbox.world, FIRST_RIDER)).toHaveLength(orderCount + 1)
  expect(money - account.balance('money')).toBe(dueCents)
  // A cent costs 100 points. If ¥320 is due instead of ¥324, 400 cents are saved and 40,000 points
  // are gone.
  expect(points - account.balance('score')).toBe((32_400 - dueCents) * 100)

  // The parcel travels by the sandbox's clock, so three minutes are skipped instead of waited for.
  sandbox.world.advance(3 * MINUTE)
  await tap(page, '查看订单')
  await expectPage(page, 'packageB/order/detail')
  // The order was paid from its own page.
  await expect(page.locator('[data-page="packageB/order/detail"]')).toHaveCount(1)
  await tap(page, '查看物流')
  await expectText(page, /西湖区营业点/)
  await page.goBack()
  await tap(page, '确认收货')
  await page.getByRole('button', { name: '确定' }).tap()
  await topPage(page).getByRole('button', { name: '评价', exact: true }).first().tap()
  await page.getByRole('textbox').fill('早上灌的姜茶，下山还烫嘴')
  const chooser = page.waitForEvent('filechooser')
  const upload = page.waitForResponse('**/uploadPicture*')
  await tap(page, '添加图片')
  await (await chooser).setFiles({ ...PHOTO, buffer: await page.screenshot() })
  // The upload has to be through before the reload below, which would cut it off.
  await upload
  await expect(button(page, '图片 1')).toBeVisible()
  // As after a login, the order doesn't lie below any more.
  await page.reload()
  await tap(page, '提交评价')
  await expect(button(page, '已评价')).toBeVisible()
  await tap(page, '保温壶')
  // The text was typed before the reload, so this also shows that the unsent review outlived it.
  await expect(page.getByRole('article').filter({ hasText: '下山还烫嘴' }).getByRole('button')).toHaveCount(1)
})

test('an address that is stored after the member has left its form is in the list', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  let store = (): unknown => undefined
  // The request stays held until store is called, as the handler neither continues nor answers it.
  // Void keeps the handler from returning the function.
  await page.route(/edit_user_address/, (route) => void (store = () => route.continue()))
  await openCommunity('packageB/address/address')
  await topPage(page).getByRole('button', { name: '编辑' }).first().tap()
  await page.getByPlaceholder('收货人姓名').fill('山脚的门卫')
  await tap(page, '提交')
  const list = page.waitForResponse(/user_address_list/)
  await page.goBack()
  await list
  // The list has already been loaded without the new name, so the name can only show if the page
  // takes in the stored change afterwards.
  await store()
  await expectPage(page, 'packageB/address/address')
  await expectText(page, '山脚的门卫')

  // The list that loads at the return still has what is deleted meanwhile.
  await topPage(page).getByRole('button', { name: '编辑' }).first().tap()
  await expectPage(page, 'packageB/address/addressManage')
  // This list is three seconds late, so the address is deleted before it arrives.
  sandbox.next({ path: '/ebapi/user_api/user_address_list', fault: 'late', ms: 3000 })
  await page.goBack()
  await topPage(page).getByRole('button', { name: '删除' }).first().tap()
  await choose(page, '删除')
  await expect(page.getByText('山脚的门卫')).toBeHidden()
  await atRest(page)
  // Checked again at rest, because the late list may have arrived only now and must not bring the
  // address back.
  await expect(page.getByText('山脚的门卫')).toBeHidden()

  // Nothing that fails after a deletion makes it look refused.
  sandbox.next({ path: '/ebapi/user_api/user_address_list', fault: 'refused' })
  // No first match is picked here: a single address is left, and a second one would make the tap
  // fail.
  await topPage(page).getByRole('button', { name: '删除' }).tap()
  await choose(page, '删除')
  await expect(topPage(page).getByRole('button', { name: '删除' })).toHaveCount(0)
  await atRest(page)
  // An error message would be on the page now, and a count doesn't wait for it to go away.
  expect(await page.getByText('系统繁忙').count()).toBe(0)
})

test('a refund that is stored after the member has left its form shows on the order', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  let store = (): unknown => undefined
  await page.route(/apply_order_refund/, (route) => void (store = () => route.continue()))
  const { world } = sandbox
  // Takes an order that is on its way by the sandbox's clock, so the test doesn't depend on a
  // fixed order number.
  const order = ordersOf(world, FIRST_RIDER).find((own) => stageOf(own, world.now) === 'shipped')
  await openCommunity('packageB/order/detail', { query: { id: order!.id } })
  // Hides the imported choose, and picks a reason in the refund form.
  const choose = async (reason: string) => {
    await tap(page, /退款原因/)
    await page.getByRole('radio', { name: reason }).tap()
  }
  await tap(page, '申请退款')
  await choose('尺寸不合适')
  await tap(page, '返回')
  await tap(page, '申请退款')
  // The form was left without being sent, so the reason chosen before must not be filled in again.
  await expect(button(page, /退款原因\s*请选择退款原因/)).toBeVisible()
  await choose('不想要了')
  await tap(page, '申请退款')
  const shown = page.waitForResponse(/get_order/)
  await page.goBack()
  await shown
  // The order has been fetched without the refund by now. The page has to follow when the refund
  // is stored.
  await store()
  await expectText(page, '退款中')
})

test('a second rider fills the team that the first has opened', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  // Both riders pay a share of their own, so both accounts need money.
  for (const { userId } of riders(sandbox.world).all.slice(0, 2)) fund(sandbox, userId)
  // Takes the page as an argument, since both riders go through the same choice on their own
  // phones.
  const choose = async (on: Page) => {
    for (const name of ['森林绿', '500毫升', '完成']) await tap(on, name)
    await expectText(on, '【拼团】保温壶')
  }

  await openCommunity('packageB/group/detail', { query: { id: 1 } })
  await tap(page, '发起拼团')
  await choose(page)
  await tap(page, '立即支付')
  await pay(page)
  await tap(page, '查看订单')
  await tap(page, '查看拼团')
  await tap(page, '邀请好友参团')
  await tap(page, '生成海报')
  await expect(button(page, '保存图片到手机')).toBeEnabled()
  await snap(page, 'poster')
  await page.goBack()

  await openCommunity('packageB/group/detail', { query: { id: 1 }, page: secondPage, account: '13800000002' })
  await tap(secondPage, /还差1人/)
  await tap(secondPage, '加入拼团')
  await choose(secondPage)
  await tap(secondPage, '请选择收货地址')
  // The second rider has no address to choose from and writes one in the middle of the checkout.
  await tap(secondPage, '添加新地址')
  await secondPage.getByPlaceholder('收货人姓名').fill('苏晴')
  await secondPage.getByPlaceholder('收货人手机号码').fill('13800000002')
  await secondPage.getByPlaceholder('楼号、门牌等').fill('东四北大街 12 号')
  await tap(secondPage, /选择地区/)
  await tap(secondPage, /确[定认]/)
  await tap(secondPage, '提交')
  await tap(secondPage, /苏晴/)
  await tap(secondPage, '立即支付')
  await pay(secondPage)
  await secondPage.goBack()
  await expectText(secondPage, '发起拼团')

  // The first rider's page is neither reloaded nor touched. It has to notice the full team by
  // itself, for which it gets up to 15 seconds.
  await expect(page.getByText('2人已满，拼团成功')).toBeVisible({ timeout: 15_000 })
})

test('a page that was touched while it loads begins at its top', async ({ page, sandbox, openCommunity }) => {
  // On a screen this small a swipe can move the content, which a higher one might show without
  // scrolling.
  await page.setViewportSize({ width: 320, height: 568 })
  sandbox.next({ path: '/ebapi/pink_api/get_pink', fault: 'late', ms: 4000 })
  await openCommunity('packageB/group/orderDetail', { query: { id: 1 } })
  const back = topPage(page).getByRole('button', { name: '返回' })
  // A page takes no touches before it is in place.
  await back.tap({ trial: true })
  await swipe(page, [150, 400], [150, 150])
  const picture = await topPage(page).locator('img').first().boundingBox()
  // The first picture has to lie below the back button's height. Had the swipe moved the page, it
  // would be further up or out of view.
  expect(picture?.y).toBeGreaterThan((await back.boundingBox())?.height ?? 0)
})

test('a rider becomes a member, pays the member price and is refunded', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = fund(sandbox, FIRST_RIDER)
  await openCommunity('packageB/member/member-center')
  await tap(page, /立即开通/)
  // The first tap, without the consent, merely brings this reminder. The same button works once
  // the box is checked.
  await expect(page.getByText('请先阅读并同意协议')).toBeVisible()
  await page.getByRole('checkbox').check()
  await tap(page, /立即开通/)
  await pay(page)

  // Noted after the membership is paid, so the refund is measured against the goods alone.
  const money = account.balance('money')
  await openCommunity('packageB/product/list', { query: { keyword: '驮包' } })
  await tap(page, /防水驮包 40 升\s*¥289\s*会员价 ¥260.10/)
  await tap(page, '立即购买')
  // The member price is nine tenths of the usual one: 289 * 0.9 = 260.10.
  await expect(page.getByRole('dialog')).toContainText(/^\s*¥289\s*会员价\s*¥260.10/)
  await tap(page, '完成')
  await expect(page.getByRole('status', { name: '实付款' })).toHaveText('¥260.10')
  await tap(page, '立即支付')
  await pay(page)

  await tap(page, '查看订单')
  await expectText(page, '申请退款')
  // The address is kept because the reload and the second application make it uncertain how far
  // back the order lies.
  const order = page.url()
  await tap(page, '申请退款')
  const askFor = async (reason: string) => {
    await tap(page, /退款原因/)
    await page.getByRole('radio', { name: reason }).tap()
    await tap(page, '申请退款')
  }
  sandbox.next({ path: '/ebapi/user_api/apply_order_refund', fault: 'malformed' })
  await askFor('不想要了')
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await page.reload()
  // The page didn't learn whether its application arrived, but the reason is still there after a
  // reload, and the rider can apply again with another one.
  await expect(button(page, /退款原因\s*不想要了/)).toBeVisible()
  await askFor('尺寸不合适')
  await expect(page.getByText('退款申请已提交')).toBeVisible()
  await page.goto(order)
  await expectText(page, '退款中')
  sandbox.world.advance(2 * MINUTE)
  await page.reload()
  await expectText(page, '退款已原路退回')
  // The same amount as before the purchase: the whole price came back, and came back once although
  // two applications were sent.
  expect(account.balance('money')).toBe(money)
})

test('the storefront pages through a kind, and the picker returns from its search', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('pages/mix-mall/index/index')
  // Each attempt scrolls on by 600 pixels, so the storefront keeps loading goods until the socks
  // show up.
  await expect(async () => {
    await topPage(page)
      .locator('.scroller')
      .evaluate((scroller) => scroller.scrollBy(0, 600))
    await expect(button(page, /速干骑行袜/)).toBeVisible({ timeout: 300 })
  }).toPass()
  await page.getByRole('tab', { name: '保养' }).tap()
  await expect(button(page, /链条清洁套装/)).toBeInViewport()
  await snap(page, 'another kind')

  await openCommunity('packageB/add-goods/goods', { query: { type: 1 } })
  await tap(page, /碳纤维半盔/)
  await tap(page, '输入关键词搜索')
  await tap(page, '头盔')
  await tap(page, '价格')
  await tap(page, /双镜片全盔/)
  await tap(page, '清空')
  await tap(page, /速干骑行袜/)
  // One was chosen before the search, one in it and one after it was cleared. The count of three
  // shows that none got lost on the way.
  await tap(page, '下一步 (已选3/6)')
  await expect(page.locator('[data-page="packageB/add-goods/goods"]')).toHaveCount(0)
})

test('a kind keeps its own goods when the shop drops another one', async ({ page, openCommunity }) => {
  await openCommunity('pages/mix-mall/index/index')
  await page.getByRole('tab', { name: '改装配件' }).tap()
  // The goods of this kind are loaded now, before the kinds change places, so that they could turn
  // up under a wrong tab later.
  await expect(button(page, /发动机护杠/)).toBeInViewport()
  await page.getByRole('tab', { name: '精选' }).tap()

  await page.route(/get_store_set/, async (route) => {
    const response = await route.fetch()
    const { data, ...envelope } = await response.json()
    // Takes one kind out of the real answer, which moves up the kinds after it. Goods kept by
    // place instead of by kind would then show under a neighbour's tab.
    const kept = data.filter(({ title }: { title: string }) => title !== '骑行装备')
    await route.fulfill({ response, json: { ...envelope, data: kept } })
  })
  await swipe(page, [180, 120], [180, 500])
  await expect(page.getByRole('tab', { name: '骑行装备' })).toHaveCount(0)
  await page.getByRole('tab', { name: '保养' }).tap()
  await expect(button(page, /链条清洁套装/)).toBeInViewport()
})

test('a banner of the storefront that failed to load comes with the next pull', async ({
  page,
  openCommunity,
}) => {
  await page.route(/adv\?space=6/, (route) => route.fulfill({ json: { code: 200, msg: 'ok', data: [] } }))
  // Fails a single time, so the pull gets the real banner. Space 6 stays empty throughout, and the
  // count goes from one to two.
  await page.route(/adv\?space=7/, (route) => route.fulfill({ json: { code: 500, msg: 'error' } }), {
    times: 1,
  })
  await openCommunity('pages/mix-mall/index/index')
  const banners = topPage(page).locator('.ads-banner')
  await expect(button(page, /碳纤维半盔/)).toBeVisible()
  await expect(banners).toHaveCount(1)
  await swipe(page, [180, 120], [180, 500])
  await expect(banners).toHaveCount(2)
})

test('tabs that were scrolled to the top stay there above a short list', async ({ page, openCommunity }) => {
  await openCommunity('pages/mix-mall/index/knowledge')
  const tab = page.getByRole('tab', { name: '音频' })
  const top = async () => (await tab.boundingBox())?.y
  await page.mouse.move(180, 500)
  await page.mouse.wheel(0, 900)
  await expect.poll(top).toBeLessThan(100)
  await tab.tap()
  await expect(button(page, /路上听/)).toBeInViewport()
  // A short list leaves less to scroll, which could let the tabs slide down again.
  expect(await top()).toBeLessThan(100)
})

test('a kind starts below the tabs, also when they have only just stopped at the top', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('pages/mix-mall/index/index')
  await atRest(page)
  const box = async (part: string) =>
    (await topPage(page).locator(`.kind-pager > ${part}`).boundingBox()) ?? { y: 0, height: 0 }
  const hiddenPx = async () => {
    const [tabs, goods] = await Promise.all([box('.tabs'), box('.panes')])
    // Positive when the goods begin beneath the tabs. Tabs at 50 that are 44 high end at 94, so
    // goods at 70 have 24 pixels hidden.
    return tabs.y + tabs.height - goods.y
  }
  await page.mouse.move(180, 500)
  // If the tabs stop at a height of 50, they get there after scrolling by their distance less 50.
  // Going on to less 25 pushes about 25 pixels of the goods under them.
  await page.mouse.wheel(0, (await box('.tabs')).y - 25)
  await expect.poll(hiddenPx).toBeGreaterThan(20)
  await page.getByRole('tab', { name: '骑行装备' }).tap()
  await expect.poll(hiddenPx).toBeLessThan(1)
})

test('a flash sale opens by a tap on its name or its button, a group buy by its button alone', async ({
  page,
  openCommunity,
}) => {
  const name = page.getByRole('heading', { level: 2 }).first()
  await openCommunity('packageB/seckill/list')
  for (const entry of [name, button(page, /立即抢购|去看看/).first()]) {
    await entry.tap()
    await expectPage(page, 'packageB/seckill/product')
    await page.goBack()
    await expectPage(page, 'packageB/seckill/list')
  }
  await openCommunity('packageB/group/list')
  await name.tap()
  // A tap that leads nowhere can't be waited for, so the page gets the time in which it would have
  // changed.
  await atRest(page)
  await expectPage(page, 'packageB/group/list')
  await button(page, '去拼团').first().tap()
  await expectPage(page, 'packageB/group/detail')
})

/**
 * Wraps a plain product in the shape of the flash sales and group buys, so the loop below can
 * reach the product's variants in the same way for all three.
 */
const catalogEntry = (world: World, id: number) => ({ product: productOf(products(world), id) })

// Makes one test of each row. The last entry finds the offer in the sandbox, where its stock can
// be set to nothing.
for (const [name, route, id, buy, offerOf] of [
  ['product', 'packageB/product/product', 1023, '立即购买', catalogEntry],
  ['flash sale', 'packageB/seckill/product', 11, '立即抢购', flashSaleOf],
  ['group buy', 'packageB/group/detail', 3, '发起拼团', groupBuyOf],
] as const) {
  test(`a ${name} sells also without a stock, until it has sold out`, async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    const details = /\/details|_detail/
    await page.route(details, async (request) => {
      const response = await request.fetch()
      const { data, ...envelope } = await response.json()
      // JSON leaves out undefined values, so the page gets details without any stock, which is
      // something other than a stock of 0.
      await request.fulfill({ response, json: { ...envelope, data: { ...data, stock: undefined } } })
    })
    await openCommunity(route, { query: { id } })
    await expect(button(page, buy)).toBeEnabled()
    await page.unroute(details)
    // From here on the answers are genuine again, and with no variant in stock the reloaded page
    // has to refuse the sale.
    for (const sku of offerOf(sandbox.world, id).product.skus) sku.stock = 0
    await page.reload()
    await expect(button(page, '已售罄')).toBeDisabled()
  })
}

test('a checkout outlives a reload in its address list, and its order keeps the address that it shows', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/cart/cart')
  await tap(page, '去结算')
  await tap(page, /林远/)
  await expectText(page, '添加新地址')
  await page.reload()
  // The reload happens in the address list, yet the checkout beneath it is what comes back.
  await expectText(page, '立即支付')
  sandbox.next({ path: '/ebapi/auth_api/create_order', fault: 'late', ms: 1500 })
  await tap(page, '立即支付')
  // Tries to change the address while the order is being made. The force skips Playwright's own
  // wait for a tappable element, and the payment page must follow all the same.
  await topPage(page).getByText(/林远/).tap({ force: true })
  await expectPage(page, 'packageB/pay/pay')
})

test('the next new address starts empty while the one before is still being stored', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/address/address')
  await tap(page, '添加新地址')
  await page.getByPlaceholder('收货人姓名').fill('山脚的门卫')
  await page.getByLabel('手机号').fill('13800000099')
  await tap(page, /^选择地区/)
  await choose(page, '确定')
  await page.getByLabel('详细地址').fill('云顶山景区北门')
  // Five seconds leave time to go back and open the next form before the first address is stored.
  sandbox.next({ path: '/ebapi/user_api/edit_user_address', fault: 'late', ms: 5000 })
  await tap(page, '提交')
  await page.goBack()
  await tap(page, '添加新地址')
  await expect(page.getByPlaceholder('收货人姓名')).toHaveValue('')
})

test('an address takes a number from the contacts, and a change that was given up is not saved later', async ({
  page,
  openCommunity,
}) => {
  const phone = page.getByLabel('手机号')
  await openCommunity('packageB/address/address')
  await button(page, '编辑').first().tap()
  await phone.fill('13800000099')
  await tap(page, '返回')
  await button(page, '编辑').first().tap()
  // The old number is back, so the change went with the form that was left.
  await expect(phone).toHaveValue('13800000001')

  await phone.fill('+86 138 1234 56789')
  // Without +86 and the blanks, 138123456789 is left. That is twelve digits, of which the first
  // eleven stay.
  await expect(phone).toHaveValue('13812345678')
  await tap(page, '提交')
  await expect(button(page, /林远 13812345678/)).toBeVisible()
})

test('all favourite goods are listed, and can be removed together', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const marked = favourites(sandbox.world, FIRST_RIDER)
  // This is the sandbox's own list, so the page finds the added goods, and the deletion can be
  // checked on the same list at the end.
  marked.push(...[1002, 1003, 1005, 1006, 1018, 1022].map((pid) => ({ pid, is_zg: 0 })))
  await openCommunity('packageB/favorite/favorite')
  await expectText(page, `共${marked.length}件商品`)

  await tap(page, '编辑')
  await tap(page, '双镜片全盔')
  await expect(page.getByRole('checkbox', { name: /双镜片全盔/ })).toBeChecked()
  // One of the goods is already marked, and 全选 has to add the others, not clear the mark.
  await page.getByText('全选').tap()
  await tap(page, '删除')
  await expectText(page, '还没有收藏过商品')
  expect(marked).toEqual([])
})

test('a tap on a favourite’s name opens it, or marks it while the list is edited', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageA/ucenter-list/page-collect')
  await page.getByRole('tab', { name: '商品' }).tap()
  await page.getByText('双镜片全盔').tap()
  await expectPage(page, 'packageB/product/product')
  await page.goBack()
  await button(page, '编辑').tap()
  // The mark lies over the name.
  await page.getByText('双镜片全盔').tap({ force: true })
  await expect(page.getByRole('checkbox', { name: '双镜片全盔' })).toBeChecked()
})

test('a product that is saved while its page still loads stays saved', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/product/product', { query: { id: 1001 } })
  await tap(page, /^购物车/)
  await expectPage(page, 'packageB/cart/cart')
  // The product loads again on the return, two seconds late, so the rider saves it before the
  // answer is there.
  sandbox.next({ path: '/ebapi/store_api/details', fault: 'late', ms: 2000 })
  const reloaded = page.waitForResponse(/store_api\/details/)
  await page.goBack()
  await tap(page, '收藏')
  await reloaded
  // The late answer has been taken in by now and must not have undone the mark.
  await atRest(page)
  await expect(button(page, '收藏')).toHaveAttribute('aria-pressed', 'true')
})

test('a guest chooses what to buy before logging in, and writes an address only afterwards', async ({
  page,
  openCommunity,
}) => {
  // Each row gives a route, an id and the taps to make. The login page may come after the last tap
  // and no sooner, or the taps before it would find no button.
  for (const [route, id, ...actions] of [
    ['packageB/product/product', 1001, '加入购物车', '珍珠白', 'L', '完成'],
    ['packageB/group/orderDetail', 1, '加入拼团', '单只', '完成'],
    ['packageB/address/address', '', '添加新地址'],
  ] as const) {
    await openCommunity(route, { query: { id }, guest: true })
    for (const action of actions) await tap(page, action)
    await expectPage(page, 'user/login-reg/ophonelogin')
  }
})

test('a link in a text of the shop leads on', async ({ page, openCommunity }) => {
  // These links are words within a text that the page displays, and have to open a page of the
  // app.
  for (const [route, link] of [
    ['packageB/product/product', '拿不准就问客服'],
    ['packageB/wallet/recharge', '联系客服'],
  ] as const) {
    await openCommunity(route, { query: { id: 1001 } })
    await page.getByRole('link', { name: link }).tap()
    await expectPage(page, 'packageA/set/contact')
  }
})

/*
 * Plays payments in the community app whose answers come broken or late, or whose terms change on
 * the way, and compares what the page says with what the sandbox's ledger has taken. A test queues
 * a fault for a path with `sandbox.next` before the tap that sends the request, then repeats the
 * purchase or leaves the page, and checks that nothing is charged twice. Ledger balances count
 * hundredths, so ¥5 is 500. The table at the end runs one check, that choices are locked during a
 * payment, over several kinds of purchase.
 */
import type { Locator, Page } from '@playwright/test'
import { sampleOrder } from '../sandbox/community/payments'
import type { Example } from '../sandbox/examples'
import type { Sandbox } from '../sandbox/server'
import { boards } from '../sandbox/world/community/boards'
import { boxes } from '../sandbox/world/community/boxes'
import { hunts } from '../sandbox/world/community/hunts'
import { ledger, PAY_PASSWORD } from '../sandbox/world/community/ledger'
import { productOf, products } from '../sandbox/world/community/mall/catalog'
import { ordersOf } from '../sandbox/world/community/mall/orders'
import { pointsGoodsOf } from '../sandbox/world/community/pointsShop'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, payFromBalance, tap, typePin } from './steps'

/**
 * The tests log in without naming an account, so this must be the one they end up with. Otherwise
 * the balances read here wouldn't follow the payments made on the page.
 */
const RIDER = '100200'
/**
 * Asks how a payment ended. Tests break it together with the payment itself, so that the app can't
 * learn the outcome by asking either.
 */
const QUERY = '/payapi/Index/query_order'

/** Leaves the cashier after a payment whose outcome nobody could tell. */
async function payAndGiveUp(page: Page): Promise<void> {
  await typePin(page)
  await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('网络繁忙')
  // The first step back closes the PIN dialog, the second one leaves the cashier, which asks for a
  // confirmation. Waiting for the dialog to go keeps the two steps apart.
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await choose(page, '确定')
}

/** The points that something has taken from the rider. */
async function spent({ world }: Sandbox, pay: () => Promise<unknown>): Promise<number> {
  const before = ledger(world).of(RIDER).balance('score')
  // The balance is read again as soon as this resolves, so `pay` has to wait for a visible sign
  // that the payment has ended.
  await pay()
  // From hundredths to whole points: a balance that falls by 3000 gives 30.
  return (before - ledger(world).of(RIDER).balance('score')) / 100
}

test('a hunt is joined once, whatever becomes of the answer', async ({ page, sandbox, openCommunity }) => {
  const hunt = hunts(sandbox.world).find(({ id }) => id === 83)
  await openCommunity('packageD/blind-box/gem-detail', { query: { id: 83 } })
  for (const fault of ['malformed', 'lost'] as const) {
    // Counted anew in each round, because the entry of the first round stays in the hunt.
    const entries = hunt?.entries.length ?? 0
    sandbox.next({ path: '/agapi/loot/join', fault })
    const points = await spent(sandbox, async () => {
      await tap(page, '30积分夺宝')
      await choose(page, '确定')
      await expect(page.getByText(/^参与成功/)).toBeVisible()
      // The message has to be gone before the next round, which would otherwise take the old one
      // for its own.
      await expect(page.getByText(/^参与成功/)).toBeHidden()
    })
    expect([points, hunt?.entries.length]).toEqual([30, entries + 1])
  }

  // With the list of numbers broken too, the first attempt can't find out that it succeeded and
  // reports a busy network. The second one must discover that entry instead of joining again: 30
  // points in all, not 60.
  sandbox.next({ path: '/agapi/loot/join', fault: 'malformed' })
  sandbox.next({ path: '/agapi/loot/numbers', fault: 'malformed' })
  const points = await spent(sandbox, async () => {
    for (const told of ['网络繁忙', /^参与成功/]) {
      await tap(page, '30积分夺宝')
      await choose(page, '确定')
      await expect(page.getByText(told)).toBeVisible()
    }
  })
  expect(points).toBe(30)
})

test('a board and a post are paid with points once, although nobody could tell at first', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  const board = boards(world).find(({ id }) => id === 359)
  // A member of a board whose price covers a number of days is offered a renewal, the button that
  // is tapped below.
  board?.members.add(RIDER)
  if (board?.price) board.price.days = 30
  await openCommunity('packageA/forum-detail/index', { query: { fid: 359 } })
  sandbox.next({ path: '/agapi/com/forumPayOrder', fault: 'malformed' })
  sandbox.next({ path: QUERY, fault: 'malformed' })
  const forBoard = await spent(sandbox, async () => {
    await button(page, '立即续费').tap()
    await choose(page, '确定')
    await expect(page.getByText('网络繁忙')).toBeVisible()
    // Clears whatever the page held in memory, so the second attempt has to recognise the first
    // payment from something that outlasts a reload.
    await page.reload()
    await button(page, '立即续费').tap()
    await choose(page, '确定')
    await expect(page.getByText('上次的支付已成功，未重复扣除')).toBeVisible()
  })
  // Two attempts, one charge: 20 points, not 40.
  expect(forBoard).toBe(20)

  await openCommunity('packageA/post-page/post-page', { query: { id: SAMPLE.paidInPoints } })
  // Both answers fail here as well, but no second tap follows: the post has to unlock by itself
  // after the one confirmation.
  sandbox.next({ path: '/payapi/index/pay_order', fault: 'malformed' })
  sandbox.next({ path: QUERY, fault: 'malformed' })
  const forPost = await spent(sandbox, async () => {
    await button(page, /^支付.*解锁全部付费/).tap()
    await choose(page, '确定')
    await expect(button(page, /^支付.*解锁全部付费/)).toBeHidden()
  })
  expect(forPost).toBe(posts(world).byId(SAMPLE.paidInPoints)?.price?.amount)
})

/**
 * Ends with the form's last confirmation, before anything is paid. Callers then pay, or find that
 * an earlier tip has been settled at this point.
 */
async function tip(page: Page, amount: string): Promise<void> {
  await button(page, '打赏').tap()
  await tap(page, '现金')
  await tap(page, amount)
  await tap(page, '确定')
}

test('a tip that is changed after its answer was lost is given once', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('money')
  const pay = async () => {
    await page.getByText('余额支付').tap()
    await tap(page, '确认支付')
    for (const digit of PAY_PASSWORD) await button(page, digit).tap()
  }
  await openCommunity('packageA/post-page/post-page', { query: { id: SAMPLE.article } })
  await tip(page, '¥5')
  sandbox.next({ path: '/payapi/index/pay_order', fault: 'malformed' })
  // Broken twice, so that asking once more doesn't reveal the outcome before the page is reloaded.
  sandbox.next({ path: QUERY, fault: 'malformed', times: 2 })
  await pay()
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await page.reload()
  // Another amount on purpose: the lost ¥5 must be recognised although the rider now asks for ¥2.
  // No payment dialog may remain, and the ledger shows 500 taken, not 700.
  await tip(page, '¥2')
  await expect(page.getByText('上次的支付已成功，未重复扣除')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()
  expect(before - account.balance('money')).toBe(500)

  // With the old payment settled, the same tip is now a new one and is charged: 500 + 200 = 700.
  await tip(page, '¥2')
  await pay()
  await expect(page.getByText('支付成功')).toBeVisible()
  expect(before - account.balance('money')).toBe(700)
})

test('a tip by Alipay is confirmed on the return, or before the next one if Alipay reports it late', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Counts the tips in the ledger at the moment of the call, so a tip is proved by its bill,
  // whatever it was paid with.
  const tips = () =>
    ledger(sandbox.world)
      .of(RIDER)
      .bills.filter(({ type }) => type === 'tipGiven').length
  const before = tips()
  const payAtAlipay = async () => {
    await tip(page, '¥5')
    await tap(page, '确认支付')
    await expect(button(page, '确认付款')).toBeVisible()
  }
  await openCommunity('packageA/post-page/post-page', { query: { id: SAMPLE.article } })
  await payAtAlipay()
  await tap(page, '确认付款')
  await expect(page.getByText('支付成功')).toBeVisible()

  await payAtAlipay()
  // The next query is told that nothing has been paid, although the tap below confirms the
  // payment: this plays the late report.
  sandbox.next({ path: QUERY, body: { code: 200, msg: 'ok', data: { trade_state: 'NOTPAY' } } })
  // Set up before the tap, since an answer that came before the waiting began would be missed.
  const isAsked = page.waitForResponse(`**${QUERY}*`)
  await tap(page, '确认付款')
  await isAsked
  await tip(page, '¥5')
  await expect(page.getByText('上次的支付已成功，未重复扣除')).toBeVisible()
  // Three tip forms were sent but two tips given: the third form just brought the second payment
  // to light.
  expect(tips()).toBe(before + 2)
})

test('a box that was left while nobody could tell whether it is paid isn’t bought again, while another one is', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('money')
  await openCommunity('packageD/blind-box/detail', {
    query: { id: 71 },
    // The site's team may call them all the same.
    prepare: ({ world }) => boxes(world).forEach((box) => (box.title = '盲盒')),
  })
  await tap(page, '¥39 开启盲盒')
  await page.getByRole('radio', { name: /余额支付/ }).check()
  await tap(page, '确认支付')
  sandbox.next({ path: '/payapi/index/pay_order', fault: 'malformed' })
  sandbox.next({ path: QUERY, fault: 'malformed', times: 2 })
  // Leaving the cashier asks for a cancellation. Its answer is held back for 15 seconds, so the
  // rider moves on to the other box while it is still open.
  sandbox.next({ path: '/payapi/Index/cancel_pay', fault: 'late', ms: 15_000 })
  await payAndGiveUp(page)
  await expectPage(page, 'packageD/blind-box/detail')

  // Opened within the running app, without a reload, so whatever the app remembers about box 71 is
  // still there. Box 72 must not be mistaken for it, even under the same title.
  await page.evaluate(() => window.__phone?.pages.show('packageD/blind-box/detail?id=72'))
  await tap(page, '¥59 开启盲盒')
  await payFromBalance(page)
  await expect(button(page, '立即领取')).toBeVisible()
  // Box 71 was charged although its answer was lost, and box 72 in its own right: ¥39 + ¥59, or
  // 9800.
  expect(before - account.balance('money')).toBe(3900 + 5900)
  await tap(page, '关闭')
  await page.goBack()

  // Back at box 71, the cashier must find the earlier payment and hand over the box. The sum below
  // is the same 9800 as before.
  await tap(page, '¥39 开启盲盒')
  await tap(page, '确认支付')
  await expect(page.getByText('订单已支付')).toBeVisible()
  await expect(button(page, '立即领取')).toBeVisible()
  expect(before - account.balance('money')).toBe(3900 + 5900)
})

test('who goes back while the price of a board is being checked isn’t asked to pay', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageA/topic/topic-detail', { query: { id: 61 } })
  // Moves on by the hash, so the topic stays behind the board in the history and `goBack` has a
  // page to return to.
  await page.evaluate(() => (location.hash = '#/packageA/forum-detail/index?fid=358'))
  sandbox.next({ path: '/agapi/com/forumConfirmOrder', fault: 'late', ms: 1500 })
  const isQuoted = page.waitForResponse(/forumConfirmOrder/)
  await button(page, '付费加入').tap()
  await page.goBack()
  // The late price arrives after the rider has left. Checking the page before that would prove
  // nothing, as the answer is what could still open the cashier.
  await isQuoted
  await atRest(page)
  await expectPage(page, 'packageA/topic/topic-detail')
})

test('a question with a bounty is asked once, and leaves the next editor empty', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Triples the time limit, as the test reloads the app several times.
  test.slow()
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('token')
  const title = page.getByPlaceholder('请输入标题')
  const publish = async () => {
    await tap(page, '发 布')
    await tap(page, '确定')
  }
  await openCommunity('user/publish/quiz')
  // Kept for the end, where the same editor is opened again to see that it is empty.
  const editor = page.url()
  await title.fill('链条多久该换？')
  await tap(page, /^悬赏设置/)
  await page.getByRole('radio', { name: '岚币' }).tap()
  await page.getByLabel('岚币').fill('12')
  await tap(page, '确 定')
  sandbox.next({ path: '/agapi/answer/sendQuestion', fault: 'malformed' })
  await publish()
  await expect(page.getByText('网络繁忙')).toBeVisible()
  // The draft has to survive this, or the second attempt would have no question to send.
  await page.reload()
  await expect(title).toHaveValue('链条多久该换？')
  await publish()
  await expectPage(page, 'packageB/pay/pay')

  await page.reload()
  await tap(page, '确认支付')
  sandbox.next({ path: '/payapi/index/pay_order', fault: 'malformed' })
  sandbox.next({ path: QUERY, fault: 'malformed' })
  await payAndGiveUp(page)
  await expectPage(page, 'packageA/ucard/ucard')
  const asked = posts(sandbox.world).all.filter((post) => post.title === '链条多久该换？')
  // The question was sent twice but exists once, and the bounty of 12 left the balance once, as
  // 1200 hundredths.
  expect([asked.length, before - account.balance('token')]).toEqual([1, 1200])
  await page.goto(editor)
  // An address that differs only in its hash doesn't load the document again. The reload makes the
  // editor start from what is stored, not from what is in memory.
  await page.reload()
  await expect(title).toHaveValue('')
})

test('a withdrawal that the wallet no longer covers shows what is left', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/wallet/wallet_withdraw')
  await page.getByPlaceholder('请输入提现金额').fill('20')
  await page.getByLabel('收款账号').fill('wind1993')
  await page.getByLabel('真实姓名').fill('林风')
  await tap(page, '确认提现')
  // Taken between the form, which had accepted ¥20, and the PIN. The ¥210 leave ¥8.50 of ¥218.50,
  // too little for the withdrawal.
  ledger(sandbox.world).of(RIDER).debit('money', 21_000, { type: 'mall', info: '在另一台手机上购物' })
  await typePin(page)
  await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('余额不足')
  await tap(page, '关闭')
  // `\b` demands that the number starts with the 8, so the old 218.50 wouldn't pass.
  await expectText(page, /\b8\.50/)
})

test('a withdrawal in two tabs is paid out once', async ({ page, context, sandbox, openCommunity }) => {
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('money')
  await openCommunity('packageB/wallet/wallet_withdraw')
  await page.getByPlaceholder('请输入提现金额').fill('20')
  await page.getByLabel('收款账号').fill('wind1993')
  await page.getByLabel('真实姓名').fill('林风')
  await tap(page, '确认提现')
  await expect(page.getByText('提现 ¥20 到微信 wind1993（林风）')).toBeVisible()
  await snap(page, 'payment PIN for a withdrawal')
  sandbox.next({ path: '/payapi/Index/withdraw', fault: 'malformed' })
  await typePin(page)
  await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('网络繁忙')

  const secondTab = await context.newPage()
  // Shares the storage of the first tab but not its memory. The form isn't filled in again here,
  // so the withdrawal has to be known from what was kept.
  await secondTab.goto(page.url())
  for (const tab of [secondTab, page]) {
    // The first tab still shows its PIN dialog, so it goes straight on to the PIN.
    if (tab === secondTab) await tap(tab, '确认提现')
    await typePin(tab)
    await expectText(tab, '提交申请')
  }
  // The PIN is entered three times, once before the loop and once in each tab, but ¥20 leave the
  // wallet once.
  expect(account.balance('money')).toBe(before - 2000)
})

test('a price that has changed is shown before anything is taken', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  const account = ledger(world).of(RIDER)
  const changed = page.getByText('订单金额有变动，请确认后再提交')
  // Reads both balances at each call. They are compared after all three changed prices, so none of
  // those attempts may have taken points or money.
  const balances = () => [account.balance('score'), account.balance('money')]
  const before = balances()

  await openCommunity('packageC/points-order/confirm', { query: { id: 3019 } })
  await expectText(page, '260积分')
  // Changed once the page has shown 260, so the rider confirms a price that no longer holds. The
  // box and the gloves below follow the same order: show, change, tap.
  pointsGoodsOf(world, 3019).points = 280
  await tap(page, '立即兑换')
  await choose(page, '确定')
  await expect(changed).toBeVisible()
  await expectText(page, '280积分')

  await openCommunity('packageD/blind-box/detail', { query: { id: 71 } })
  await expect(button(page, '¥39 开启盲盒')).toBeVisible()
  for (const box of boxes(world)) box.price = 45
  await tap(page, '¥39 开启盲盒')
  await expect(changed).toBeVisible()
  await expect(button(page, '¥45 开启盲盒')).toBeVisible()

  const gloves = productOf(products(world), 1002)
  const query = { productId: 1002, unique: '1002-0', num: 1, plan: 1 }
  await openCommunity('packageB/order/createOrder', { query })
  const due = page.getByRole('status', { name: '实付款' })
  await expect(due).toContainText('+ 300积分')
  gloves.planPoints = 900
  await tap(page, '立即支付')
  await expect(changed).toBeVisible()
  await expect(due).toContainText('+ 900积分')
  expect(balances()).toEqual(before)

  // The rider has now seen the 900 points, and the same button accepts them: this is the first tap
  // that gets as far as the cashier.
  await tap(page, '立即支付')
  await expectPage(page, 'packageB/pay/pay')
  await expectText(page, '+ 900积分')
  // An order that is partly paid in points isn't offered for 岚币.
  await expect(page.getByRole('radio', { name: /岚币/ })).toHaveCount(0)
  await page.getByRole('radio', { name: /余额支付/ }).check()
  await tap(page, '确认支付')
  await expect(page.getByText(/为“.*手套.*”支付 ¥.* \+ 900积分/)).toBeVisible()
  await snap(page, 'payment PIN')
  // Keeps the payment open for 8 seconds while the rider tries to leave. The first step back
  // closes the dialog; the second one must not leave the cashier, which says to wait and then goes
  // on to the success page.
  sandbox.next({ path: '/payapi/index/pay_order', fault: 'late', ms: 8000 })
  await typePin(page)
  await page.goBack()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()
  await expect(page.getByText('正在支付，请稍候')).toBeVisible()
  await expectPage(page, 'packageB/pay/pay_success')
  expect(ordersOf(world, RIDER)[0]?.status).toBe('paid')
})

test('a card whose answer was lost is told as redeemed', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageB/rcard/exchange')
  await page.getByLabel('请输入6位卡号').fill('202612')
  // The answer can't be read, yet the app has to tell what the card gave without a second tap.
  sandbox.next({ path: '/agapi/com/conversion_secret_key', fault: 'malformed' })
  await tap(page, '立即兑换')
  await expect(page.getByText('兑换成功，已获得500 积分')).toBeVisible()
})

test('a card that is redeemed late joins the list of redeemed ones', async ({ page, openCommunity }) => {
  // Does nothing until the route below has caught the request, and lets it go from then on. It
  // must therefore be called after the tap that redeems the card.
  let redeem = (): void => {}
  // Holds the request back before it reaches the sandbox. The `\?` ends the name, so the request
  // for conversion_secret_key_record isn't caught and the list can load meanwhile.
  await page.route(/conversion_secret_key\?/, (route) => void (redeem = () => void route.continue()))
  await openCommunity('packageB/rcard/exchange')
  await page.getByLabel('请输入6位卡号').fill('202612')
  await tap(page, '立即兑换')
  await tap(page, '兑换记录')
  // Seen empty first, so that the card found at the end must have joined a list that was already
  // open.
  await expectText(page, '这里还没有内容')
  redeem()
  await choose(page, '好的')
  await expectText(page, /车友年会签到纪念卡/)
})

test('a card that was redeemed twice is listed twice', async ({ page, sandbox, openCommunity }) => {
  // Both entries share the name and number of the card and differ in goods and time. A list that
  // told its entries apart by number alone would confuse them.
  const data = ['500 积分', '骑行手套'].map((goods, place) => ({
    conversion_goods_name: goods,
    secret_key_name: '纪念卡',
    secret_key_number: '202612',
    conversion_time: `2026-12-0${place + 1} 10:00:00`,
  }))
  sandbox.next({ path: '/agapi/com/conversion_secret_key_record', body: { code: 200, msg: 'ok', data } })
  await openCommunity('packageB/rcard/record')
  await expectText(page, '500 积分')
  await expectText(page, '骑行手套')
})

test('a guest logs in before typing a card number, not afterwards', async ({ page, openCommunity }) => {
  await openCommunity('packageB/rcard/exchange', { guest: true })
  // Nothing is typed or tapped in between: opening the page is enough to be sent to the login.
  await expectPage(page, 'user/login-reg/ophonelogin')
})

/**
 * A purchase and one choice on its page that must be locked while the payment is under way.
 */
interface Purchase {
  at: string
  query?: Example['query']
  /** What the payment waits for. */
  path: string
  /**
   * Goes up to the tap that sets off the request to `path`. It must not wait for the outcome,
   * which is held back for 20 seconds.
   */
  pay: (page: Page) => Promise<unknown>
  /**
   * Looked up before and after the payment starts, so it has to match exactly one element both
   * times.
   */
  choice: (page: Page) => Locator
}

/**
 * Each key opens the title of its test, as in "a coupon can't be chosen once the payment is on its
 * way".
 */
const purchases: Record<string, Purchase> = {
  'another channel': {
    at: 'packageB/pay/pay',
    query: sampleOrder({ type: 'shop' }, 1999),
    path: QUERY,
    pay: (page) => tap(page, '确认支付'),
    choice: (page) => page.getByRole('radio', { name: /余额支付/ }),
  },
  'more tokens': {
    at: 'packageB/wallet/recharge',
    path: '/payapi/Index/recharge_token',
    pay: (page) => tap(page, '立即充值'),
    choice: (page) => button(page, /^180/),
  },
  'a longer membership': {
    at: 'packageB/member/member-center',
    path: '/agapi/membership/confirm_order',
    async pay(page) {
      await page.getByRole('checkbox').check()
      await tap(page, /立即开通/)
    },
    choice: (page) => topPage(page).getByRole('radio').last(),
  },
  'a coupon': {
    at: 'packageC/columnsOrder/createOrder',
    query: { id: 1001 },
    path: '/columnapi/auth_api/create_order',
    pay: (page) => tap(page, '立即支付'),
    choice: (page) => button(page, /选择优惠券/),
  },
  'another birthday': {
    at: 'packageD/blind-box/luck',
    path: '/agapi/luck/create_order',
    async pay(page) {
      await tap(page, '请填写出生年月')
      await tap(page, '确定')
      await tap(page, '立即测算今日时运')
    },
    // The character is in the prompt 请填写出生年月, and has to be in the date that replaces it too, as
    // the same locator is used before and after the date is picked.
    choice: (page) => button(page, /年/),
  },
}

for (const [name, { at, query, path, pay, choice }] of Object.entries(purchases)) {
  test(`${name} can't be chosen once the payment is on its way`, async ({ page, sandbox, openCommunity }) => {
    await openCommunity(at, { query })
    await expect(choice(page)).toBeVisible()
    // Long enough for the check below to run while the payment is still waiting.
    sandbox.next({ path, fault: 'late', ms: 20_000 })
    await pay(page)
    // `[inert] *` matches what lies at any depth inside an inert element, which the browser closes
    // to taps and focus. The choice must still be visible, but locked.
    await expect(choice(page).and(page.locator('[inert] *'))).toBeVisible()
  })
}

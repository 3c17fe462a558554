/*
 * Drives withdrawals, orders and top-ups through the pages, spoils an answer or ends the session
 * midway, and tries again. A malformed answer still lets the back-end do its work; the app just
 * can't tell, and shows 网络繁忙. What really happened is then read from the sandbox's world, its
 * ledger and its orders, and not just from the screen. Balances there are in cents, so ¥20 is
 * 2000.
 */
import type { Page } from '@playwright/test'
import { sampleOrder } from '../sandbox/community/payments'
import { ledger } from '../sandbox/world/community/ledger'
import { ordersOf } from '../sandbox/world/community/mall/orders'
import { plans } from '../sandbox/world/community/memberships'
import { HOUR, MINUTE } from '../sandbox/world/time'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { button, choose, expectPage, expectText, logInAgain, payFromBalance, tap, typePin } from './steps'

// What a rider wanted is repeated after its answer was lost or their session ended: as it was, once, and not longer than
// it takes.

const RIDER = '100200'
const CHECKOUT = 'packageB/order/createOrder?productId=1012&unique=1012-0&num=1'

/** Another visit, in the same browser. */
const visit = (page: Page, address: string) =>
  page.evaluate((address) => window.__phone?.pages.show(address), address)

test('a withdrawal goes where it was meant to go, and the next one is a new one', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Asked anew for the balance after each withdrawal, while before keeps the amount from the
  // start.
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('money')
  // Fills in nothing itself. The sentence it waits for names amount, account and name, so after a
  // reload it proves that the form got them back.
  const withdraw = async () => {
    await tap(page, '确认提现')
    await expect(page.getByText('提现 ¥20 到支付宝 13812345678（林风）')).toBeVisible()
    await typePin(page)
  }
  const fillIn = async () => {
    await page.getByPlaceholder('请输入提现金额').fill('20')
    await tap(page, '提现到支付宝')
    await page.getByLabel('收款账号').fill('13812345678')
    await page.getByLabel('真实姓名').fill('林风')
  }
  await openCommunity('packageB/wallet/wallet_withdraw')
  // Kept because a withdrawal ends on another page, and the test comes back to this address for
  // the next one.
  const form = page.url()
  await fillIn()
  // The money leaves the account with this request, though the app can't read the answer.
  sandbox.next({ path: '/payapi/Index/withdraw', fault: 'malformed' })
  await withdraw()
  await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('网络繁忙')
  await page.reload()
  await withdraw()
  await expect(page.getByText('上次的提现已提交，未重复扣款')).toBeVisible()
  await expectText(page, '提交申请')
  // Two confirmations, one payout: 2000 cents are gone and not 4000.
  expect(account.balance('money')).toBe(before - 2000)

  await page.goto(form)
  // The finished withdrawal has left nothing in the form. The same details typed again therefore
  // count as a new withdrawal, and the balance falls to before - 4000.
  await expect(page.getByLabel('收款账号')).toHaveValue('')
  await fillIn()
  await withdraw()
  await expect(page.getByText('提现申请已提交')).toBeVisible()
  expect(account.balance('money')).toBe(before - 4000)
})

test('a withdrawal without an answer is paid out once, also after a logout and an hour later', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('money')
  // The amount is text, so that one sum can be written in two ways. Fields are looked up on the
  // top page, as the pages visited earlier may still be in the document.
  const withdraw = async (amount: string) => {
    await visit(page, 'packageB/wallet/wallet_withdraw')
    await topPage(page).getByPlaceholder('请输入提现金额').fill(amount)
    await topPage(page).getByLabel('收款账号').fill('wind1993')
    await topPage(page).getByLabel('真实姓名').fill('林风')
    await tap(page, '确认提现')
    await typePin(page)
  }
  // Queues the fault first and then withdraws; the dialog's message shows that the fault was spent
  // and won't hit a later try.
  const loseAnswer = async (amount: string) => {
    sandbox.next({ path: '/payapi/Index/withdraw', fault: 'malformed' })
    await withdraw(amount)
    await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('网络繁忙')
  }
  await openCommunity('packageB/wallet/wallet')
  await loseAnswer('20')
  await visit(page, 'packageA/set/set')
  await tap(page, '退出登录')
  await choose(page, '确定')
  await visit(page, 'user/login-reg/ophonelogin')
  await logInAgain(page, sandbox)
  await expect(page).not.toHaveURL(/ophonelogin/)
  // 20.00 is the same sum as 20, so this must be taken for a repetition although it is spelled
  // differently and the rider has logged in again since.
  await loseAnswer('20.00')

  // Moves the clock that the page sees. After an hour the app no longer repeats the request by
  // itself but sends the rider to the records.
  await page.clock.setSystemTime(Date.now() + HOUR)
  await withdraw('20')
  await expect(page.getByText('上次提现的结果未知，请先查看提现记录')).toBeVisible()
  await expectPage(page, 'packageB/wallet/withdraw_record')
  // Three tries have been made by now, and one payout of 2000 cents is what they may cost.
  expect(account.balance('money')).toBe(before - 2000)
})

test('an order goes to the picked address also after a login, and the next one to the default', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // A locator is looked up at each use, so this one serves both before and after the login.
  const picked = button(page, /文晖路/)
  await openCommunity('packageB/cart/cart')
  await visit(page, CHECKOUT)
  await page.getByPlaceholder('请填写备注信息').fill('放前台')
  await tap(page, /林远/)
  await tap(page, /文晖路/)
  await expect(picked).toBeVisible()
  // The session ends between filling in and paying, so the tap leads to the login. Note and
  // address must both survive that detour.
  sandbox.situation('login lapsed')
  await tap(page, '立即支付')
  await logInAgain(page, sandbox)
  await expectPage(page, 'packageB/order/createOrder')
  await expect(page.getByPlaceholder('请填写备注信息')).toHaveValue('放前台')
  await expect(picked).toBeVisible()

  await tap(page, '返回')
  await expectPage(page, 'pages/index/index')
  await visit(page, CHECKOUT)
  // Going back gave up the earlier checkout, so its picked address must not carry over to this
  // visit.
  await expect(button(page, /滨江大道/)).toBeVisible()
})

test('an order that was paid since its answer was lost is not taken for the next one', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const { world } = sandbox
  // 100,000 cents are ¥1000, credited so that the balance covers both orders.
  ledger(world).of(RIDER).credit('money', 100_000, { type: 'topUp', info: '余额充值' })
  const count = ordersOf(world, RIDER).length
  await openCommunity('packageB/cart/cart')
  await visit(page, CHECKOUT)
  sandbox.next({ path: '/ebapi/auth_api/create_order', fault: 'malformed' })
  await tap(page, '立即支付')
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await visit(page, 'packageB/order/order')
  await tap(page, '立即付款')
  await payFromBalance(page)
  await expectPage(page, 'packageB/pay/pay_success')

  await visit(page, CHECKOUT)
  await tap(page, '立即支付')
  // The first tap just reports that the earlier order is paid; the second one places the new
  // order. That makes count + 2: the one whose answer was lost and this one.
  await expect(page.getByText('上次提交的订单已支付')).toBeVisible()
  await tap(page, '立即支付')
  await payFromBalance(page)
  await expectPage(page, 'packageB/pay/pay_success')
  expect(ordersOf(world, RIDER)).toHaveLength(count + 2)
})

test('a column is ordered anew once the order whose answer was lost has closed', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  ledger(sandbox.world).of(RIDER).credit('money', 100_000, { type: 'topUp', info: '余额充值' })
  await openCommunity('packageC/columnsOrder/createOrder', { query: { id: 1001 } })
  sandbox.next({ path: '/columnapi/auth_api/create_order', fault: 'malformed' })
  await tap(page, '立即支付')
  await expect(page.getByText('网络繁忙')).toBeVisible()
  // Advances the sandbox's world, where the unpaid order closes in the meantime.
  sandbox.world.advance(40 * MINUTE)
  await tap(page, '立即支付')
  await expect(page.getByText('上次提交的订单已关闭')).toBeVisible()
  await tap(page, '立即支付')
  await payFromBalance(page)
  await expectPage(page, 'packageB/pay/pay_success')
})

test('a membership costs what the cashier shows', async ({ page, sandbox, openCommunity }) => {
  const account = ledger(sandbox.world).of(RIDER)
  const before = account.balance('money')
  const [monthly] = plans(sandbox.world)
  await openCommunity('packageB/member/member-center')
  await page.getByText('我已阅读并同意').tap()
  sandbox.next({ path: '/agapi/membership/create_order', fault: 'malformed' })
  await tap(page, /15 立即开通/)
  await expect(page.getByText('网络繁忙')).toBeVisible()
  // The price changes after the first order was placed at 15. The cashier must show the new ¥10,
  // and 1000 cents must be what is taken.
  if (monthly) monthly.cents = 1000
  await tap(page, /立即开通/)
  await expectText(page, '¥10')
  await payFromBalance(page)
  await expectPage(page, 'packageB/pay/pay_success')
  expect(before - account.balance('money')).toBe(1000)
})

test('a card that was redeemed on an earlier visit is refused', async ({ page, openCommunity }) => {
  // Both rounds use the same world, so the card redeemed in the first is already spent in the
  // second.
  for (const answer of ['兑换成功，已获得500 积分', '该卡号已被使用']) {
    await openCommunity('packageB/rcard/exchange')
    await page.getByLabel('请输入6位卡号').fill('202612')
    await tap(page, '立即兑换')
    await expect(page.getByText(answer)).toBeVisible()
  }
})

test('who tops up tokens for an order comes back to it', async ({ page, sandbox, openCommunity }) => {
  const short = sampleOrder({ type: 'forum', isType: 3, storeName: '摩旅路书版块年订阅' }, 60_000)
  await openCommunity('packageB/pay/pay', { query: short })
  await tap(page, '余额不足，去充值')
  await tap(page, /^180/)
  await tap(page, '立即充值')
  await page.getByRole('radio', { name: '支付宝支付' }).check()
  await tap(page, '确认支付')
  await tap(page, '确认付款')
  await expect(page.getByRole('region', { name: '岚币余额' })).toContainText('700')
  // The way back to the order must not depend on the document that began the top-up.
  await page.reload()
  await tap(page, '返回')
  await expectText(page, '摩旅路书版块年订阅')
  await expect(button(page, '确认支付')).toBeEnabled()

  // With this setting a short balance gives a disabled button, where the first order offered a way
  // to top up.
  sandbox.world.settings.usable_range = 2
  await openCommunity('packageB/pay/pay', { query: sampleOrder({ type: 'forum', isType: 3 }, 90_000) })
  await expect(button(page, '余额不足')).toBeDisabled()
  await openCommunity('packageB/publish/select-reward')
  // 1000 is more than the 700 from the top-up, which no payment has touched.
  await page.getByLabel('积分').fill('1000')
  await page.getByRole('radio', { name: '岚币' }).tap()
  await tap(page, '确 定')
  await expect(page.getByText('岚币不足！')).toBeVisible()
})

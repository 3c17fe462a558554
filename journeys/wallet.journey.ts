/*
 * Walks members through wallet, pay password, cashier, top-up and withdrawal, mostly where
 * something goes wrong on the way. Faults queued with sandbox.next delay, garble or refuse a
 * coming answer of the named path, so they are set before the step that triggers the request.
 * Other tests catch a request with page.route and let it continue later, to place a step back
 * exactly between question and answer. The outcome is read from the pages or from the sandbox's
 * ledger, which counts money in cents: 21,850 there is 218.50 on the page.
 */
import type { FrameLocator, Page, Route } from '@playwright/test'
import { sampleOrder } from '../sandbox/community/payments'
import type { Sandbox } from '../sandbox/server'
import { ledger, PAY_PASSWORD } from '../sandbox/world/community/ledger'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { postbox } from '../sandbox/world/postbox'
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { choose, expectPage, expectText, logInAgain, tap } from './steps'

const accountOf = (sandbox: Sandbox) => ledger(sandbox.world).of('100200')

/**
 * Filling in the sixth digit submits, so no tap on a button follows. Several password pages can be
 * on the stack, hence the field is looked for on the top one.
 */
const typePassword = (page: Page, digits: string) => topPage(page).getByLabel('6 位数字').fill(digits)

test('a member sets a pay password, fails at Alipay, tops up by WeChat and finds the bill', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // The bill is tapped while the wallet's answer is still two seconds away, so the page must wait
  // for it before it knows that a password has to be set first.
  sandbox.next({ path: '/payapi/Index/get_my_wallet', fault: 'late', ms: 2000 })
  await openCommunity('packageB/wallet/wallet', { situations: ['no pay password'] })
  await tap(page, '账单')
  await expectPage(page, 'packageB/wallet/config_code')
  await typePassword(page, '135790')
  await expectPage(page, 'packageB/wallet/enter_code')
  // One digit differs from the first entry. The first one stays valid: typing 135790 once more
  // below is enough to reach the wallet.
  await typePassword(page, '135791')
  await expect(page.getByText('两次密码不相同，请重新输入')).toBeVisible()
  // The wallet still shows that there is none, also when the member taps once more.
  for (const ms of [1500, 500, 2000]) sandbox.next({ path: '/payapi/Index/get_my_wallet', fault: 'late', ms })
  await typePassword(page, '135790')
  await expectPage(page, 'packageB/wallet/wallet')
  await tap(page, '账单')
  await tap(page, '账单')
  await expectPage(page, 'packageB/wallet/wallet_bill')
  await page.goBack()
  await expect(page.getByText('218.50')).toBeVisible()

  await tap(page, '充值')
  await tap(page, /^180/)
  await tap(page, '立即充值')
  await page.getByRole('radio', { name: '支付宝支付' }).check()
  await tap(page, '确认支付')
  await tap(page, '模拟付款失败')
  await tap(page, '返回商户')
  // The failed payment adds nothing: the balance is still 520.
  await expect(page.getByRole('region', { name: '岚币余额' })).toContainText('520')

  await tap(page, /^180/)
  await tap(page, '立即充值')
  await tap(page, '确认支付')
  await expect(page.getByText('¥18.00')).toBeVisible()
  // Spoils the first check of the order. The member sees an error, keeps exactly one button to try
  // again, and the second tap succeeds.
  sandbox.next({ path: '/payapi/Index/query_order', fault: 'malformed' })
  await tap(page, '确认付款')
  await page.getByRole('button', { name: '已完成' }).tap({ timeout: 15_000 })
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await expect(page.getByRole('button', { name: '已完成' })).toHaveCount(1)
  await tap(page, '已完成')
  // 520 + 180 = 700, so the top-up was credited once although the order was checked twice.
  await expect(page.getByRole('region', { name: '岚币余额' })).toContainText('700')

  await openCommunity('packageB/wallet/wallet_bill')
  // What the list knows of the bill is enough.
  sandbox.next({ path: '/payapi/Index/get_bill_detail', fault: 'refused' })
  await tap(page, /充值180岚币.*-18/)
  await expect(page.getByText('第三方单号')).toBeVisible()
})

test('the balance pays once, after a wrong password and a lost response', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Both the order and the wallet fail to load at first. The cashier must keep its button disabled
  // until a retry has brought them.
  sandbox.next({ path: '/ebapi/user_api/get_order', fault: 'refused' })
  sandbox.next({ path: '/payapi/Index/get_my_wallet', fault: 'malformed' })
  await openCommunity('packageB/pay/pay', { query: sampleOrder({ type: 'shop' }, 1999) })
  // Kept to open the same cashier again after the payment, as someone with an old tab would.
  const cashier = page.url()
  await expect(page.getByRole('button', { name: '确认支付' })).toBeDisabled()
  await tap(page, '重试')

  // Stepping back asks first. Cancelling stays at the cashier, where the following steps go on.
  await page.goBack()
  await expect(page.getByText('若订单未支付将自动取消')).toBeVisible()
  await tap(page, '取消')

  await page.getByRole('radio', { name: '余额支付' }).check()
  await tap(page, '确认支付')
  await typePassword(page, '000000')
  await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('支付密码错误')
  await snap(page, 'wrong password')
  // The sandbox books the payment, but the page can't read the answer. It must find out that the
  // order is paid instead of offering to pay again.
  sandbox.next({ path: '/payapi/index/pay_order', fault: 'malformed' })
  await typePassword(page, PAY_PASSWORD)
  await expectPage(page, 'packageB/pay/pay_success')

  await page.goto(cashier)
  await expect(page.getByText('订单已支付')).toBeVisible()
  await expectPage(page, 'packageB/pay/pay_success')
  // 21,850 - 1999 = 19,851. A second booking would leave 17,852.
  expect(accountOf(sandbox).balance('money')).toBe(21_850 - 1999)
})

test('the cashier knows what has become of the wallet since it showed it', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const query = sampleOrder({ type: 'shop' }, 1999)
  await openCommunity('packageB/pay/pay', { query, situations: ['no pay password'] })
  await expectPage(page, 'packageB/wallet/config_code')
  await typePassword(page, PAY_PASSWORD)
  await expectPage(page, 'packageB/wallet/enter_code')
  // The wallet's answer after setting the password is late, so the cashier has to learn of the new
  // password before it can ask for it.
  sandbox.next({ path: '/payapi/Index/get_my_wallet', fault: 'late', ms: 1500 })
  await typePassword(page, PAY_PASSWORD)
  await page.getByRole('radio', { name: '余额支付' }).check()
  await tap(page, '确认支付')
  await expect(page.getByRole('dialog', { name: '验证密码' })).toBeVisible()

  // Spent behind the page's back: 21,850 - 21,000 leaves 850, or 8.50, less than the 19.99 to pay.
  // The cashier still believes in the old balance until it tries.
  accountOf(sandbox).debit('money', 21_000, { type: 'mall', info: '在另一台手机上购物' })
  await typePassword(page, PAY_PASSWORD)
  await tap(page, '关闭')
  await expect(page.getByRole('button', { name: '余额不足' })).toBeDisabled()
  await expectText(page, /余额：¥?8.50/)

  // Whoever goes back again while the cashier looks whether the order was paid isn't asked again.
  sandbox.next({ path: '/payapi/Index/query_order', fault: 'late', ms: 1500 })
  await page.goBack()
  // Waiting for the request starts before the tap that sends it. The second step back then falls
  // into the 1.5 seconds in which the answer is under way.
  const asked = page.waitForRequest('**/query_order*')
  await choose(page, '确定')
  await asked
  await page.goBack()
  await expectPage(page, 'packageB/order/detail')
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('who closes the sheet while the pay password is checked stays on the settings', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/wallet/wallet_config')
  await tap(page, '修改支付密码')
  sandbox.next({ path: '/payapi/Index/check_password', fault: 'late', ms: 1500 })
  // Created before typing, so that the response can't be missed, and awaited only after the sheet
  // is closed.
  const answer = page.waitForResponse('**/check_password*')
  await typePassword(page, PAY_PASSWORD)
  await tap(page, '关闭')
  // The body must have arrived and the page settled, or the check below would pass before a late
  // answer had a chance to navigate.
  await (await answer).finished()
  await atRest(page)
  await expectPage(page, 'packageB/wallet/wallet_config')
})

test('the cashier asks nobody for a PIN who has none, or who has to log in first', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const query = sampleOrder({ type: 'forum', isType: 3 }, 1200)
  // Four seconds leave room to tap the pay button before the cashier knows whether there is a pay
  // password.
  sandbox.next({ path: '/payapi/Index/get_my_wallet', fault: 'late', ms: 4000 })
  await openCommunity('packageB/pay/pay', { query, situations: ['no pay password'] })
  await tap(page, '确认支付')
  await expectPage(page, 'packageB/wallet/wallet')
  await page.goBack()
  await expectPage(page, 'packageB/wallet/config_code')
  await page.goBack()
  await tap(page, '确认支付')
  await expectPage(page, 'packageB/wallet/wallet')

  // The login lapses while the wallet lies over the cashier, so the cashier learns of it only from
  // its next request. After the new login the member must be at the cashier again.
  sandbox.situation('login lapsed')
  await page.goBack()
  await tap(page, '确认支付')
  await logInAgain(page, sandbox)
  await expectPage(page, 'packageB/pay/pay')
})

test('who is stopped on the way to a top-up comes back to the wallet, and from there to where it was opened', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageB/wallet/wallet', { situations: ['no pay password'] })
  await tap(page, '充值')
  await tap(page, '立即充值')
  await expectPage(page, 'packageB/wallet/config_code')
  // Each step back must undo one page: first the password form, then the wallet. A form that had
  // replaced the wallet would skip it.
  await page.goBack()
  await expectPage(page, 'packageB/wallet/wallet')
  await page.goBack()
  await expectPage(page, 'pages/index/logging')
})

test('a guest who gives up the login is back in the wallet, which asks for it only once', async ({
  page,
  openCommunity,
}) => {
  const login = 'user/login-reg/login-reg'
  // The wallet is requested but the guest ends up at the login, which leadsTo announces.
  await openCommunity('packageB/wallet/wallet', { guest: true, leadsTo: login })
  await page.goBack()
  await expectPage(page, 'packageB/wallet/wallet')
  await tap(page, '提现')
  await expectPage(page, 'user/login-reg/ophonelogin')
  await atRest(page)
  // Going back makes the wallet load again. Its answer and the rest after it are awaited, because
  // a second redirect to the login would only come then.
  const wallet = page.waitForResponse('**/get_my_wallet')
  await page.goBack()
  await wallet
  await atRest(page)
  await expectPage(page, 'packageB/wallet/wallet')
})

test('whose session has lapsed logs in before filling in a withdrawal, not afterwards', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/wallet/wallet')
  await tap(page, '常见问题')
  await expectPage(page, 'packageB/wallet/problem')
  // The lapse happens while the help page covers the wallet, so it shows when the wallet reloads
  // on the way back.
  sandbox.situation('login lapsed')
  await page.goBack()
  await expectPage(page, 'user/login-reg/login-reg')
  await page.goBack()
  await expectPage(page, 'packageB/wallet/wallet')
  // The login must come here, before the form, so that nothing typed into a withdrawal gets lost.
  await tap(page, '提现')
  await expectPage(page, 'user/login-reg/ophonelogin')
  await logInAgain(page, sandbox)
  await expect(page.getByRole('region', { name: '余额（元）' })).toContainText('218.50')
})

test('an empty wallet shows ¥0', async ({ page, sandbox, openCommunity }) => {
  // Null amounts must appear as 0. The pattern below reads label, balance and frozen sum in one
  // run, so any other text in between fails.
  const data = { enable_money: null, disable_money: null, token_ios: 0, token_other: 0 }
  sandbox.next({ path: '/payapi/Index/get_my_wallet', body: { msg: 'ok', data } })
  await openCommunity('packageB/wallet/wallet')
  await expect(page.getByRole('region', { name: '余额（元）' })).toContainText(/元）0冻结金额： ¥0/)
})

for (const steps of [1, 2]) {
  test(`who goes ${steps} back before their first pay password is stored finds the wallet set up`, async ({
    page,
    openCommunity,
  }) => {
    await openCommunity('packageB/wallet/wallet', { situations: ['no pay password'] })
    await tap(page, '去完成')
    await expectPage(page, 'packageB/wallet/config_code')
    await typePassword(page, PAY_PASSWORD)
    await expectPage(page, 'packageB/wallet/enter_code')
    // Resolves with the caught request, which stays unanswered until continue is called. Until
    // then the sandbox has stored no password.
    const change = new Promise<Route>((resolve) => void page.route('**/set_password?*', resolve))
    await typePassword(page, PAY_PASSWORD)
    await change
    await page.goBack()
    await expectPage(page, 'packageB/wallet/config_code')
    // With two steps, the wallet loads again while there is still no password, so it must notice
    // the change afterwards. With one step, the password form is in front and has to give way to
    // the wallet.
    if (steps === 2) {
      const wallet = page.waitForResponse('**/get_my_wallet')
      await page.goBack()
      await wallet
    }
    await (await change).continue()
    await expect(page.getByRole('region', { name: '余额（元）' })).toContainText('218.50')
  })
}

test("who leaves the cashier right after paying on WeChat's page still gets the box", async ({
  page,
  openCommunity,
}) => {
  const query = sampleOrder({ type: 1, isType: 4, toPage: 20, boxId: 3 }, 990)
  await openCommunity('packageB/pay/pay', { query })
  await tap(page, '确认支付')
  await tap(page, '确认付款')
  await expect(page.getByText('请稍等')).toBeVisible()
  // The payment is made, but the cashier is still waiting for its result. Confirming the dialog
  // must lead to the box with id 3 from the order, not away from it.
  await page.goBack()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await expect(page).toHaveURL(/blind-box\/detail\?id=3&orderId=S/)
})

test('who leaves a withdrawal before its answer still sees what remains in the wallet', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageB/wallet/wallet')
  await tap(page, '提现')
  await page.getByPlaceholder('请输入提现金额').fill('18.49')
  await page.getByLabel('收款账号').fill('wind1993')
  await page.getByLabel('真实姓名').fill('林风')
  await tap(page, '确认提现')
  // Set up before the password is typed, as that sends the withdrawal. Holding the request keeps
  // the old balance in the sandbox.
  const withdrawal = new Promise<Route>((resolve) => void page.route('**/Index/withdraw?*', resolve))
  await typePassword(page, PAY_PASSWORD)
  await withdrawal
  await page.goBack()
  // This answer still holds the balance before the withdrawal. The wallet is thus outdated when
  // the withdrawal goes through, and has to refresh: 218.50 - 18.49 = 200.01.
  const balance = page.waitForResponse('**/get_my_wallet')
  await page.goBack()
  await balance
  await (await withdrawal).continue()
  await expect(page.getByRole('region', { name: '余额（元）' })).toContainText('200.01')
})

test('a withdrawal whose answer holds no id leads to the records', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageB/wallet/wallet_withdraw', { query: { amount: '218.50' } })
  await tap(page, '全部提现')
  await page.getByLabel('收款账号').fill('wind1993')
  await page.getByLabel('真实姓名').fill('林风')
  await tap(page, '确认提现')
  // Success, but without the id that a page about this one withdrawal would need, so the list of
  // records has to do.
  sandbox.next({ path: '/payapi/Index/withdraw', body: { code: 200, msg: 'ok' } })
  await typePassword(page, PAY_PASSWORD)
  await expectPage(page, 'packageB/wallet/withdraw_record')
})

/** In the phone app's community tab. Returns the community's frame, which shows Alipay's page. */
async function openAlipay(page: Page): Promise<FrameLocator> {
  await logIn(page)
  await tap(page, '社区')
  const community = page.frameLocator('iframe')
  // The community has to finish starting first, or its own first navigation could undo the one
  // below.
  await expect.poll(() => page.frames().at(-1)?.url(), { timeout: 15_000 }).toContain('#/pages/index/index')
  // Replacing adds no history entry, so the recharge page takes the place of the start page.
  await community.locator('body').evaluate(() => location.replace('#/packageB/wallet/recharge'))
  await expect(community.getByRole('region', { name: '岚币余额' })).toContainText('520')
  await community.getByRole('button', { name: '立即充值' }).tap()
  await community.getByRole('radio', { name: '支付宝支付' }).check()
  await community.getByRole('button', { name: '确认支付' }).tap()
  await expect(community.getByRole('button', { name: '确认付款' })).toBeVisible()
  return community
}

/** One step back closes a dialog, and neither leaves the page nor is lost on an entry of an outside page. */
async function expectBackToWork(page: Page, community: FrameLocator): Promise<void> {
  await community.getByRole('button', { name: '发布', exact: true }).tap()
  await expect(community.getByRole('dialog')).toBeVisible()
  // The frame's entries belong to the same joint history as the phone's page, so a step back from
  // the outer page reaches the dialog inside the frame.
  await page.evaluate(() => history.back())
  await expect(community.getByRole('dialog')).toBeHidden()
  await expect(community.getByRole('button', { name: '发布', exact: true })).toBeVisible()
}

test('inside the phone app, a rider tops up by Alipay and comes back', async ({ page }) => {
  const community = await openAlipay(page)
  await community.getByRole('button', { name: '确认付款' }).tap()
  // No amount was chosen in openAlipay, so the preselected one counts: 520 + 60 = 580.
  await expect(community.getByRole('region', { name: '岚币余额' })).toContainText('580')

  // The browser's history still holds the cashier, to which no step back may lead.
  await page.evaluate(() => history.back())
  await expectBackToWork(page, community)
})

test.describe('without a network', () => {
  test.use({ expectedErrors: [/ERR_INTERNET_DISCONNECTED|Failed to fetch/] })

  test('inside the phone app, a rider gets back from Alipay', async ({ page, context }) => {
    const community = await openAlipay(page)
    // The connection breaks before the tap, so the way back from the outside page has to work
    // without the server. It returns only after the pay button is gone.
    await context.setOffline(true)
    await community.getByRole('button', { name: '确认付款' }).tap()
    await expect(community.getByRole('button', { name: '确认付款' })).toBeHidden()
    await context.setOffline(false)
    await expectBackToWork(page, community)
  })
})

test.describe('inside WeChat', () => {
  // WeChat's browser names itself MicroMessenger. With it, the cashier offers two ways to pay and
  // opens WeChat's payment in a frame on the same page.
  test.use({ userAgent: 'Mozilla/5.0 (Linux; Android 14) Mobile MicroMessenger/8.0' })

  test('a member pays for a box without leaving the page', async ({ page, openCommunity }) => {
    const query = sampleOrder({ type: 1, isType: 4, toPage: 20, boxId: 3 }, 990)
    await openCommunity('packageB/pay/pay', { query })
    await expect(page.getByRole('radio')).toHaveCount(2)
    await tap(page, '确认支付')
    await page.getByTitle('微信支付').contentFrame().getByRole('button', { name: '确认付款' }).tap()
    await expect(page).toHaveURL(/blind-box\/detail\?id=3&orderId=S/)
  })

  test('a reader short of tokens buys some, and goes on to pay', async ({ page, sandbox, openCommunity }) => {
    const account = accountOf(sandbox)
    // Takes the whole balance, so the 60 shown after the top-up are exactly the tokens bought.
    account.debit('token', account.balance('token'), { type: 'spending', info: '消费' })
    await openCommunity('packageA/post-page/post-page', { query: { id: SAMPLE.paidInTokens } })
    await tap(page, /解锁全部付费/)
    await tap(page, '岚币不足，请充值')
    await tap(page, '立即充值')
    await tap(page, '确认支付')
    await page.getByTitle('微信支付').contentFrame().getByRole('button', { name: '确认付款' }).tap()
    await expect(page.getByRole('region', { name: '岚币余额' })).toContainText('60')
    // One step back from the recharge page must reach the cashier that sent the reader there, now
    // able to take the payment.
    await page.goBack()
    await expect(page.getByRole('button', { name: '确认支付' })).toBeVisible()
  })
})

test('a member resets the pay password, changes it, and withdraws once', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // Opened directly by a member who already has a password. The form can be filled in, but storing
  // is refused until the old password is verified.
  await openCommunity('packageB/wallet/config_code')
  await typePassword(page, '111111')
  await expectPage(page, 'packageB/wallet/enter_code')
  await typePassword(page, '111111')
  await expect(page.getByText('请先验证原支付密码')).toBeVisible()

  await tap(page, '修改支付密码')
  await tap(page, '忘记密码')
  await tap(page, '获取验证码')
  await expect(page.getByRole('button', { name: /重新发送/ })).toBeDisabled()
  // as a message copies it
  await page.getByPlaceholder('验证码').fill(` ${postbox(sandbox.world).sent.at(-1)?.code}`)
  await page.getByPlaceholder('新密码').fill('222222')
  await tap(page, '提交')

  await tap(page, '设置')
  await tap(page, '修改支付密码')
  await typePassword(page, '222222')
  // The new password is typed twice, on two pages in this order, before the settings return.
  for (const step of ['config_code', 'enter_code']) {
    await expectPage(page, `packageB/wallet/${step}`)
    await typePassword(page, '333333')
  }
  await expectPage(page, 'packageB/wallet/wallet_config')
  await page.goBack()

  await tap(page, '提现')
  await page.getByPlaceholder('请输入提现金额').fill('18.49')
  await page.getByLabel('收款账号').fill('wind1993')
  await page.getByLabel('真实姓名').fill('林风')
  await snap(page, 'withdrawal filled in')
  await tap(page, '确认提现')
  // The withdrawal is booked although its answer is unreadable. Typing the password again must
  // lead to that withdrawal and not make a second one.
  sandbox.next({ path: '/payapi/Index/withdraw', fault: 'malformed' })
  await typePassword(page, '333333')
  await expect(page.getByRole('dialog', { name: '验证密码' })).toContainText('网络繁忙')
  await typePassword(page, '333333')
  await expect(page.getByText('提交申请')).toBeVisible()

  await page.goBack()
  // 218.50 - 18.49 = 200.01, and the frozen sum of 68.49 includes the 18.49 once. A second
  // withdrawal would show 181.52 and 86.98.
  await expect(page.getByRole('region', { name: '余额（元）' })).toContainText(/200\.01.*68\.49/)

  // Below lies the page that had asked for the forgotten password, and no longer the form that replaced it.
  await page.goBack()
  await expectPage(page, 'packageB/wallet/wallet_config')
})

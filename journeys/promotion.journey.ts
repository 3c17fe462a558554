/*
 * Follows a commission from the invitation of a member to its cash-out, comparing what the pages
 * show with the ledger of the sandbox's world. The first test needs its order of steps: the friend
 * must be invited before ordering, and the order must be paid before the seller can find and cash
 * out the earnings. The shorter tests enter the promotion pages in other states, such as a pending
 * application, a request held back or sums that are null.
 */
import { invitersOf } from '../sandbox/world/community/invitations'
import { ledger } from '../sandbox/world/community/ledger'
import { expect, test } from './fixtures'
import { snap } from './sheets/snap'
import { expectPage, expectText, payFromBalance, tap } from './steps'

/**
 * Ids of the users in the world. The pages are opened by account instead, as with 13800000002 for
 * the friend.
 */
const [SELLER, FRIEND] = ['100200', '100201']

test("an invited member's order earns a commission, which is cashed out once", async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/user/index')
  sandbox.next({ path: '/shareapi/user/promotionInfo', fault: 'refused' })
  await tap(page, '推广中心')
  await tap(page, '推广海报')
  await expect(page.getByRole('img', { name: /邀请海报/ }).first()).toBeVisible()

  const friend = { page: secondPage, account: '13800000002' }
  await openCommunity('pages/index/index', friend)
  // A change behind the # alone loads no new document, so the reload below is needed to start the
  // app with the code.
  await secondPage.goto(`${secondPage.url().split('#')[0]}#/pages/index/index?code=R${SELLER}`)
  await secondPage.reload()
  // The friend orders only once the invitation is stored, as the commission rests on it.
  await expect.poll(() => invitersOf(sandbox.world, FRIEND)).toEqual([SELLER])
  await openCommunity('packageC/columnsOrder/createOrder', { ...friend, query: { id: 1001 } })
  await tap(secondPage, '立即支付')
  await payFromBalance(secondPage)
  await expectText(secondPage, '支付成功')

  await page.goBack()
  await tap(page, /我的团队/)
  await expectText(page, '一级团队(13)')
  await page.goBack()
  await tap(page, /订单明细/)
  await tap(page, '搜索')
  await page.getByRole('searchbox').fill('山路课')
  await tap(page, '搜索')
  await expectText(page, '赚 9.90')
  await snap(page, 'promoted orders found')

  const wallet = ledger(sandbox.world).of(SELLER)
  const before = wallet.balance('money')
  await openCommunity('packageB/wallet/wallet')
  await tap(page, '推广中心')
  await tap(page, '我的收益')
  await tap(page, '提现')
  // The third decimal is cut off and not rounded: 9.999 becomes 9.99, not 10.00.
  await page.getByPlaceholder(/请输入提现金额/).fill('9.999')
  await expect(page.getByPlaceholder(/请输入提现金额/)).toHaveValue('9.99')
  await tap(page, '转到钱包余额')
  await snap(page, 'cash-out')
  // The answer is spoilt, so the page can't tell whether the money was moved. The cash-out is then
  // repeated, and the wallet must still grow only once.
  sandbox.next({ path: '/shareapi/user/withdrawToWallet', fault: 'malformed' })
  await tap(page, '确认并提现')
  await expect(page.getByText('网络繁忙')).toBeVisible()
  await page.reload()
  // The amount is not typed again, so the form must have kept it over the reload.
  await tap(page, '转到钱包余额')
  await tap(page, '确认并提现')
  await expectText(page, '已成功发起提现')
  // The ledger counts money in hundredths, so 9.99 adds 999. Two payments would add 1998.
  expect(wallet.balance('money')).toBe(before + 999)

  await openCommunity('packageB/promotion-center/my-profit')
  await tap(page, '提现')
  await page.getByPlaceholder(/请输入提现金额/).fill('20')
  await tap(page, '提现到支付宝')
  await page.getByPlaceholder('请填写您的支付宝账号').fill('13800000001')
  await page.getByPlaceholder('请填写支付宝账号真实姓名').fill('林远')
  sandbox.next({ path: '/shareapi/user/doCashOut', fault: 'late', ms: 1000 })
  await tap(page, '确认并提现')
  // Typed while the request is under way; the field must stay at 20, the amount that was sent.
  await page.getByPlaceholder(/请输入提现金额/).pressSequentially('1')
  await expect(page.getByPlaceholder(/请输入提现金额/)).toHaveValue('20')
  await expectText(page, '已成功发起提现')
  await page.goBack()
  // The cash-out to 支付宝 is still pending, so the form has to turn a second one away.
  await tap(page, '提现')
  await expect(page.getByText('您还有未处理完的提现订单')).toBeVisible()
  await tap(page, '提现记录')
  await expectText(page, '提现中')
})

test('a member who is no distributor is told so and sent to the me tab', async ({ page, openCommunity }) => {
  await openCommunity('packageB/promotion-center/cash-record', { account: '13800000002' })
  await expect(page.getByText('请先成为分销商！').first()).toBeVisible()
  await expectPage(page, 'pages/user/index')
})

test('a member whose application is approved meanwhile gets in from the same page', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('pages/user/index', { account: '13800000002' })
  await tap(page, '推广中心')
  await page.getByRole('checkbox').check()
  await tap(page, '立即申请')
  await expect(page.getByText('申请已提交')).toBeVisible()
  await expect(page.getByRole('dialog')).toBeHidden()

  // Nothing else here approves the application; it has to come about as the world's clock moves
  // on.
  sandbox.world.advance(60_000)
  await tap(page, '推广中心')
  await expectPage(page, 'packageB/promotion-center/index')
})

test('a cash-out that is stored after the member has left its form joins the records', async ({
  page,
  openCommunity,
}) => {
  // Does nothing until the request has been caught, so it must be called after that.
  let store = (): void => {}
  // Holds the request back and leaves its release to the test, which first waits for the open
  // records. The new one thus has to join a list already on the screen.
  await page.route(/withdrawToWallet/, (route) => void (store = () => void route.continue()))
  await openCommunity('packageB/promotion-center/my-profit')
  await tap(page, '提现')
  await page.getByPlaceholder(/请输入提现金额/).fill('12.34')
  await tap(page, '转到钱包余额')
  await tap(page, '确认并提现')
  await page.goBack()
  await tap(page, '提现记录')
  await expectText(page, '提现订单号')
  store()
  await expectText(page, '¥12.34')
})

test('a distributor who has earned nothing yet sees ¥0, and is told so', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  // The sums are null and not 0, and still have to be shown as ¥0.
  const none = { total_income: null, has_income: null, month_income: null }
  sandbox.next({ path: '/shareapi/user/myIncome', body: { msg: 'ok', data: none } })
  await openCommunity('packageB/promotion-center/my-profit')
  await expectText(page, /可提现收益 ¥0/)
  await tap(page, '提现')
  await expect(page.getByText('可提现金额为0')).toBeVisible()

  const data = { out_income: null, out_list: null }
  sandbox.next({ path: '/shareapi/user/cashOutList', body: { msg: 'ok', data } })
  await tap(page, '提现记录')
  // The pattern is tied to the end of the text, so nothing may follow the 0.00 that stands for a
  // null sum.
  await expect(page.getByRole('region', { name: '已提现(元)' })).toContainText(/元\)0\.00$/)
})

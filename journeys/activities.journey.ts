/*
 * Plays through activities, boxes, draws and blessings, in part with two accounts on two pages.
 * The tests open a route with `openCommunity`, act through the shared steps, and check the screen
 * and sometimes the balance in `sandbox.world`. Some change that world directly, to stand for
 * other members who act meanwhile. `sandbox.next` makes the coming answer of one path late or
 * refuses it, and therefore has to precede the tap that sends the request.
 */
import { draws, SAMPLE_DRAWS } from '../sandbox/world/community/boxes'
import { events } from '../sandbox/world/community/events'
import { ledger } from '../sandbox/world/community/ledger'
import { expect, test } from './fixtures'
import { topPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage, expectText, pane, payFromBalance, swipe, tap } from './steps'

test('a member signs up for a fee, and only a verifier checks the certificate in, once', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  const account = ledger(sandbox.world).of('100201')
  account.credit('money', 40_000, { type: 'topUp', info: '充值' })
  // Read after the credit, so that the difference at the end is the payment alone. Amounts are in
  // hundredths: the ¥379 on the screen take 37,900 from the balance.
  const before = account.balance('money')

  await openCommunity('packageC/activity/index', { account: '13800000002' })
  await tap(page, '活动费用')
  await tap(page, '付费')
  await expect(page.getByText('云顶山日出骑行')).toBeHidden()
  await tap(page, /追着晚霞去海边/)
  await tap(page, '立即报名')
  await page.getByLabel('请填写真实姓名').fill('周末')
  // The phone number is still empty, so this submission has to stop at the form.
  await tap(page, '提交')
  await expect(page.getByText('请填写手机号')).toBeVisible()
  await page.getByLabel('领队用它联系你').fill('13800000002')
  await page.getByRole('checkbox', { name: '雨衣' }).check()
  await page.getByRole('switch').tap()
  await expect(page.getByText('¥379')).toBeVisible()
  await tap(page, '提交')
  await payFromBalance(page)
  await tap(page, '查看报名')
  await tap(page, '查看报名凭证')
  const activity = events(sandbox.world)[1]
  // The code exists only once the member has signed up, so it is read from the world. '100201' is
  // the user who belongs to the account 13800000002.
  const code = activity?.enrolled.get('100201')?.code ?? ''
  await expect(page.getByText(code)).toBeVisible()
  await expectText(page, '追着晚霞去海边')
  expect(before - account.balance('money')).toBe(37_900)

  await openCommunity('packageC/activity/verification_sure', { query: { code }, account: '13800000002' })
  await expect(page.getByText('您不是该活动的核销员')).toBeVisible()
  // This page stays open on the certificate while the other one checks it in. Further down it has
  // to turn to 已核销 without being loaded again.
  await openCommunity('packageC/activity/apply_certificate', {
    query: { id: activity?.id ?? '' },
    account: '13800000002',
  })

  await openCommunity('packageC/activity/verification_activity', { page: secondPage })
  await tap(secondPage, '立刻核销')
  const typedCode = secondPage.getByPlaceholder('兑换码')
  await typedCode.fill('12')
  // One second of waiting leaves time to type a third digit while the first two are being checked.
  sandbox.next({ path: '/agapi/event/inspect_code', fault: 'late', ms: 1000 })
  await tap(secondPage, '提交')
  // The page would open with the first two digits and drop this one.
  await typedCode.pressSequentially('3')
  await expect(secondPage.getByText('核销码无效')).toBeVisible()
  await expect(typedCode).toHaveValue('12')
  await tap(secondPage, '扫码核销')
  // The field also takes the whole link that a scan would yield, and the code is found in its
  // query.
  await secondPage
    .getByLabel('也可以输入编码')
    .fill(`https://m.example.com/#/packageC/activity/verification_sure?code=${code}`)
  await tap(secondPage, '完成')
  await expect(secondPage.getByText('雨衣')).toBeVisible()
  await tap(secondPage, '确认核销')
  await expect(secondPage.getByText('核销成功')).toBeVisible()
  await expect(page.getByText('已核销')).toBeVisible()
  // The page still offers the button after the first success, so a repeated check-in has to be
  // turned down by the answer.
  await tap(secondPage, '确认核销')
  await expect(secondPage.getByText('该凭证已核销')).toBeVisible()
})

test('the check-in records show each one once, though somebody checks in meanwhile', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageC/activity/verification_list', { query: { id: 37, status: 2 } })
  // The first records have to be loaded before another is added, or the list would simply begin
  // with the new one.
  await atRest(page)
  const { enrolled } = events(sandbox.world).find(({ id }) => id === 37)!
  // Newest first, and copied before the insertion, so the indexes below keep meaning the old
  // places.
  const records = [...enrolled.values()].toSorted((one, other) => other.check!.time - one.check!.time)
  // Being the newest, this record moves the others down by one: index 19 becomes 20. With pages of
  // 20 cut by position, the second page would begin with the row that ended the first. The member
  // comes from index 29, so that the nickname counted below isn't added by the test itself.
  enrolled.set('new', {
    ...records[29]!,
    code: '7',
    check: { ...records[0]!.check!, time: sandbox.world.now },
  })

  // Listens before the scrolling starts, since a response that arrives earlier than the wait would
  // be missed.
  const nextPage = page.waitForResponse(/get_check_list/)
  const last = page.getByText(`报名用户：${records[19]!.member.nickname}`, { exact: true })
  await expect(async () => {
    // Further down, the list would no longer hold the row.
    if (await last.count()) return
    // Each attempt scrolls to the last row that is rendered at that moment. The short timeout
    // below lets the next attempt follow quickly, as only more scrolling can bring the wanted row.
    await page
      .getByRole('button', { name: /报名用户/ })
      .last()
      .scrollIntoViewIfNeeded()
    await expect(last.first()).toBeVisible({ timeout: 100 })
  }).toPass()
  await nextPage
  await atRest(page)
  await expect(last).toHaveCount(1)
})

test('of two saved activities, the one that was tapped last opens', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageC/activity/my_activity', {
    // Marks all activities as saved by the rider, so that the tab of saved ones offers both that
    // are tapped.
    prepare({ world, rider }) {
      for (const { collected } of events(world)) collected.add(rider.userId)
    },
  })
  await page.getByRole('tab', { name: '我的收藏' }).tap()
  // The delay meets the first tap, so the answer to the second overtakes it. When the late one
  // arrives, it must not open its own activity.
  sandbox.next({ path: '/agapi/event/check_event', fault: 'late', ms: 1500 })
  await pane(page).getByText('云顶山日出骑行').tap()
  await pane(page).getByText('紧急避让与刹车实操课').tap()
  await expectPage(page, 'packageA/post-page/post-page')
  await expectText(page, '紧急避让与刹车实操课')
})

test('the list of activities counts a sign-up at once', async ({ page, sandbox, openCommunity }) => {
  await openCommunity('packageC/activity/index', { account: '13800000002' })
  const activity = page.getByRole('button', { name: /云顶山日出骑行/ })
  // Takes the digits after 已报名: a button that reads “已报名 12” gives 12.
  const countOf = async () => Number(/已报名\s+(\d+)/.exec((await activity.textContent()) ?? '')?.[1])
  const before = await countOf()
  await activity.tap()
  await tap(page, '立即报名')
  await page.getByLabel('请填写真实姓名').fill('周末')
  const phone = page.getByLabel('领队用它联系你')
  await phone.fill('13800000002')
  sandbox.next({ path: '/agapi/event/enroll', fault: 'late', ms: 1000 })
  await tap(page, '提交')
  // The form is on its way for a second, and a digit typed now must not appear, as it wouldn't be
  // part of what was sent.
  await phone.pressSequentially('9')
  await expect(phone).toHaveValue('13800000002')
  await tap(page, '返回')
  await expectPage(page, 'packageA/post-page/post-page')
  // Goes back to the list that was opened at the start. Its count has to include the sign-up
  // without a reload by the test.
  await page.goBack()
  await expectPage(page, 'packageC/activity/index')
  expect(await countOf()).toBe(before + 1)
})

test('a member opens a box, claims its prize, and fills a treasure hunt', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageD/blind-box/index')
  // A link without a box's id leads nowhere.
  await page.evaluate(() => window.__phone?.pages.show('packageD/blind-box/detail'))
  await expect(page.locator('[data-page="packageD/blind-box/detail"]')).toHaveCount(0)
  await expectPage(page, 'packageD/blind-box/index')
  await tap(page, /通勤装备盒/)
  await expectText(page, /领取后包邮发出/)
  await tap(page, '¥39 开启盲盒')
  // Refuses one order only, so the payment fails at first and the retry goes through.
  sandbox.next({ path: '/agapi/box/order', fault: 'refused' })
  await payFromBalance(page)
  await tap(page, '重试')
  await expect(page.getByRole('button', { name: '立即领取' })).toBeVisible()
  await snap(page, 'box opened')
  await tap(page, '立即领取')
  await topPage(page).getByLabel('请输入').fill('周末送')
  // After the refusal the text has to remain in the field, so that the second tap can send the
  // same claim.
  sandbox.next({ path: '/agapi/box/claim_goods', fault: 'refused' })
  await tap(page, '确认领取')
  await expect(page.getByText('系统繁忙，请稍后再试')).toBeVisible()
  await expect(topPage(page).getByLabel('请输入')).toHaveValue('周末送')
  await tap(page, '确认领取')
  await expect(page.getByText('等待卖家发货')).toBeVisible()

  await openCommunity('packageD/blind-box/lucky-gem')
  await tap(page, '头盔蓝牙耳机')
  await tap(page, '20积分夺宝')
  await tap(page, '确定')
  await expect(page.getByText('本次夺宝由')).toBeVisible()
})

test('a course that was drawn from a box is claimed', async ({ page, openCommunity }) => {
  const query = { orderId: SAMPLE_DRAWS.course }
  await openCommunity('packageD/blind-box/course-list', { query })
  await button(page, '领取').first().tap()
  await choose(page, '确定')
  await expectPage(page, 'packageD/blind-box/order-detail')
  await expect(page.getByText('领取成功')).toBeVisible()
})

test('the recent wins show each one once, though somebody wins meanwhile', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity('packageD/blind-box/index')
  const all = draws(sandbox.world)
  // The tenth draw that won goods. It is held as an object and not by its place, which the next
  // line changes.
  const last = all.filter(({ prize }) => prize.goodsId)[9]!
  // A further draw at the front moves the others down by one. With pages of ten cut by position,
  // the tenth win would come again as the first of the second page.
  all.unshift({ ...all.at(-1)!, orderId: 'X700001' })

  const nextPage = page.waitForResponse(/box\/wins/)
  const winner = page.getByText(last.member.nickname, { exact: true })
  await winner.scrollIntoViewIfNeeded()
  await nextPage
  await atRest(page)
  await expect(winner).toHaveCount(1)
})

test('who changes between the boxes and the draws goes back past each of them once', async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageD/blind-box/index')
  // The round trip ends where it began, and a single step back must then leave both pages.
  // Changing between them therefore must not pile up entries in the history.
  for (const [name, route] of [
    ['幸运夺宝', 'packageD/blind-box/lucky-gem'],
    ['超值盲盒', 'packageD/blind-box/index'],
  ] as const) {
    await tap(page, name)
    await expectPage(page, route)
  }
  await page.goBack()
  await expectPage(page, 'pages/index/logging')
})

test('a fortune that was paid through Alipay is read on the return', async ({ page, openCommunity }) => {
  await openCommunity('packageD/blind-box/luck')
  await tap(page, '请填写出生年月')
  // This change is thrown away by the cancel. The date that is confirmed further down comes from
  // the picker as it opens the second time.
  await page.getByRole('spinbutton').first().press('ArrowDown')
  await tap(page, '取消')
  await tap(page, '请填写出生年月')
  await page.getByRole('tab', { name: '农历' }).tap()
  await snap(page, 'lunar calendar')
  await tap(page, '确定')
  await expect(button(page, /农历 1988年/)).toBeVisible()
  await tap(page, '立即测算今日时运')
  await page.getByRole('radio', { name: '支付宝支付' }).check()
  await tap(page, '确认支付')
  await tap(page, '确认付款')
  await expect(page.getByText('正在测算中...')).toBeVisible()
  // The reading follows only after the notice that it is being worked out, so it gets up to ten
  // seconds.
  await expect(page.getByRole('img', { name: /今日时运第\d签/ })).toBeVisible({ timeout: 10_000 })
  await snap(page, 'fortune')
})

test('a blessing reaches the person celebrated and nobody else', async ({
  page,
  secondPage,
  sandbox,
  openCommunity,
}) => {
  const colleague = { page: secondPage, account: '13800000002' }
  await openCommunity('packageD/bless/collect', { ...colleague, query: { type: 4, logId: 1 } })
  const wishes = secondPage.getByLabel('送上美好的祝福:')
  await tap(secondPage, '写给同事')
  await expect(wishes).not.toHaveValue('')
  await tap(secondPage, '表情')
  await secondPage.getByRole('dialog').getByRole('button').nth(3).tap()
  // Matches a bracketed name at the very end with some other character before it, as in
  // “乐[smile]”. The emoji has thus been added to the suggested wish and hasn't replaced it.
  await expect(wishes).toHaveValue(/[^[]\[\w+\]$/)
  // The emoji panel counts as a step in the history, so going back closes it and leaves the card
  // open.
  await secondPage.goBack()
  // The tags have to reach the receiver as plain characters: the last check looks for them in the
  // card's text, where rendered markup would leave only the words.
  await wishes.fill('<b>生日快乐</b>')
  sandbox.next({ path: '/agapi/bless/save_card', fault: 'late' })
  await tap(secondPage, '提交祝福')
  // This would come too late for the card.
  await wishes.pressSequentially('！')
  await expect(wishes).toHaveValue('<b>生日快乐</b>')
  await expect(secondPage.getByText('提交成功')).toBeVisible()
  // Even the colleague who has just written a card may not open the ones received.
  await openCommunity('packageD/bless/receive', { ...colleague, query: { type: 3, logId: 1 } })
  await expect(secondPage.getByText('没有权限')).toBeVisible()

  await openCommunity('packageD/bless/receive', { query: { type: 1, logId: 1 } })
  await expect(page.getByText('收到 14 张贺卡')).toBeVisible()
  // Being in the document is enough, since among 14 cards this one needn't be in view.
  await expect(page.getByRole('article').getByText('<b>生日快乐</b>')).toBeAttached()
})

test("a guest leafs through a festival's blessings, also by swiping over their text", async ({
  page,
  openCommunity,
}) => {
  await openCommunity('packageD/bless/receive', { guest: true, query: { type: 3, logId: 3 } })
  await expect(page.getByText('收到 7 张贺卡')).toBeVisible()
  for (const place of [0, 1]) {
    // Drags 240 px to the left across the text. The first swipe brings up the card at index 0, the
    // second the one at index 1, and a ratio of 1 fails a card that stops halfway.
    await swipe(page, [300, 450], [60, 450])
    await expect(page.getByRole('article').nth(place)).toBeInViewport({ ratio: 1 })
  }
})

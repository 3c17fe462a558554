/*
 * Plays what a rider does about renewals, orders, guides and feedback in the phone app, against a
 * sandbox whose `world` holds the records. A test opens a screen with `openPhone` and then works
 * it by the texts and roles it shows. Where an answer has to fail, come late or hold other data,
 * `sandbox.next` or `page.route` is set up ahead of the step that sends the request. Results are
 * read from the page and, where the number or state of records matters, from `sandbox.world` as
 * well.
 */
import { feedbacks } from '../sandbox/world/feedback'
import { serviceOrders } from '../sandbox/world/serviceOrders'
import { vehicles } from '../sandbox/world/vehicles'
import { expect, test } from './fixtures'
import { showPage } from './openPage'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, expectPage } from './steps'

const SERVICE_TAB = 'pages/home/servePage/servePage'

// Three taps on 立即支付 have to lead to a single order: the first payment is cancelled, the second
// goes through but its result can't be read, and the third finds it paid.
test('an expired service is renewed, after a cancelled payment and a refused status query', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await openPhone('pages/home/userCar/userCar', { situations: ['service expired'] })
  // Counted first, because the check at the end is relative to the orders the world starts with.
  const ordersBefore = serviceOrders(sandbox.world).length
  await button(page, '骑行记录').click()
  await button(page, '立即续费').click()
  await expect(page.getByText('0天', { exact: true })).toBeVisible()

  await page.getByRole('radio', { name: /两年套餐/ }).click()
  // The double click stands for an impatient rider. If both clicks placed an order, the count at
  // the end would be too high.
  await button(page, '立即支付').dblclick()
  await button(page, '确认付款').click()
  await button(page, '取消').click()
  await expect(page.getByText('支付失败')).toBeVisible()

  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  // Queued once the payment sheet has been confirmed and before the wallet's 支付, so that the
  // requests after the payment meet the refusals. The money is then paid while the page can't
  // learn of it.
  for (const path of ['/openApi/orderHeader/queryOrderWx', '/openApi/orderHeader/list'])
    sandbox.next({ path, fault: 'refused' })
  await snap(page, 'in the wallet')
  await button(page, '支付').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await page.goBack()
  await button(page, '立即支付').click()
  await expect(page.getByText('上次的订单已支付成功')).toBeVisible()
  // Two years are 2 × 365 = 730 days, and 729 passes too. The anchors keep a longer number that
  // contains these digits from matching.
  await expect(page.getByText(/^7(29|30)天$/)).toBeVisible()
  expect(serviceOrders(sandbox.world)).toHaveLength(ordersBefore + 1)

  await page.goBack()
  await page.getByRole('button', { name: /\d号/ }).click()
  await expect(page.getByRole('img', { name: '爱车位置' })).toBeVisible()
})

// The route handler plays a slow back-end: it goes on giving the old details until a second after
// the payment.
test('a renewal shows its days, and then its end, though the back-end adds them a moment after the payment', async ({
  page,
  openPhone,
}) => {
  let before = ''
  let addedAt = Infinity
  // Set up before the app opens, so that `before` is filled from the first answer on.
  await page.route(/detailInfoExt/, async (route) => {
    const body = await route.fetch().then((response) => response.text())
    // Until the payment `addedAt` is Infinity, so `before` follows the newest answer and that same
    // answer is served. Afterwards `before` stays frozen at the last details from before the
    // payment.
    if (addedAt === Infinity) before = body
    // With a payment at 10,000 ms, `addedAt` is 11,000: an answer at 10,400 still carries the old
    // days, one at 11,000 the new ones.
    await route.fulfill({ body: Date.now() < addedAt ? before : body })
  })
  await openPhone('pages/home/userCar/carDetail')
  const end = page.getByText(/^有效期至/)
  const endBefore = await end.textContent()
  await end.click()
  const days = await page.getByText(/^\d+天$/).textContent()
  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  // Waits for the wallet first, so that its loading time isn't taken from the second that starts
  // on the next line.
  await button(page, '支付').waitFor()
  // Set before the click: if it came after, a quick request could already show the new days, and
  // the delay would go untested.
  addedAt = Date.now() + 1000
  await button(page, '支付').click()
  await expect(page.getByText('支付成功')).toBeVisible()
  // The assertion retries until the text differs, so it passes once the page has fetched the
  // details again by itself.
  await expect(page.getByText(/^\d+天$/)).not.toHaveText(days ?? '')
  await page.goBack()
  // `end` is a locator, which is looked up anew here, while `endBefore` is the text kept from
  // before the renewal.
  await expect(end).not.toHaveText(endBefore ?? '')
})

test('an order is placed and paid once, though its answers were lost and the app was closed', async ({
  page,
  openPhone,
  sandbox,
}) => {
  const path = '/openApi/orderHeader/saveForDepositAmount'
  const ordersBefore = serviceOrders(sandbox.world).length
  await openPhone('pages/baseInfo/smartService/smartService')
  // Both faults wait for the same path and are used in this order. They have to be queued before
  // the tap that places the order.
  sandbox.next({ path, fault: 'lost' })
  sandbox.next({ path, fault: 'malformed' })
  await button(page, '立即支付').click()
  await expect(page.getByText('获取数据失败')).toBeVisible()

  // The reload drops whatever the page held in memory, so the second attempt has to find its way
  // back to the same order without it.
  await page.reload()
  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  await button(page, '支付').click()
  await expect(page.getByText('支付成功')).toBeVisible()
  // A repeated request that placed a second order would make this `ordersBefore + 2`.
  expect(serviceOrders(sandbox.world)).toHaveLength(ordersBefore + 1)
})

test('an order without an answer, or given up in WeChat, is paid in the list, and the next one is a new one', async ({
  page,
  openPhone,
  sandbox,
}) => {
  // Counts orders that have a `paidAt`, so an order that was placed but not paid doesn't change
  // the number.
  const paid = () => serviceOrders(sandbox.world).filter(({ paidAt }) => paidAt).length
  // Pays in the open sheet and requires exactly one more paid order. Paying an old order again
  // would leave the count as it was and fail here. It returns when the sheet is gone, so that the
  // next step doesn't meet it.
  const pay = async () => {
    const before = paid()
    await button(page, '确认付款').click()
    await button(page, '支付').click()
    // Polled, because the world changes some time after the click.
    await expect.poll(paid).toBe(before + 1)
    await expect(button(page, '确认付款')).toBeHidden()
  }
  await openPhone('pages/baseInfo/smartService/smartService')
  sandbox.next({ path: '/openApi/orderHeader/saveForDepositAmount', fault: 'malformed' })
  await button(page, '立即支付').click()
  await expect(page.getByText('获取数据失败')).toBeVisible()
  await button(page, '购买记录').click()
  await button(page, '去支付').click()
  sandbox.next({ path: '/openApi/orderHeader/list', fault: 'refused' })
  // Starts listening before the payment, since the list may be asked for again before `pay`
  // returns.
  const refused = page.waitForResponse(/orderHeader\/list/)
  await pay()
  // Without this wait, the check below that no error shows could pass before the refusal has
  // arrived.
  await refused
  await expect(button(page, '去支付')).toBeHidden()
  await expect(page.getByText('系统繁忙')).toBeHidden()
  await page.goBack()

  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  await button(page, '取消').click()
  await expect(page.getByText('支付失败')).toBeVisible()
  await button(page, '购买记录').click()
  await button(page, '去支付').click()
  await pay()
  await page.goBack()
  // The order from the list is paid by now, so this tap needs a new one: `pay` fails unless the
  // count rises again.
  await button(page, '立即支付').click()
  await pay()
})

test('who leaves a reservation while its payment is being checked stays where they are', async ({
  page,
  openPhone,
  sandbox,
}) => {
  const list = 'pages/baseInfo/smartService/userOrder'
  const scene = await openPhone(list)
  const messages = { setData: { spuId: '5001', modelId: '5001' } }
  await showPage(page, scene, { app: 'phone', route: 'pages/home/servePage/reverse', example: { messages } })
  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  // Holds the status query for two seconds, which leaves time to close the sheet and leave the
  // page while the payment is still being checked.
  sandbox.next({ path: '/openApi/orderHeader/queryOrderWx', fault: 'late', ms: 2000 })
  await button(page, '支付').click()
  await expect(page.getByText('加载中...')).toBeVisible()
  // The sheet closes first.
  await page.goBack()
  // This second step back leaves the reservation itself.
  await page.goBack()
  await expectPage(page, list)
  // The success is still reported, which also shows that the late answer has arrived.
  await expect(page.getByText('支付成功')).toBeVisible()
  await atRest(page)
  // Checked again after the answer: the first check ran while the query could still be pending,
  // when nothing had yet had cause to move the rider.
  await expectPage(page, list)
})

test('a renewal still serves the vehicle that was chosen, after a reload and an unbinding', async ({
  page,
  openPhone,
  sandbox,
}) => {
  // Looked up at each use, so the same constant checks the choice before and after the reload.
  const chosen = button(page, /^爱车名称 周末去山里/)
  await openPhone('pages/baseInfo/smartService/smartService')
  await button(page, /^爱车名称/).click()
  await button(page, '周末去山里').click()
  await expect(chosen).toBeVisible()
  await page.getByRole('radio', { name: /两年套餐/ }).click()
  await page.reload()
  await expect(chosen).toBeVisible()
  await expect(page.getByRole('radio', { name: /两年套餐/ })).toBeChecked()
  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  await button(page, '支付').click()
  await expect(page.getByText('支付成功')).toBeVisible()
  // Takes the first order as the new one, so the check relies on new orders standing at the front.
  const [order] = serviceOrders(sandbox.world)
  const vehicle = vehicles(sandbox.world).find(order?.carVin ?? '')
  expect([vehicle?.nickName, order?.product.name]).toEqual(['周末去山里', '两年套餐'])

  // Unbinds the vehicle in the world directly, without a request from the app, which has to find
  // out from a later answer. The `if` is there for the type: without a vehicle, the check above
  // has already failed.
  if (vehicle) vehicle.bindUserId = ''
  await button(page, '购买记录').click()
  await button(page, '再次购买').first().click()
  await expect(page.getByText('该车辆已解绑')).toBeVisible()
  await expect(button(page, '立即支付')).toBeHidden()
  await snap(page, 'vehicle gone')
  await button(page, '选择车辆').click()
  await button(page, '追风 500').click()
  await expect(button(page, /^爱车名称 追风 500/)).toBeVisible()
})

test('an order is bought again from the list that a reload of its details leads to', async ({
  page,
  openPhone,
}) => {
  await openPhone('pages/baseInfo/smartService/userOrder')
  await page.getByRole('button', { name: /一年套餐/ }).click()
  await expectPage(page, 'pages/baseInfo/smartService/orderDetail')
  await page.reload()
  // The reload has led to the list, where several orders may offer this button. A click needs a
  // single match, hence `first()`.
  await button(page, '再次购买').first().click()
  await expect(button(page, '立即支付')).toBeVisible()
})

// Two orders are tapped while the code of the question is held back, and the answer has to apply
// to the second.
test('the order that was tapped last is deleted, also if the question was slow to load', async ({
  page,
  openPhone,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  let show = (): void => {}
  // Takes the resolver out of the promise, so that the test decides when the held request goes on.
  // The executor runs at once, so `show` is set before anything calls it.
  const isShown = new Promise<void>((resolve) => (show = resolve))
  let isAsked = false
  await page.route(/assets\/dialogs-/, (route) =>
    isAsked ? isShown.then(() => route.continue()) : route.abort(),
  )
  await openPhone('pages/baseInfo/smartService/userOrder')
  await button(page, '删除').first().waitFor()
  isAsked = true
  await button(page, '删除').first().tap()
  await button(page, '删除').nth(1).tap()
  // Released after both taps, so that neither question could appear before the second order was
  // tapped.
  show()
  await choose(page, '删除')
  await expect(button(page, '删除')).toHaveCount(1)
  // A deleted order stays in the world with a mark. The first has none, so the tap that came first
  // was dropped.
  expect(serviceOrders(sandbox.world).map(({ isDeleted }) => isDeleted)).toEqual([undefined, true])
})

test('a rider whose plans are refused for one vehicle can renew another', async ({
  page,
  openPhone,
  sandbox,
}) => {
  // Queued before the app opens, so it meets the plans of the vehicle shown first. The request for
  // the other vehicle is answered as usual.
  sandbox.next({ path: '/openApi/goodsSku/queryGoodsSkuListByCarModelId', fault: 'refused' })
  await openPhone('pages/baseInfo/smartService/smartService')
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await snap(page, 'plans refused')
  await button(page, /^爱车名称/).click()
  await button(page, '周末去山里').click()
  await expect(button(page, '立即支付')).toBeVisible()
})

test('a guide that fails to load can be opened again', async ({ page, openPhone, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/)
  await openPhone('pages/home/servePage/helpDocList')
  // Makes the first load fail and the second succeed. `unroute` finds the route by the same
  // `requests` function, and it has to run before 重试 is clicked, or the new attempt would be
  // aborted too.
  const openTwice = async (title: string | RegExp, requests: (url: URL) => boolean) => {
    await page.route(requests, (route) => route.abort())
    await button(page, title).click()
    await button(page, '重试').waitFor()
    await page.unroute(requests)
    await button(page, '重试').click()
  }
  await openTwice('手机钥匙怎么用', (url) => url.searchParams.has('t'))
  await expect(page.frameLocator('iframe').getByText(/蓝牙/).first()).toBeVisible()
  await page.goBack()
  await openTwice(/车主手册/, (url) => url.pathname.endsWith('manual.pdf'))
  await expect(page.getByText('1 / 5')).toBeVisible()
})

test('a video that can’t be loaded says so', async ({ page, openPhone, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/)
  await page.route('**/videos/**', (route) => route.abort())
  await openPhone('pages/baseInfo/workOrder/index')
  await button(page, /过减速带时/).click()
  await button(page, 'ride.webm').click()
  await expect(page.getByText('暂时无法播放这段视频')).toBeVisible()
})

test('a search finds guides without an abstract, and a fault code with the number of another guide', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await openPhone('pages/home/servePage/helpDocList')
  // Two rows share the id 7 but differ in kind, and the last has a title and no abstract. A list
  // that told rows apart by id alone could lose or mix up the first two.
  const rows = [
    { id: 7, catalogName: '使用指南', newsAbstract: '冬天怎么养护电瓶' },
    { id: 7, catalogName: '故障码', newsAbstract: 'P0562 电瓶电压过低', newsType: 2 },
    { id: 8, catalogName: '使用指南', title: '雨天怎么骑', newsAbstract: null },
  ]
  const data = { rows, total: 3 }
  // Queued after the page has opened, so that the answer goes to the request that the click on the
  // search box causes.
  sandbox.next({ path: '/openApi/documentsApi/getDocumentsAndFaultList', body: { code: 200, data } })
  await page.getByRole('searchbox').click()
  // An array asks for exactly three articles in this order.
  await expect(page.getByRole('article')).toHaveText([/冬天怎么养护电瓶/, /P0562/, /雨天怎么骑/])
})

test('the vehicle’s details show how far its renewal reaches', async ({ page, openPhone }) => {
  await openPhone('pages/home/userCar/carDetail')
  // Matches by the words before the date, so the same locator still finds the button when the date
  // has changed.
  const service = page.getByRole('button', { name: /有效期至/ })
  const before = (await service.textContent()) ?? ''
  await service.click()
  await button(page, '立即支付').click()
  await button(page, '确认付款').click()
  await button(page, '支付').click()
  await expect(page.getByText('支付成功')).toBeVisible()
  await page.goBack()
  await expect(service).not.toHaveText(before)
})

test('a rider finds a shop, a fault code and the manual', async ({
  page,
  openPhone,
  phone,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/manual\.pdf/)
  await openPhone(SERVICE_TAB)
  await expect(page.getByText('浙江省杭州市').first()).toBeVisible()

  await button(page, '故障码').click()
  await page.getByRole('searchbox').fill('p011')
  // Typed in lower case and marked as the codes are written, in exactly four places.
  await expect(page.locator('mark')).toHaveText(Array<string>(4).fill('P011'))
  await snap(page, 'fault codes')
  await page.goBack()

  await button(page, '车辆说明书').click()
  // Breaks off one download: the next click on the manual gets the whole file, so the failure must
  // not be kept.
  sandbox.next({ path: '/sandbox/files/manual.pdf', fault: 'cut' })
  await button(page, /车主手册/).click()
  await expect(page.getByText('下载失败')).toBeVisible()
  await button(page, '确定').click()
  await button(page, /车主手册/).click()
  await button(page, '下载').click()
  await expect(page.getByText(/下载成功.+manual\.pdf/)).toBeVisible()
  await button(page, '确定').click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.goBack()

  await button(page, '探索全国门店').click()
  await button(page, /家门店/)
    .filter({ visible: true })
    .first()
    .waitFor()
  await page.goBack()

  await button(page, '门店查询').click()
  await button(page, '导航前往').first().click()
  await button(page, '高德地图').click()
  // The address handed to the map app is percent-encoded, so it's decoded before the shop's name
  // is looked for. It's polled because the handover follows the click.
  await expect.poll(() => phone(({ state }) => decodeURIComponent(state.handedOver))).toContain('dname=岚峰')
})

test('a complaint keeps its text and photos when an upload fails', async ({
  page,
  openPhone,
  phone,
  sandbox,
}) => {
  const description = '保养预约后等了两个小时。'
  await openPhone(SERVICE_TAB)
  // Prepares the picker's answer, three files, before the page asks for photos.
  await phone(({ state }) => {
    state.picker = { answer: 'files', files: Array<string>(3).fill('_www/static/img/carModel.png') }
  })
  await button(page, '反馈建议').click()
  await button(page, '提交').click()
  await expect(page.getByRole('alert').getByText('请输入问题描述')).toBeVisible()

  await page.getByRole('radio', { name: '售后服务' }).click()
  await page.getByPlaceholder('请输入问题描述').fill(description)
  await button(page, '添加图片').click()
  await button(page, /相册/).click()
  await expect(button(page, 'carModel.png')).toHaveCount(3)
  // Leaving by mistake loses nothing.
  await button(page, '返回').click()
  await button(page, '反馈建议').click()
  // Refuses one upload. The text and the three photos have to remain for the next attempt.
  sandbox.next({ path: '/openApi/afterSalesFeedback/uploadFile', fault: 'refused' })
  await button(page, '提交').click()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await snap(page, 'upload failed')

  await button(page, '提交').dblclick()
  await expect(button(page, /售后服务.*未处理/)).toBeVisible()
  // Picks out this complaint by its text, as the world may hold others. The list must then have
  // exactly one entry with three images, so neither the failed attempt nor the double click may
  // leave another.
  const saved = feedbacks(sandbox.world).filter(({ form }) => form.problemDescription === description)
  expect(saved).toMatchObject([{ form: { imgs: [{}, {}, {}] } }])
})

test('an addition that is sent after the rider has left its form still changes the list of feedback', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await openPhone('pages/feedback/list')
  await button(page, /建议.*已处理/).click()
  await button(page, '补充反馈').click()
  await page.getByPlaceholder('请输入问题描述').fill('也想按车辆查询。')
  const path = '/openApi/afterSalesFeedback/saveAfterSalesFeedbackReply'
  sandbox.next({ path, fault: 'late', ms: 2000 })
  const sending = page.waitForRequest(`**${path}*`)
  await button(page, '提交').click()
  // Goes back once the request is on its way. Leaving earlier could test a form that was never
  // sent.
  await sending
  await page.goBack()
  await page.goBack()
  // The list is already open when the answer comes after two seconds, so the state has to change
  // in place.
  await expect(button(page, /建议.*处理中/)).toBeVisible()
})

test('a reply shows in the conversation that is open, and counts as read', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await openPhone('pages/feedback/list')
  await button(page, /建议.*已处理/).click()
  await button(page, '补充反馈').click()
  await page.getByPlaceholder('请输入问题描述').fill('也想按车辆查询。')
  await button(page, '提交').click()
  // Starts listening before the reply is waited for, since the page may report it as read as soon
  // as it shows.
  const isRead = page.waitForResponse('**/afterSalesFeedback/read*')
  await expect(page.getByText('补充信息已收到')).toBeVisible()
  await isRead
  const asked = feedbacks(sandbox.world).at(-1)!
  // A reading recorded before the reply came would have an earlier time than the last message and
  // fail.
  expect(asked.readAt).toBeGreaterThan(asked.conversation.at(-1)!.time)
})

test('the service tab counts the replies until they are read', async ({ page, openPhone }) => {
  await openPhone(SERVICE_TAB)
  // The count is part of the button's name, with or without a space. Once the replies are read,
  // the name has to be the bare words, which the anchors below make sure of.
  await button(page, /^1 ?反馈记录$/).click()
  await button(page, /车辆问题/).click()
  await expect(page.getByText('客服回复')).toBeVisible()
  await page.goBack()
  await page.goBack()
  await expect(button(page, /^反馈记录$/)).toBeVisible()
})

test('the page stays where it is when another configuration is chosen', async ({
  page,
  openPhone,
  sandbox,
}) => {
  await page.setViewportSize({ width: 320, height: 568 })
  await openPhone('pages/home/servePage/allModels', { guest: true })
  await page.getByRole('button', { name: /32,800/ }).tap()
  await expect(page.getByText('轻装上阵')).toBeVisible()
  const configuration = page.getByRole('radio', { name: '旅行版' })
  await page.getByText('轻装上阵').scrollIntoViewIfNeeded()
  await atRest(page)
  // The box is measured from the edge of the window, so scrolling and a change of height above it
  // both show up. The page has to be at rest first.
  const place = await configuration.boundingBox()

  // The delay makes a moment in which the old text is gone and the new one isn't there yet. The
  // place is compared in that moment and again after the new text.
  sandbox.next({ path: '/openApi/documentsApi/getDocumentsByModelId', fault: 'late', ms: 1000 })
  // Not a tap: if the browser has to try it again, it scrolls the page itself.
  await configuration.dispatchEvent('click')
  await expect(page.getByText('轻装上阵')).toHaveCount(0)
  expect(await configuration.boundingBox()).toEqual(place)
  await expect(page.getByText('说走就走')).toBeAttached()
  expect(await configuration.boundingBox()).toEqual(place)
})

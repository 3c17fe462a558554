/*
 * Walks through the community's home page as a member does: its tabs, followed posts, channels,
 * livestreams, adverts, search, videos, and what happens without a network. The tests set up a
 * state or a fault in the sandbox, act by touch, and check what the open pane shows. Many of them
 * are about timing: an answer is made late, the member moves on, and the answer must not disturb
 * the new place. Waits for a response are therefore set up before the step that causes it, and
 * atRest comes before a check that something did not appear.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { atRest } from './rest'
import { snap } from './sheets/snap'
import { button, choose, logInAgain, pane, swipe, tap } from './steps'

const HOME = 'pages/index/index'
const TOWN = { latitude: 30.255, longitude: 120.167 }

const openTab = (page: Page, name: string) => page.getByRole('tab', { name, exact: true }).tap()

test('a member reads through the tabs, and each keeps its place', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(HOME)
  // A locator is looked up anew at each use, so this means the first post of whichever tab is open
  // at that moment.
  const first = pane(page).getByRole('article').first()
  await expect(first).toBeVisible()
  await swipe(page, [340, 500], [40, 500])
  await expect(page.getByRole('tab', { name: '关注', selected: true })).toBeVisible()

  const dots = pane(page).getByRole('img', { name: '有新动态' })
  await expect(dots.first()).toBeVisible()
  await snap(page, 'following')
  const count = await dots.count()
  await dots.first().tap()
  await expect(page.getByRole('dialog').getByRole('article').first()).toBeVisible()
  await snap(page, 'one member')
  await page.evaluate(() => history.back())
  // Exactly one dot goes, that of the member whose posts were opened.
  await expect(dots).toHaveCount(count - 1)

  // Strikes the first load of the tab opened next, which then offers a retry.
  sandbox.next({ path: '/agapi/Channel/getChannelDataList', fault: 'refused' })
  await openTab(page, '摩旅')
  await pane(page).getByRole('button', { name: '重试' }).tap()
  const top = await first.innerText()
  await swipe(page, [180, 200], [180, 600])
  // The text was read with innerText, so it has to be compared with innerText. The default,
  // textContent, can differ in blanks alone and would let this pass without a new post.
  await expect(first).not.toHaveText(top, { useInnerText: true })
  const list = pane(page).locator('.feed-pane')
  // Leaves a mark far from the top. The later checks ask for more than 400, not for exactly 600,
  // so a small shift is allowed.
  await list.evaluate((element) => element.scrollTo(0, 600))

  // Pairs each tab with a text from its content, since a selected tab alone doesn't prove that the
  // content came.
  for (const [name, shown] of Object.entries({ 版块: '推荐版块', 热榜: '全部话题', 直播: '观看回放' })) {
    await openTab(page, name)
    await expect(pane(page).getByText(shown)).toBeVisible()
    await snap(page, name)
  }
  // Permission and position have to be there before the tab opens and asks for them.
  await page.context().grantPermissions(['geolocation'])
  await page.context().setGeolocation(TOWN)
  await openTab(page, '同城')
  // The tab was opened as 同城, but once the position is known the selected tab names the town.
  await expect(page.getByRole('tab', { name: /杭州/, selected: true })).toBeVisible()
  await expect(first).toBeVisible()

  await openTab(page, '摩旅')
  await expect.poll(() => list.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(400)
  await page.getByRole('button', { name: '发布', exact: true }).tap()
  await expect(page.getByRole('dialog').getByRole('button', { name: '动态' })).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(page.getByRole('dialog')).toBeHidden()
  await page.getByRole('button', { name: '我的 山野的风' }).tap()
  await expect(page).toHaveURL(/pages\/user\/index$/)
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page.getByRole('tab', { name: '摩旅', selected: true })).toBeVisible()
  await expect.poll(() => list.evaluate(({ scrollTop }) => scrollTop)).toBeGreaterThan(400)
})

test('a reader who follows somebody new stays far down among the followed posts', async ({
  page,
  openCommunity,
}) => {
  await openCommunity(HOME)
  await openTab(page, '关注')
  const list = pane(page).locator('.feed-pane')
  const place = () => list.evaluate(({ scrollTop }) => scrollTop)
  // Each attempt scrolls to the end as it is then, which lets the list load more and grow, until
  // the place lies beyond 12,000 pixels.
  await expect(async () => {
    await list.evaluate((element) => element.scrollTo(0, element.scrollHeight))
    expect(await place()).toBeGreaterThan(12_000)
  }).toPass()
  const before = await place()

  // Opened through the app's own handle, the member's page covers the list without a tap that
  // might scroll it first.
  await page.evaluate(() => window.__phone?.pages.show('packageA/ucard/ucard?id=200004'))
  await tap(page, '关注')
  await expect(button(page, '已关注')).toBeVisible()
  const renewed = page.waitForResponse(/indexThread/)
  await page.goBack()
  await renewed
  await atRest(page)
  // Posts of the newly followed member may be added above, so the place may grow but must not fall
  // back.
  expect(await place()).toBeGreaterThanOrEqual(before)
})

test('whoever has followed somebody is not told of nobody when the posts fail to load', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(HOME, { account: '13800000003' })
  await openTab(page, '关注')
  await expect(pane(page).getByText('还没有关注的车友')).toBeVisible()
  await page.evaluate(() => window.__phone?.pages.show('packageA/ucard/ucard?id=200004'))
  await tap(page, '关注')
  await atRest(page)

  sandbox.next({ path: '/agapi/com/indexThread', fault: 'refused' })
  await page.goBack()
  const retry = pane(page).getByRole('button', { name: '重试' })
  await retry.waitFor()
  // The delay opens a gap between the moment the retry button goes and the moment the posts come,
  // in which a wrong hint could show.
  sandbox.next({ path: '/agapi/com/indexThread', fault: 'late', ms: 1000 })
  await retry.tap()
  await retry.waitFor({ state: 'hidden' })
  // Counts once, at this moment. A waiting check would go on until the posts have replaced the
  // hint, and so miss it.
  expect(await pane(page).getByText('还没有关注的车友').count()).toBe(0)
  await expect(pane(page).getByRole('article').first()).toBeVisible()
})

test('who was logged out meanwhile can log in from the followed posts, and then sees them', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(HOME)
  // The login lapses after the page has opened as a member's, so the page learns of it from a
  // request.
  sandbox.situation('login lapsed')
  await openTab(page, '关注')
  await pane(page).getByRole('button', { name: '去登录' }).tap()
  await logInAgain(page, sandbox)
  await expect(pane(page).getByRole('article').first()).toBeVisible()
})

test('a chosen channel opens though a change to the channels is still being saved', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(HOME)
  await tap(page, '编辑频道')
  await tap(page, '编辑')
  // The save takes two seconds, and the channel is tapped well before it is done.
  sandbox.next({ path: '/agapi/Channel/saveChannelList', fault: 'late', ms: 2000 })
  await tap(page, '移除视频')
  await tap(page, '完成')
  await tap(page, '同城')
  await expect(page.getByRole('tab', { name: '视频' })).toHaveCount(0)
  await expect(page.getByRole('tab', { name: '同城', selected: true })).toBeVisible()
})

test('a login leads back to the channel that shows since the channels were changed', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(HOME)
  await openTab(page, '摩旅')
  await tap(page, '编辑频道')
  await tap(page, '编辑')
  await tap(page, '移除视频')
  await tap(page, '完成')
  await page.goBack()
  // 摩旅 was open before the change, and with one channel fewer 改装 is selected. The login must lead
  // back here, not to the channel that was open first.
  const shown = page.getByRole('tab', { name: '改装', selected: true })
  await expect(shown).toBeVisible()

  sandbox.situation('login lapsed')
  await pane(page).getByRole('button', { name: /^点赞/ }).first().tap()
  await logInAgain(page, sandbox)
  await expect(shown).toBeVisible()
})

test('a livestream that has ended meanwhile offers its replay, which doesn’t open on a return from another page', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  const room_info = [{ roomid: 3, name: '新头盔开箱', live_status: 102 }]
  // Replaces one answer. The tab's next opening asks again and gets the sandbox's own list, where
  // the replay is on offer.
  sandbox.next({ path: '/agapi/weixin/get_live_info', body: { code: 200, msg: 'ok', data: { room_info } } })
  await openCommunity(HOME)
  await openTab(page, '直播')
  await expect(pane(page).getByText('未开始')).toHaveCount(1)
  await openTab(page, '热榜')
  await openTab(page, '直播')
  await expect(button(page, '观看回放')).toBeVisible()

  // The replay's answer comes a second late, when another page already covers the tab. It must not
  // open a dialog there, nor after the return.
  sandbox.next({ path: '/agapi/weixin/getLiveReplayList', fault: 'late', ms: 1000 })
  await tap(page, '观看回放')
  await page.evaluate(() => window.__phone?.pages.show('packageA/ucard/ucard?id=200004'))
  await atRest(page)
  await page.goBack()
  await atRest(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('the poster of a livestream comes although the menu of another was opened and closed', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  await openCommunity(HOME)
  await openTab(page, '直播')
  sandbox.next({ path: '/agapi/weixin/getLiveShare', fault: 'late', ms: 2000 })
  // Room 0 gets 分享, which asks for the poster, and room 1 gets 取消. With two seconds of delay, the
  // second menu comes and goes while the first room's poster is still on its way.
  for (const [room, entry] of ['分享', '取消'].entries()) {
    await button(page, '更多').nth(room).tap()
    await choose(page, entry)
    await expect(page.getByRole('dialog')).toBeHidden()
  }
  await expect(page.getByRole('dialog').getByRole('img')).toBeVisible()
})

test('a position that never comes interrupts nobody on another page', async ({ page, openCommunity }) => {
  await page.context().grantPermissions(['geolocation'])
  // The clock is replaced before the page opens, so that the app's timers run on it from the
  // start.
  await page.clock.install()
  await openCommunity(HOME)
  // The permission is granted but neither callback is ever called, so the app gets no position and
  // no error.
  await page.evaluate(() => (navigator.geolocation.watchPosition = () => 0))
  await openTab(page, '同城')
  await expect(page.getByText('正在定位')).toBeVisible()
  await page.evaluate(() => window.__phone?.pages.show('packageA/ucard/ucard?id=200004'))
  // Eleven seconds pass on the page's clock without the test waiting for them.
  await page.clock.runFor(11_000)
  await atRest(page)
  await expect(page.getByRole('dialog')).toHaveCount(0)
})

test('adverts cover the page until closed, and stand between posts', async ({
  page,
  sandbox,
  openCommunity,
}) => {
  sandbox.situation('community adverts')
  await openCommunity(HOME)
  await expect(page.getByRole('button', { name: '关闭广告' })).toBeVisible()
  await snap(page, 'opening advert')
  await page.getByRole('button', { name: '关闭广告' }).tap()
  await expect(page.getByRole('dialog')).toBeHidden()
  await pane(page)
    .locator('.feed-pane')
    .evaluate((element) => element.scrollTo(0, 900))
  await expect(page.getByTitle('广告').first()).toBeInViewport()
  // The end of the address tells an advert between posts from the one that covered the page.
  await expect(page.getByTitle('广告').first()).toHaveAttribute('src', /unit=feed$/)
  await snap(page, 'advert between posts')
})

test('a search word arrives whole, and finds every kind', async ({ page, openCommunity }) => {
  await openCommunity(HOME)
  await page.getByRole('button', { name: /大家都在搜/ }).tap()
  const field = page.getByRole('searchbox').last()
  // In an unescaped address, & would end the word after R and # would cut off the rest, so a whole
  // word proves that it was encoded.
  await field.fill('R&B #1=好')
  await field.press('Enter')
  await expect(page.getByText('没有找到相关内容')).toBeVisible()
  await expect(field).toHaveValue('R&B #1=好')

  await field.fill('骑')
  await field.press('Enter')
  await expect(pane(page).getByRole('heading', { name: '用户' })).toBeVisible()
  for (const name of ['帖子', '问答', '版块', '用户', '话题', '活动', '商品', '专栏']) {
    // Home has a 版块 tab too, so the last match is taken.
    await page.getByRole('tab', { name }).last().tap()
    await expect(pane(page).getByText(/骑/).first()).toBeVisible()
    await snap(page, name)
  }

  // Another word is searched for where the member was looking.
  await field.fill('头盔')
  await field.press('Enter')
  await expect(page.getByRole('tab', { name: '专栏' })).toHaveAttribute('aria-selected', 'true')
})

test('a member swipes through ten videos and comments on one', async ({ page, openCommunity }) => {
  await openCommunity(HOME)
  await openTab(page, '视频')
  await expect(pane(page).getByRole('article').first()).toBeVisible()
  await snap(page, 'video tab')
  await pane(page).getByRole('link').first().tap()
  // Slides other than the current one are inert, so this locator moves on with each swipe.
  const slide = page.locator('.video-slide:not([inert])')
  const seen = new Set<string>()

  while (seen.size < 10) {
    await expect(slide).toBeInViewport({ ratio: 0.99 })
    await expect(slide.locator('video')).toHaveJSProperty('paused', false)
    const caption = await slide.innerText()
    // A caption seen before means that the swipe led back or nowhere, and fails the test instead
    // of looping on.
    expect(seen).not.toContain(caption)
    seen.add(caption)
    await swipe(page, [180, 550], [180, 100])
    // Without this wait the next round could read the old caption again and take it for a repeat.
    await expect(slide).not.toHaveText(caption, { useInnerText: true })
  }
  const isPlaying = await page
    .locator('video')
    .evaluateAll((all: HTMLVideoElement[]) => all.map(({ paused }) => !paused))
  // Ten videos have been shown, but few may stay in the document, and two must never play at once.
  expect(isPlaying.length).toBeLessThanOrEqual(3)
  expect(isPlaying.filter(Boolean).length).toBeLessThanOrEqual(1)

  await page
    .getByRole('button', { name: /^评论 / })
    .last()
    .tap()
  const sheet = page.getByRole('dialog', { name: '评论' })
  await sheet.getByRole('button', { name: '我有话要说...' }).tap()
  await page.getByRole('textbox').fill('这段路我也骑过')
  await page
    .getByRole('button', { name: /^发[送布表]$/ })
    .last()
    .tap()
  await expect(sheet.getByText('这段路我也骑过')).toBeVisible()
  await snap(page, 'comments')
})

test('pictures that got lost on the way come with the next pull', async ({
  page,
  openCommunity,
  expectedErrors,
}) => {
  // Aborted requests log this error, so it is announced before the first one can happen.
  expectedErrors.push(/ERR_FAILED/)
  const pictures = '**/sandbox/pictures/**'
  await page.route(pictures, (route) => route.abort())
  await openCommunity(HOME)
  const missing = page.locator('.agr-img-container.failed')
  await expect(missing.first()).toBeVisible()
  // The way has to be free before the pull, or the pictures would fail a second time.
  await page.unroute(pictures)
  await swipe(page, [180, 250], [180, 700])
  await expect(missing).toHaveCount(0)
})

test('what was tapped without a network opens when it returns', async ({
  page,
  context,
  openCommunity,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_INTERNET_DISCONNECTED/)
  await openCommunity(HOME)
  await expect(pane(page).getByRole('article').first()).toBeVisible()

  await context.setOffline(true)
  await page.getByRole('button', { name: '发布', exact: true }).tap()
  await expect(page.getByText('请检查网络后重试')).toBeVisible()
  // A tap that can't be served yet leaves the posts where they are, and the dialog opens later
  // without a second tap.
  await expect(pane(page).getByRole('article').first()).toBeInViewport()
  await context.setOffline(false)
  await expect(page.getByRole('dialog')).toBeVisible()
  await page.goBack()

  await context.setOffline(true)
  await pane(page).getByRole('button', { name: '商城' }).tap()
  // Here a whole page is missing, so the member gets a retry and a way back. Neither is tapped:
  // the shop opens by itself once the network returns.
  await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
  await expect(page.getByRole('button', { name: '返回' })).toBeVisible()
  await context.setOffline(false)
  await expect(page.getByText('限时秒杀').first()).toBeVisible()
})

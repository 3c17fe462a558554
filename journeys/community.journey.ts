/*
 * Checks the community as the phone shows it, in an iframe within a page of its own: logging in
 * and out, stepping back, keeping drafts, and showing documents and pages from outside. Most tests
 * log in on the phone first and then act either on the phone's page or, through inCommunity,
 * inside the frame. The two sides share the browser's history and storage, so a step back or a
 * logout on one side is checked for its effect on the other. Faults are queued in the sandbox just
 * before the step that should meet them.
 */
import type { Page } from '@playwright/test'
import { uploads } from '../sandbox/world/uploads'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { expect, test } from './fixtures'
import { expectRiderToStay } from './foreignSite'
import { logIn } from './logIn'
import { expectAttacksToFail, OUTSIDE, REFUSALS, serveOutsidePage } from './outsidePage'
import { trusting } from './prepare'
import { atRest } from './rest'
import { expectPage, tap } from './steps'

/**
 * Resolved at each use, so it outlives a reload of the frame, but it expects a single iframe in
 * the page.
 */
const inCommunity = (page: Page) => page.frameLocator('iframe')

/** Waits until the community's frame shows the route. */
async function expectRoute(page: Page, route: string): Promise<void> {
  // Takes the last frame for the community's. While there is no iframe, this is the page itself,
  // whose address lacks the path, so the poll goes on waiting. The route is matched as a part of
  // the address, so a query may follow it.
  const address = () => page.frames().at(-1)?.url() ?? ''
  await expect.poll(address, { timeout: 15_000 }).toContain(`/hybrid/html/cmty/index.html#/${route}`)
}

/** The community's session, as its storage holds it. */
const session = (page: Page) =>
  page.evaluate(() =>
    Object.entries(localStorage)
      .filter(([key]) => key.startsWith('web:'))
      .join('\n'),
  )

test('a rider opens the community, after a failure too, and is logged in there', async ({
  page,
  sandbox,
}) => {
  await logIn(page)
  sandbox.next({ path: '/openApi/agr/getAutoLoginUrl', fault: 'refused' })
  await tap(page, '社区')
  await expect(inCommunity(page).getByText('加载失败，请检查网络是否正常再重新尝试！')).toBeVisible()

  await inCommunity(page).getByRole('button', { name: '重新加载' }).tap()
  await expectRoute(page, 'pages/index/index')
  // Read from the phone's page although the community runs in the frame: both have one origin and
  // therefore one localStorage.
  expect(await session(page)).toContain('山野的风')
})

test('back leads out of the community to the page that opened it', async ({ page, sandbox }) => {
  await logIn(page)
  await tap(page, '我的')
  await page.getByRole('button', { name: /粉丝/ }).tap()
  await expectRoute(page, 'packageA/ucenter-list/page-fans')

  await page.evaluate(() => history.back())
  await expect(page.locator('iframe')).toHaveCount(0)

  await page.getByRole('button', { name: /收藏/ }).tap()
  await expectRoute(page, 'packageA/ucenter-list/page-collect')
  await inCommunity(page).getByRole('button', { name: '返回' }).last().tap()
  await expect(page.locator('iframe')).toHaveCount(0)

  sandbox.next({ path: '/commonapi/User/userWebsiteAutoLogin', fault: 'refused' })
  await page.getByRole('button', { name: /粉丝/ }).tap()
  await expect(inCommunity(page).getByText('系统繁忙，请稍后再试').first()).toBeVisible()
  await inCommunity(page).getByRole('button', { name: '返回' }).tap()
  await expect(page.locator('iframe')).toHaveCount(0)
  await expect(page.getByRole('button', { name: /粉丝/ })).toBeVisible()
})

test('whoever gives up a login that fails in the tab gets to the home page', async ({ page, sandbox }) => {
  await logIn(page)
  await tap(page, '社区')
  const community = inCommunity(page)
  const member = community.getByRole('button', { name: '我的 山野的风' })
  await expect(member).toBeVisible()
  // Replacing the address leaves no history entry for the home page, so the back button further
  // down can't simply return to it.
  await community.locator('body').evaluate(() => location.replace('#/packageA/ucenter-list/page-fans'))
  const body = { code: 400, msg: 'error', data: { info: '请先登录', need_login: 1 } }
  sandbox.next({ path: '/agapi/user/follow', body })
  // Two answers work together: follow says that a login is needed, and the login this starts is
  // refused. They are queued once the member is visible, or the first login could use up the
  // refusal.
  sandbox.next({ path: '/commonapi/User/userWebsiteAutoLogin', fault: 'refused' })
  await community.getByRole('button', { name: '关注', exact: true }).first().tap()
  await expect(community.getByRole('button', { name: '重试' })).toBeVisible()
  await community.getByRole('button', { name: '返回' }).tap()
  await expect(member).toBeVisible()
})

test('a guest who gives up the login gets back to the tab', async ({ page, openPhone }) => {
  await openPhone('pages/home/userPage/userPage', { guest: true })
  await tap(page, /粉丝/)
  // Names the pages in the order of leaving them: the login lies above webview2, so it takes two
  // steps back to reach the tab.
  for (const route of ['pages/login/enterLogin', 'pages/webview/webview2']) {
    await expectPage(page, route)
    await tap(page, '返回')
  }
  await expectPage(page, 'pages/home/userPage/userPage')
})

test('a short look at the fans logs nobody out of the community', async ({ page, sandbox }) => {
  await logIn(page)
  await tap(page, '社区')
  const member = inCommunity(page).getByRole('button', { name: '我的 山野的风' })
  await expect(member).toBeVisible()

  await tap(page, '我的')
  sandbox.next({ path: '/commonapi/User/userWebsiteAutoLogin', fault: 'late', ms: 5000 })
  const login = page.waitForRequest(/userWebsiteAutoLogin/)
  await page.getByRole('button', { name: /粉丝/ }).tap()
  // The login has to be under way when the rider leaves. Its answer is held back for 5 seconds, so
  // the page that asked for it is left before it comes.
  await login
  await page.evaluate(() => history.back())

  await tap(page, '社区')
  await member.tap()
  await expect(inCommunity(page).getByRole('button', { name: /粉丝/ })).toBeVisible()
  expect(await session(page)).toContain('山野的风')
})

test('the phone logs its rider in again, also after the community’s cache was cleared', async ({ page }) => {
  await logIn(page)
  await tap(page, '社区')
  const community = inCommunity(page)
  const member = community.getByRole('button', { name: '我的 山野的风' })
  await expect(member).toBeVisible()
  await community.locator('body').evaluate(() => location.replace('#/packageA/set/set'))
  // The second clearing meets a cache that is already cleared, and the logout comes last. Waiting
  // until the dialog is hidden keeps the next 确定 from hitting the old one.
  for (const name of ['清除缓存', '清除缓存', '退出登录']) {
    await community.getByRole('button', { name, exact: true }).tap()
    await community.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
    await expect(community.getByRole('dialog')).toBeHidden()
  }
  await community.getByRole('button', { name: '登录', exact: true }).tap()
  await expect(member).toBeVisible()
})

test('a link to the phone’s page of the community logs nobody out', async ({ page }) => {
  await logIn(page)
  // Encoded so that the inner route's ? and = stay part of pageRoute. The route carries
  // user_token=not_login, and the member's name shows that the login held all the same.
  const logout = encodeURIComponent('/pages/auto-login/auto-login?user_token=not_login')
  await page.goto(`/#/pages/webview/webview2?pageRoute=${logout}`)
  await expect(inCommunity(page).getByRole('button', { name: '我的 山野的风' })).toBeVisible()
})

test('a foreign site logs nobody in or out', async ({ page, sandbox }) => {
  await logIn(page)
  await expectRiderToStay(page, sandbox)
})

test('a tapped alarm leads to the vehicle, also from a picture in full size', async ({ page, phone }) => {
  await logIn(page)
  await tap(page, '社区')
  await inCommunity(page).getByRole('button', { name: /图片/ }).first().tap()
  // Looked for in the phone's page, as the full-size picture is drawn outside the frame. It has to
  // close when the alarm leads elsewhere.
  const picture = page.locator('.van-image-preview')
  await expect(picture).toBeVisible()
  await phone(({ receivePush }) => receivePush({ title: '震动报警', content: '爱车有震动', payload: {} }))
  await page.getByText('爱车有震动').click()
  await expect(page.getByRole('heading', { name: '追风 500' })).toBeVisible()
  await expect(picture).toBeHidden()
})

test('the phone’s back key asks before a text is left behind', async ({ page }) => {
  await logIn(page)
  await tap(page, '社区')
  await inCommunity(page).getByRole('button', { name: '发布', exact: true }).tap()
  await inCommunity(page).getByRole('button', { name: '动态' }).tap()
  await inCommunity(page).getByPlaceholder('分享这一刻的想法').fill('写到一半')

  await page.evaluate(() => history.back())
  await inCommunity(page).getByRole('button', { name: '不保存' }).tap()
  await expectRoute(page, 'pages/index/index')
})

test('back leads from a payment page into the community, also once it has closed a dialog there', async ({
  page,
}) => {
  await logIn(page)
  await tap(page, '社区')
  await inCommunity(page).getByRole('button', { name: '发布', exact: true }).tap()
  const dialog = inCommunity(page).getByRole('dialog')
  await expect(dialog).toBeVisible()
  await page.evaluate(() => history.back())
  await expect(dialog).toBeHidden()

  // A move inside the frame adds a step to the history it shares with the phone's page, so
  // history.back() out there brings the community back. The dialog closed before must not disturb
  // this.
  const payment = page.waitForEvent('framenavigated', (frame) => frame.url().endsWith('/sandbox/blank'))
  await inCommunity(page)
    .locator('body')
    .evaluate(() => location.assign('/sandbox/blank'))
  await payment
  await atRest(page)
  await page.evaluate(() => history.back())
  await expectRoute(page, 'pages/index/index')
})

test('a lapsed session costs nothing of a post', async ({ page, sandbox }) => {
  const text = inCommunity(page).getByPlaceholder('分享这一刻的想法')
  const write = async () => {
    await logIn(page)
    await tap(page, '社区')
    await inCommunity(page).getByRole('button', { name: '发布', exact: true }).tap()
    await inCommunity(page).getByRole('button', { name: '动态' }).tap()
  }
  await write()
  await text.fill('写到一半')
  // The draft lies in the same storage that session() reads. If the login lapsed before it was
  // stored, there would be nothing to restore.
  await expect.poll(() => session(page)).toContain('写到一半')

  sandbox.situation('login lapsed')
  // No tap follows the lapse, so the app has to notice it by itself, hence the long wait.
  await expect(page.getByRole('button', { name: '登 录' })).toBeVisible({ timeout: 30_000 })
  await write()
  await expect(text).toHaveValue('写到一半')
})

test('a picker that a new login comes back to leads on to its editor', async ({ page, sandbox }) => {
  const text = inCommunity(page).getByPlaceholder('分享这一刻的想法')
  await logIn(page)
  await tap(page, '社区')
  await inCommunity(page).getByRole('button', { name: '发布', exact: true }).tap()
  await inCommunity(page).getByRole('button', { name: '动态' }).tap()
  await text.fill('写到一半')
  const body = { code: 400, msg: 'error', data: { info: '请先登录', need_login: 1 } }
  // Answers the topic picker's request as if nobody were logged in. After 去登录 the rider must end
  // up in the editor with the text intact, not remain in the picker.
  sandbox.next({ path: '/agapi/com/sendTopic', body })
  await inCommunity(page).getByRole('button', { name: '参与话题' }).tap()
  await inCommunity(page).getByRole('button', { name: '去登录' }).tap()
  await expect(text).toHaveValue('写到一半')
})

test('who logs out leaves nothing to the next rider', async ({ page, sandbox }) => {
  await logIn(page)
  await tap(page, '社区')
  await expectRoute(page, 'pages/index/index')

  // Leaves the community's tab first, so its storage must be emptied even though the logout
  // happens outside it.
  await tap(page, '爱车')
  sandbox.situation('login lapsed')
  await expect(page.getByRole('button', { name: '登 录' })).toBeVisible({ timeout: 30_000 })
  expect(await session(page)).toBe('')

  await page.goto('/#/pages/webview/webview1')
  await page.waitForURL(/enterLogin$/)
  await page.evaluate(() => history.back())
  await expect(page.getByText('登录后进入社区')).toBeVisible()
  await expect(page.locator('iframe')).toHaveCount(0)

  await logIn(page, '13800000002')
  await tap(page, '社区')
  await expectRoute(page, 'pages/index/index')
  expect(await session(page)).toContain('周末骑士')
  expect(await session(page)).not.toContain('山野的风')
})

for (const route of ['webview', 'webviewFull']) {
  test(`a link can't make ${route} show another site`, async ({ page }) => {
    await serveOutsidePage(page)
    await logIn(page)
    // Both the address and the title come from the link. The app is expected to open no frame for
    // them and to end at userCar.
    await page.goto(`/#/pages/webview/${route}?url=${OUTSIDE}&title=登录`)
    await expect(page).toHaveURL(/userCar$/)
    await expect(page.locator('iframe')).toHaveCount(0)
  })
}

test('back from a web page stays in the app, also once it has closed a page above', async ({
  page,
  phone,
  openPhone,
}) => {
  const body = '<a href="/outside/next">next</a>'
  await page.route('**/outside/*', (route) => route.fulfill({ contentType: 'text/html', body }))
  const report = 'pages/webview/webviewFull'
  await openPhone(report, { query: ({ origin }) => ({ url: `${origin}/outside/first` }) })
  await phone(({ pages }) => pages.show('pages/baseInfo/smartService/userOrder'))
  await page.evaluate(() => history.back())
  await expectPage(page, report)
  const next = page.waitForResponse('**/outside/next')
  await page.frameLocator('iframe').getByText('next').tap()
  await next
  await atRest(page)
  // The link followed in the frame added a history step of its own, so one step back may not be
  // enough. The block goes back, gives userCar a second to show, and repeats both until it does.
  await expect(async () => {
    await page.evaluate(() => history.back())
    await expect(page).toHaveURL(/userCar$/, { timeout: 1000 })
  }).toPass()
  await atRest(page)
  await expect(page).toHaveURL(/userCar$/)
})

test('an uploaded drawing runs no script when it is opened', async ({ page, sandbox, expectedErrors }) => {
  expectedErrors.push(/sandboxed/)
  const svg = `<svg xmlns="http://www.w3.org/2000/svg"><text y="20">harmless</text>
    <script>document.querySelector('text').textContent = 'ran'</script></svg>`
  await page.goto(uploads(sandbox.world).keep(new File([svg], 'drawing.svg', { type: 'image/svg+xml' })))
  // The script would have turned harmless into ran. The browser reports a script it blocks as an
  // error, which is why /sandboxed/ is expected.
  await expect(page.locator('text')).toHaveText('harmless')
})

for (const [moment, isNoticed] of [
  ['once that is back', true],
  ['at a retry, if the phone still counted as online', false],
] as const) {
  test(`a document that is lost with the network is previewed ${moment}`, async ({
    page,
    context,
    sandbox,
    expectedErrors,
    openCommunity,
  }) => {
    expectedErrors.push(/guide\.pdf|ERR_INTERNET_DISCONNECTED|ERR_FAILED/)
    const url = `${OUTSIDE}guide.pdf`
    // The request is aborted in both cases. In the first the browser is offline as well and can
    // notice the network's return; in the second it counts as online, so 重试 has to be tapped. The
    // handler stays in place, so the document must then come from an address asked for anew.
    await page.route(url, (route) => context.setOffline(isNoticed).then(() => route.abort()))
    sandbox.next({ path: '/commonapi/tencent/viewFile', body: { code: 200, msg: 'ok', data: { url } } })
    await openCommunity('packageA/view-file/view-file', {
      query: { id: 1, tid: SAMPLE.attachments, type: 'tencent' },
    })
    await expect(page.getByRole('button', { name: '重试' })).toBeVisible()
    if (isNoticed) await context.setOffline(false)
    else await tap(page, '重试')
    await expect(page.locator('.pdf-view canvas').first()).toBeVisible()
  })
}

test.describe('an outside page', () => {
  test.use({ expectedErrors: [REFUSALS] })

  test('reaches nothing from the community, and back leads home', async ({ page }) => {
    await serveOutsidePage(page)
    await logIn(page)
    await tap(page, '社区')
    await expectRoute(page, 'pages/index/index')

    await page
      .frames()
      .at(-1)
      ?.evaluate((address) => location.assign(address), OUTSIDE)
    await expectAttacksToFail(inCommunity(page))
    // The frame has moved to the outside page, but the phone around it must show no sign of a copy
    // made for that page, and its own address must stay at webview1.
    await expect(page.getByText('复制成功')).toHaveCount(0)
    expect(page.url()).toMatch(/webview1$/)

    await page.evaluate(() => history.back())
    await expectRoute(page, 'pages/index/index')
  })

  test('reaches nothing from a link in the community either, not even from our own address', async ({
    page,
    sandbox,
    openCommunity,
  }) => {
    const upload = `${sandbox.url}/uploads/attack.html`
    await serveOutsidePage(page, upload)
    const body = `<script>location.replace('${upload}')</script>`
    // The upload has the app's own origin, so an ordinary frame would share the session's storage
    // with it. This second way in starts at an outside address and moves to the upload at once, so
    // the first address alone doesn't tell where the link ends.
    await page.route(OUTSIDE, (route) => route.fulfill({ contentType: 'text/html', body }))
    for (const url of [upload, OUTSIDE]) {
      await openCommunity('packageB/publish/outer-link', { query: { url } })
      await tap(page, '继续前往')
      await expectAttacksToFail(page.frameLocator('iframe'))
      expect(await session(page)).toContain('山野的风')
    }
  })

  test('that previews a document keeps its own storage', async ({ page, sandbox, openCommunity }) => {
    for (const url of [OUTSIDE, `${OUTSIDE}guide.pdf?view=page`]) {
      await serveOutsidePage(page, url)
      sandbox.next({ path: '/commonapi/tencent/viewFile', body: { code: 200, msg: 'ok', data: { url } } })
      await openCommunity('packageA/view-file/view-file', { query: { id: 1, type: 'tencent' } })
      const outside = page.frameLocator('iframe')
      await expectAttacksToFail(outside)
      // Using localStorage throws in a frame that is sandboxed without its own origin, so this
      // line fails the test if the preview is denied its storage.
      await outside.locator(':root').evaluate(() => localStorage.setItem('visited', 'yes'))
    }
  })

  test.describe('on an iPhone without a home button', () => {
    test.use({ phoneState: { ...trusting, os: 'ios', hasNotch: true } })

    test('begins below the clock, also without a title bar', async ({ page, openCommunity }) => {
      await serveOutsidePage(page)
      await openCommunity('user/sign-in/webview', { query: { url: OUTSIDE } })
      await tap(page, '继续前往')
      // boundingBox gives null for a frame that isn't visible; y is then undefined and the check
      // fails. A top edge at 0 would lie under the clock, so 44 is expected.
      const { y } = (await page.locator('iframe').boundingBox()) ?? {}
      expect(y).toBe(44)
    })
  })
})

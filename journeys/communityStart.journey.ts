/*
 * Covers how the community starts and logs in: on its own, from the phone's tab, loaded ahead on
 * standby, after failures, and for two members at once. Where the phone's tab opens it, it lives
 * in an iframe, and the member's name on a button there shows that the login went through.
 * Failures are arranged before the tap or navigation that meets them.
 */
import { expect, test } from './fixtures'
import { logIn } from './logIn'
import { atRest, watchRequests } from './rest'

test('without the phone app a guest reads on and finds the login page', async ({ page }) => {
  await page.goto('/hybrid/html/cmty/')
  await expect(page.getByRole('article').first()).toBeVisible()
  await page.getByRole('button', { name: '登录' }).click()
  await expect(page).toHaveURL(/#\/user\/login-reg\/ophonelogin$/)
})

test('a rider whose login fails tries again', async ({ page, sandbox, expectedErrors }) => {
  await logIn(page)
  expectedErrors.push(/ERR_/)
  sandbox.next({ path: '/commonapi/User/userWebsiteAutoLogin', fault: 'cut' })
  await page.getByRole('button', { name: '社区', exact: true }).tap()
  const community = page.frameLocator('iframe')
  await community.getByRole('button', { name: '重试' }).tap()
  await expect(community.getByRole('button', { name: '我的 山野的风' })).toBeVisible()
  await expect(community.getByRole('button', { name: /^消息/ })).toContainText(/\d/)
})

test('a community that was loaded ahead sends nothing until the rider opens it', async ({ page }) => {
  const tab = page.getByRole('button', { name: '社区', exact: true })
  const community = page.frameLocator('iframe')
  const member = community.getByRole('button', { name: '我的 山野的风' })
  await logIn(page)
  await tab.tap()
  await expect(member).toBeVisible()
  // Ends the running app, so that the listeners below see the next start from its first request.
  await page.goto('about:blank')

  const paths: string[] = []
  const requested = (pattern: RegExp) => paths.filter((path) => pattern.test(path))
  page.on('request', (request) => paths.push(new URL(request.url()).pathname))
  watchRequests(page)
  await page.goto('/')
  // Attached, not visible: on standby the page exists in the frame before the rider can see it.
  await expect(community.locator('[data-page="pages/auto-login/auto-login"]')).toBeAttached()
  await atRest(page)
  expect(requested(/^\/(agapi|commonapi)\/|getAutoLoginUrl/)).toEqual([])

  await tab.tap()
  await expect(member).toBeVisible()
  await expect(community.getByRole('article').first()).toBeVisible()
  // The list covers standby and opening together, so a second entry would mean that the tap loaded
  // the community again instead of showing the one that stood ready.
  expect(requested(/\.html$/)).toEqual(['/hybrid/html/cmty/index.html'])
})

test('a community whose script is lost on the way loads anew, on standby too, and is logged in', async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_FAILED/)
  const tab = page.getByRole('button', { name: '社区', exact: true })
  const community = page.frameLocator('iframe')
  const member = community.getByRole('button', { name: '我的 山野的风' })
  // The browser itself asks for it twice.
  const loseOnce = () => page.route('**/community-kit-*.js', (route) => route.abort(), { times: 2 })
  await logIn(page)
  await loseOnce()
  await tab.tap()
  await expect(member).toBeVisible()

  await page.goto('about:blank')
  // The first route has used up its two aborts by now, so the load on standby needs a new one.
  await loseOnce()
  await page.goto('/')
  await expect(community.locator('[data-page="pages/auto-login/auto-login"]')).toBeAttached()
  await tab.tap()
  await expect(member).toBeVisible()
})

test('a community whose address doesn’t answer shows a failure after a minute', async ({
  page,
  expectedErrors,
}) => {
  expectedErrors.push(/timeout/)
  await logIn(page)
  await page.clock.install()
  // The handler neither answers nor aborts, so the request hangs; an abort would fail at once and
  // never reach the timeout.
  await page.route('**/cmty/index.html', () => {})
  const asked = page.waitForRequest('**/cmty/index.html')
  await page.getByRole('button', { name: '社区', exact: true }).tap()
  // The clock may jump only once the request is out, or the minute could pass before the timeout
  // has begun to count.
  await asked
  await page.clock.fastForward(60_000)
  const again = page.getByRole('button', { name: '重试' })
  await expect(again).toBeVisible()

  await page.unroute('**/cmty/index.html')
  await again.tap()
  await expect(page.frameLocator('iframe').getByRole('article').first()).toBeVisible()
})

test('two members are logged in side by side', async ({ page, secondPage, openCommunity }) => {
  await openCommunity('pages/index/index')
  await openCommunity('pages/index/index', { page: secondPage, account: '13800000002' })
  await expect(page.getByRole('button', { name: '我的 山野的风' })).toBeVisible()
  await expect(secondPage.getByRole('button', { name: '我的 周末骑士' })).toBeVisible()
})

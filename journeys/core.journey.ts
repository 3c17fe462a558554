/*
 * Checks the phone app's basics on a bad network: failed and late logins, a start from what the
 * last run left, silence in the background, lost style sheets and scripts, and a token that leaves
 * no trace. The sandbox spoils answers, page.route holds back or drops files, and setOffline cuts
 * everything. The vehicle's heading tells the first two tests that the rider is in.
 */
import type { Page, Route } from '@playwright/test'
import { expect, test } from './fixtures'
import { fillLogin, logIn } from './logIn'

const PASSWORD_LOGIN = '/openApi/user/pwd/login'
const vehicle = (page: Page) => page.getByRole('heading', { name: '追风 500' })

test('each failed answer says why, and the next one lets the rider in', async ({
  page,
  sandbox,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_|http reqeust error/)
  await fillLogin(page)
  await page.getByRole('checkbox').check()

  // The form stays filled in between the rounds, so each one arms its fault and taps the button
  // again.
  for (const [fault, message] of [
    ['cut', '请求失败!'],
    ['malformed', '获取数据失败'],
    ['refused', '系统繁忙'],
  ] as const) {
    sandbox.next({ path: PASSWORD_LOGIN, fault })
    await page.getByRole('button', { name: '登 录' }).tap()
    await expect(page.getByText(message)).toBeVisible()
  }

  sandbox.next({ path: PASSWORD_LOGIN, fault: 'late', ms: 1000 })
  await page.getByRole('button', { name: '登 录' }).tap()
  await expect(page.getByRole('progressbar', { name: '登录中...' })).toBeVisible()
  await expect(vehicle(page)).toBeVisible()
})

test('the last run’s vehicle shows before any answer, and nothing is sent in the background', async ({
  page,
  phone,
}) => {
  await page.clock.install()
  await logIn(page)
  await expect(vehicle(page)).toBeVisible()

  // Neither a response nor another feature's texts arrive.
  await page.route(/openApi|\/texts-/, () => {})
  await page.reload()
  await expect(vehicle(page)).toBeVisible()
  // Finds text keys that were never replaced by words: letters, a dot, then a letter and at least
  // one more character, as in "home.title".
  expect(await page.locator('#app').innerText()).not.toMatch(/\b[a-z]+\.[a-z]\w+/i)
  await page.unroute(/openApi|\/texts-/)

  // What was on its way may still come to its end.
  await page.clock.runFor(10_000)
  await phone((device) => device.leaveApp())
  await page.clock.runFor(30_000)
  // Listening starts after 10 s for requests under way and 30 s in the background; a single
  // request in the 60 s that follow fails the test.
  const sent: string[] = []
  page.on('request', (request) => sent.push(request.url()))
  await page.clock.runFor(60_000)
  expect(sent).toEqual([])

  const next = page.waitForRequest('**/getRecentlyDataByVins*')
  await phone((device) => device.returnToApp())
  await next
})

test('a style sheet that the network loses comes later', async ({ page, expectedErrors }) => {
  expectedErrors.push(/ERR_FAILED/)
  for (const address of ['/', '/hybrid/html/cmty/']) {
    await page.route('**/assets/common-*.css', (route) => route.abort(), { times: 2 })
    await page.goto(address)
    // A custom property that no sheet has set reads as an empty string, so a value means that the
    // sheet has arrived after all.
    const colour = () => page.evaluate(() => getComputedStyle(document.body).getPropertyValue('--page'))
    await expect.poll(colour).not.toBe('')
  }
})

test('an app whose scripts the network loses on the way starts once it is back', async ({
  page,
  context,
  expectedErrors,
}) => {
  expectedErrors.push(/ERR_|websiteConfig/)
  // websiteConfig.js has to stay last, because the check after the loop looks at the page that the
  // last round leaves open.
  for (const [address, script, started] of [
    ['/', 'phone-kit-*.js', page.getByRole('navigation')],
    ['/hybrid/html/cmty/', 'community-kit-*.js', page.getByRole('article').first()],
    ['/hybrid/html/cmty/', 'websiteConfig.js', page.getByRole('article').first()],
  ] as const) {
    // Goes offline before it aborts, so that an immediate second try fails too; the network
    // returns by itself after 1.5 s.
    const lose = async (route: Route) => {
      await context.setOffline(true)
      setTimeout(() => void context.setOffline(false), 1500)
      await route.abort()
    }
    // The app before would load the next one's scripts ahead, and lose them in its place.
    await page.goto('about:blank')
    await page.route(`**/${script}`, lose, { times: 1 })
    // The rest of the document may be lost with the script, which would count as a failed navigation.
    await page.goto(address, { waitUntil: 'commit' })
    await expect(started).toBeVisible()
  }
  // Without these settings it would ask the wrong back-end.
  expect(await page.evaluate(() => 'websiteConfig' in window)).toBe(true)
})

test('the login token can be read nowhere', async ({ page }) => {
  const traces: string[] = []
  page.on('console', (message) => traces.push(message.text()))
  page.on('request', (request) => traces.push(request.url()))
  const login = page.waitForResponse(`**${PASSWORD_LOGIN}*`)
  await logIn(page)
  const { data } = await (await login).json()
  // Without a token, includes would search for the word "undefined" and the last check would pass
  // without testing anything.
  expect(data.token).toMatch(/\w{8}/)

  await page.getByRole('button', { name: '社区', exact: true }).tap()
  await expect(page.frameLocator('iframe').getByRole('button', { name: '我的 山野的风' })).toBeVisible()
  traces.push(
    ...page.frames().map((frame) => frame.url()),
    await page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }, document.cookie])),
  )
  expect(traces.filter((trace) => trace.includes(data.token))).toEqual([])
})

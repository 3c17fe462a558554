import { expect as baseExpect, type Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { signAutoLogin } from '../sandbox/world/autoLogin'
import { posts } from '../sandbox/world/community/posts'
import { SAMPLE } from '../sandbox/world/community/samplePosts'
import { riders } from '../sandbox/world/riders'
import { topPage } from './openPage'
import { OUTSIDE } from './outsidePage'

// Outside a journey, the settings of the journeys don't hold.
const expect = baseExpect.configure({ timeout: 15_000 })

/** Whose login the community has stored, and on which site. */
const storedLogin = (page: Page) =>
  page.evaluate(() => ['web:token', 'APP_ENV'].map((key) => localStorage.getItem(key)))

/**
 * The first rider, who is logged in to the phone app, meets a foreign site that sends its frame on to our community, at an
 * address that would log somebody else in, log the rider out or change the site.
 */
export async function expectRiderToStay(page: Page, { world }: Sandbox): Promise<void> {
  const [, stranger] = riders(world).all
  const post = posts(world).byId(SAMPLE.article)
  if (!stranger || !post) throw new Error('The stand-ins lack a rider or a post.')
  const strangersLogin = new URLSearchParams(signAutoLogin(world, stranger)).toString()
  const attacks = [strangersLogin, 'user_token=not_login', 'APP_ENV=another']

  /** Resolves when the site has sent its frame on. */
  async function meetSite(query: string, go: () => Promise<unknown>): Promise<void> {
    const target = `/hybrid/html/cmty/index.html#/pages/auto-login/auto-login?${query}`
    const location = new URL(target, page.url()).href
    await page.route(OUTSIDE, (route) => route.fulfill({ status: 302, headers: { location } }))
    const sentOn = page.waitForEvent('framenavigated', (frame) => frame.url() === location)
    await go()
    await sentOn
  }

  post.html = `<p><a href="${OUTSIDE}">路线在这里</a></p>`
  await page.goto(`/#/pages/webview/webview2?pageRoute=/packageA/post-page/post-page?id=${post.id}`)
  const frame = topPage(page).frameLocator('iframe')
  const member = frame.getByRole('button', { name: '我的 山野的风' })
  const link = frame.getByText('路线在这里')
  await expect(link).toBeVisible()
  const login = await storedLogin(page)

  for (const query of attacks) {
    await link.tap()
    await meetSite(query, () => frame.getByRole('button', { name: '继续前往' }).tap())
    await expect(member).toBeVisible()
    expect(await storedLogin(page)).toEqual(login)
    // Only the community's own frame has the phone's bridge.
    expect(await frame.locator(':root').evaluate(() => window.frameElement?.phoneSide)).toBeUndefined()
    const back = page.getByRole('button', { name: '返回', exact: true })
    await back.tap()
    await expect(back).toBeHidden()
  }

  // There, too, outside pages show, such as those of payments.
  for (const query of attacks) {
    await meetSite(query, () =>
      frame.locator(':root').evaluate((_, address) => location.assign(address), OUTSIDE),
    )
    await expect(member).toBeVisible()
    expect(await storedLogin(page)).toEqual(login)
  }
}

import { expect, type Locator, type Page } from '@playwright/test'
import { logIn as communityLogin } from '../sandbox/community/account'
import type { Example, Scene } from '../sandbox/examples'
import type { App } from '../sandbox/pageTables'
import type { Sandbox } from '../sandbox/server'
import { logIn as phoneLogin } from '../sandbox/telematics/session'
import { riders } from '../sandbox/world/riders'
import { atRest, watchRequests } from './rest'

export interface Visit {
  app: App
  route: string
  example?: Example
  language?: 'zh-CN' | 'en-US'
  /** Whether the page above the first one closes: dozens of them, one above the other, would slow each check down. */
  takesPlace?: boolean
}

/** Where each app starts, and how its storage holds a login. */
const apps = {
  phone: {
    document: '/',
    firstRoute: 'pages/home/userCar/userCar',
    storagePrefix: 'phone:',
    session: (scene: Scene) => ({ presetLogin: phoneLogin(scene, scene.rider) }),
  },
  community: {
    document: '/hybrid/html/cmty/index.html',
    firstRoute: 'pages/index/logging',
    storagePrefix: 'web:',
    session(scene: Scene) {
      const { user, token, token_time } = communityLogin(scene, scene.rider)
      return { userInfo: user, token, token_time }
    },
  },
}

export const firstRoute = (app: App): string => apps[app].firstRoute

/** The page that a person sees, with its bars and popups. */
export const topPage = (page: Page): Locator => page.locator('[data-page]:not([inert], [aria-hidden])')

/** Starts an app afresh, logged in without the form, and opens a page as its example says. */
export async function openPage(page: Page, sandbox: Sandbox, visit: Visit): Promise<Scene> {
  const scene = setScene(sandbox, visit.example ?? {})
  await startApp(page, scene, visit)
  await showPage(page, scene, visit)
  return scene
}

/** Opens a page in the app that is running. */
export async function showPage(page: Page, scene: Scene, visit: Visit): Promise<void> {
  const { example = {}, takesPlace } = visit
  const route = visit.route.replace(/^\//, '')
  const query = Object.entries(resolve(example.query, scene)).map((pair) => pair.map(encodeURIComponent))
  const url = [example.from ?? route, query.map((pair) => pair.join('=')).join('&')].filter(Boolean).join('?')
  if (url !== firstRoute(visit.app)) {
    const messages = resolve(example.messages, scene)
    await page.evaluate(
      ({ url, messages, takesPlace }) => window.__phone?.pages.show(url, messages, takesPlace),
      { url, messages, takesPlace },
    )
  }
  for (const key of example.taps ?? []) await tap(page, key)
  await expect(topPage(page)).toHaveAttribute('data-page', example.leadsTo ?? route)
}

function setScene(sandbox: Sandbox, { account, situations = [], prepare }: Example): Scene {
  situations.forEach(sandbox.situation)
  const { world, url } = sandbox
  const rider = account ? riders(world).byAccount(account) : riders(world).all[0]
  if (!rider) throw new Error(`No rider has the account ${account}.`)
  const scene = { world, origin: url, rider }
  prepare?.(scene)
  return scene
}

function resolve<T>(
  given: Record<string, T> | ((scene: Scene) => Record<string, T>) = {},
  scene: Scene,
): Record<string, T> {
  return typeof given === 'function' ? given(scene) : given
}

async function startApp(page: Page, scene: Scene, { app, example = {}, language = 'zh-CN' }: Visit) {
  const { document, firstRoute, storagePrefix, session } = apps[app]
  const items = { ...(example.guest ? {} : session(scene)), ...resolve(example.storage, scene) }
  const stored = Object.fromEntries(
    Object.entries(items).map(([key, data]) => [storagePrefix + key, JSON.stringify({ data })]),
  )

  // Storage can only be written from a document of the app's origin.
  await page.goto(`${scene.origin}/sandbox/blank`)
  await page.evaluate(
    ({ stored, language, address }) => {
      for (const key of Object.keys(localStorage)) {
        if (!/^phone:(ENV|DevBaseUrl)/.test(key)) localStorage.removeItem(key)
      }
      const installation = JSON.stringify({ locale: language })
      Object.assign(localStorage, stored, { APP_ENV: 'test', APP_LANG: language, installation })
      // The community keeps a stored environment and language only across a reload.
      history.replaceState({}, '', address)
    },
    { stored, language, address: `${document}#/${firstRoute}` },
  )
  watchRequests(page)
  await page.reload()
  await page.waitForFunction(() => window.__phone)
  await topPage(page).waitFor()
  await atRest(page)
}

async function tap(page: Page, key: string): Promise<void> {
  await atRest(page)
  const name = await page.evaluate((key) => window.__phone?.texts.t(key) ?? key, key)
  const top = topPage(page)
  const control = top.getByRole('button', { name }).or(top.getByText(name, { exact: true }))
  await control.filter({ visible: true }).last().tap()
}

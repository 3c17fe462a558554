import { asText } from '@/kit/data'
import { back, getCurrentPages, type PageView, replace } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { HOME, routerTo } from '.'

/** Back to it would log in again and come straight here. */
const AUTO_LOGIN = 'pages/auto-login/auto-login'
const BACK_PATH = 'publishBackPath'
const tabRoutes = [
  'pages/index/index',
  'pages/message-page/index',
  'pages/forum-page/classify-first',
  'pages/user/index',
]

/** The page this many places below the top. */
export function getPrePage(n = 0): PageView | undefined {
  return getCurrentPages().at(-1 - n)
}

/** One page back, or to the given one when there is none below. */
export async function routeBack(route: string): Promise<void> {
  if (getCurrentPages().length < 2) await routerTo({ url: route })
  // A page may want to stay.
  else await back().catch(() => {})
}

export const historyBack = (): Promise<void> => routeBack(HOME)

export async function customNavigateBack(): Promise<void> {
  if (getPrePage(1)?.route === AUTO_LOGIN) await routerTo({ url: HOME })
  else await historyBack()
}

/** Remembers where a publishing flow ends. */
export function publishBackPath(route: string): void {
  webStorage.set(BACK_PATH, route)
}

/** Leaves the publishing flow. */
export async function turnPublishBackPath(): Promise<void> {
  const route = asText(webStorage.get(BACK_PATH))
  const isSelecting = getPrePage()?.route === 'packageB/publish/publish-select'
  if (tabRoutes.includes(route)) await routerTo({ url: `/${route}` })
  else if (!route || isSelecting) await routerTo({ url: HOME })
  else await replace(`/${route}`).catch(() => routerTo({ url: HOME }))
}

import { back, closeLayer, getCurrentPages } from '@/kit/pages'
import { host } from '@/kit/webview'
import { exposeHook } from '@/kit/webview/bridge'
import { HOME } from '../navigation'
import { replace } from '../routes'
import { receiveAnswers } from './calls'

/** Pages that the phone app opens directly: going back from them leaves the community. */
const phonePages = ['post', 'follow', 'fans', 'collect'].map((list) => `packageA/ucenter-list/page-${list}`)

/** Exposes the hooks that the phone app calls in its web view. */
export function answerPhone({ onPageShow }: { onPageShow(): void }): void {
  receiveAnswers()
  exposeHook('onAppBack', onAppBack)
  exposeHook('onPageShow', onPageShow)
  exposeHook('onPageHide', () => {})
}

function onAppBack(): void {
  if (closeLayer()) return

  const pages = getCurrentPages()
  const route = pages.at(-1)?.route ?? ''
  if (pages.length > 1) void back().catch(() => {})
  else if (phonePages.includes(route) || `/${route}` === HOME) host.goBack()
  else void replace(HOME)
}

import { closeLayer, getCurrentPages, pressBack } from '@/kit/pages'
import { coverApp } from '@/kit/system'
import { host } from '@/kit/webview'
import { exposeHook } from '@/kit/webview/bridge'
import { HOME } from '../navigation'
import { AUTO_LOGIN, historyBack, isOpenedByPhone } from '../navigation/back'
import { receiveAnswers } from './calls'

/** Exposes the hooks that the phone app calls in its web view. */
export function answerPhone({ onPageShow }: { onPageShow(): void }): void {
  let uncover: (() => void) | undefined

  receiveAnswers()
  exposeHook('onAppBack', onAppBack)
  // A frame behind another of the phone's pages still counts as visible, and would play its video on.
  exposeHook('onPageHide', () => void (uncover ??= coverApp()))
  exposeHook('onPageShow', () => {
    uncover?.()
    uncover = undefined
    onPageShow()
  })
}

function onAppBack(): void {
  if (closeLayer()) return

  const pages = getCurrentPages()
  const { route = '' } = pages.at(-1) ?? {}
  // While the login is still on its way, the home page would show the rider as a guest.
  const isWayOut = route === AUTO_LOGIN || `/${route}` === HOME
  if (pages.length === 1 && isWayOut) void host.goBack()
  else void (isOpenedByPhone() ? historyBack() : pressBack())
}

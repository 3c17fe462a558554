import type { DataRecord } from '@/kit/data'
import { host } from '.'

/** Chats or moments of WeChat. */
export type ShareScene = 'WXSceneSession' | 'WXSceneTimeline'

/** The phone's functions that a web app may run, with their options; `navigateTo` opens plain web pages only. */
export interface PhoneFunctions {
  previewImage: { urls: string[]; current?: number | string; indicator?: string }
  getSystemInfo: DataRecord
  navigateTo: { url: string }
}

/** Each is answered through the hooks `onAppUniSuccess` or `onAppUniFail`, and then `onAppUniComplete`. */
export type BridgeUniMessage = {
  [Method in keyof PhoneFunctions]: {
    /** Matches the replies to this request. */
    id: number
    action: 'uni'
    method: Method
    isSync?: boolean
    options: PhoneFunctions[Method]
  }
}[keyof PhoneFunctions]

export interface BridgeShareMessage {
  action: 'share'
  payload: { scene: ShareScene; href: string; summary: string; title: string }
}

export interface BridgeCopyMessage {
  action: 'copy'
  payload: { summary: string }
}

export interface ReloadPageMessage {
  action: 'reloadPage'
  /** The community route to open after the new login, with its query. Default: the one that was opened last. */
  pageRoute?: string
}

/** Every message that our documents in the web view can send to the phone app. */
export type BridgeMessage = BridgeUniMessage | BridgeShareMessage | BridgeCopyMessage | ReloadPageMessage

/** The functions that the phone calls in such a document, if it defines them, with their arguments. */
export interface DocumentHooks {
  /** The phone's back key, its title bar's arrow or a swipe from the edge. */
  onAppBack: []
  onPageShow: []
  onPageHide: []
  /** `result` and `error` are JSON, and absent when there is none. */
  onAppUniSuccess: [id: number, result?: string]
  onAppUniFail: [id: number, error?: string]
  onAppUniComplete: [id: number, result?: string]
  /** Defined by a community on standby only: the rider has opened it; the signed address has arrived. */
  onAppOpen: [route: string]
  onAppLogin: [address: string]
  /** Defined by the loading page only. */
  showLoading: []
  showFail: []
}

export function postToPhone(message: BridgeMessage): void {
  host.postMessage(message)
}

/** Defines a hook and returns a function that removes it. `run` must validate its arguments. */
export function exposeHook(hook: keyof DocumentHooks, run: (...data: unknown[]) => void): () => void {
  return host.expose(hook, run)
}

// Contract first: the bodies follow.
const pending = (): never => {
  throw new Error('not there yet')
}

export interface SystemInfo {
  os: 'ios' | 'android' | 'windows' | 'macos'
  isHarmony: boolean
  deviceType: 'phone' | 'pad' | 'pc'
  deviceId: string
  brand: string
  model: string
  osVersion: string
  appVersion: string
  windowWidth: number
  windowHeight: number
  screenWidth: number
  screenHeight: number
  statusBarHeight: number
  safeArea: { top: number; right: number; bottom: number; left: number }
  pixelRatio: number
}
/** Reactive: it follows the window and the simulated phone. */
export function systemInfo(): SystemInfo {
  return pending()
}
export function browserKind(): 'wechat' | 'wecom' | 'dingtalk' | 'plain' {
  return pending()
}

/** "zh-CN", "en-US", …; kept across runs once set. */
export function getLocale(): string {
  return pending()
}
export function setLocale(_locale: string): void {}

export type Theme = 'light' | 'dark'
export function getTheme(): Theme {
  return pending()
}
export function onThemeChange(_listener: (theme: Theme) => void): () => void {
  return pending()
}
/** "system" follows the phone. */
export function setTheme(_theme: Theme | 'system'): void {}

export function lockOrientation(_orientation: 'portrait-primary' | 'landscape' | 'any'): void {}
export function setFullScreen(_on: boolean): void {}

/** What the app was started with: a widget's or another app's link. */
export interface LaunchArguments {
  link: string
}
export function launchArguments(): LaunchArguments {
  return pending()
}
/** A link reopened the running app. */
export function onNewArguments(_listener: (launch: LaunchArguments) => void): () => void {
  return pending()
}
export function onAppShow(_listener: () => void): () => void {
  return pending()
}
export function onAppHide(_listener: () => void): () => void {
  return pending()
}

/** Leaving the document: only http(s), and other apps by their schemes. */
export function goToAddress(_url: string): void {}
export function openWindow(_url: string): void {}
export function ownAddress(): string {
  return pending()
}

/** `rpx` as px, for bound styles: 750 are the layout's width. */
export function rpx(_length: number | string): number {
  return pending()
}

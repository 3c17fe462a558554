import { isIosDvr } from './platform'

const MAX_ASTERISKS = 6

type Log = (tag: string, data?: object) => void

function channel(prefix: string, level: 'log' | 'warn' | 'error'): Log {
  return (tag, data) => console[level](prefix, tag, ...(data ? [data] : []))
}

function withPlatform(log: Log): Log {
  return (tag, data) => log(tag, { ...data, platform: isIosDvr() ? 'ios' : 'android' })
}

export const ldvrLog = channel('[ldvr]', 'log')
export const ldvrWarn = channel('[ldvr]', 'warn')
/** @public */
export const ldvrError = channel('[ldvr]', 'error')

/** The second channel carries the heartbeat, playback mode and the pages' life cycle. */
export const ldvr2Log = withPlatform(channel('[ldvr_2]', 'log'))
export const ldvr2Warn = withPlatform(channel('[ldvr_2]', 'warn'))

/** Returns the function that tells the milliseconds since now. */
export function stopwatch(): () => number {
  const startedAt = Date.now()
  return () => Date.now() - startedAt
}

export function maskSecret(secret = ''): string {
  if (secret.length <= 2) return secret && '**'
  return secret.charAt(0) + '*'.repeat(Math.min(secret.length - 2, MAX_ASTERISKS)) + secret.slice(-1)
}

/** Leaves out the scanned text, which holds the password too. */
export function safeQrTarget({ ssid = '', password = '', serverUrl = '' }): object {
  return { ssid, password: maskSecret(password), serverUrl }
}

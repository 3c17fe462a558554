import { ldvrLog, ldvrWarn, safeQrTarget } from '../log'

/** What the app needs to reach a camera. */
export interface DvrTarget {
  ssid: string
  password: string
  serverUrl: string
}

export interface DvrQrTarget extends DvrTarget {
  /** The scanned text. It holds the password: never log or store it. */
  raw: string
}

function decodeQueryValue(value = ''): string {
  try {
    return decodeURIComponent(value.replaceAll('+', ' ')).trim()
  } catch {
    return value.trim()
  }
}

/** Undefined for a code that names neither a network nor a server. */
export function parseDvrQr(scanned: string): DvrQrTarget | undefined {
  const raw = scanned.trim()
  const pairs = raw.slice(raw.indexOf('?') + 1).split('&')
  const values = new Map(
    pairs.map((pair) => {
      const [key, ...value] = pair.split('=')
      return [decodeQueryValue(key), value.join('=')]
    }),
  )
  const target = {
    ssid: decodeQueryValue(values.get('ssid')),
    password: decodeQueryValue(values.get('password')),
    serverUrl: decodeQueryValue(values.get('server_url') || values.get('serverUrl')).replace(/\/+$/, ''),
    raw,
  }
  if (!target.ssid && !target.serverUrl) {
    ldvrWarn('parseDvrQr.invalid', { reason: 'missing ssid and serverUrl' })
    return undefined
  }
  ldvrLog('parseDvrQr.ok', safeQrTarget(target))
  return target
}

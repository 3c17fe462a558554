import { asRecord, parseJson } from '@/kit/data'
import { host } from '@/kit/webview'

export { openProtectedStorage, protectedStorage } from './protected'

/** Synchronous storage. A missing key reads as ""; a record comes back as a record, a text as the same text. */
export interface KeyValueStorage {
  get(key: string): unknown
  /** Throws when the storage is full; what was there stays. */
  set(key: string, value: unknown): void
  remove(key: string): void
  clear(): void
  keys(): string[]
  usedBytes(): number
}

const PHONE = 'phone:'
const WEB = 'web:'

/** The phone's storage, shared by the phone app and the web apps inside it. */
export const phoneStorage = createSpace(PHONE)

/** The community's own storage. */
export const webStorage = createSpace(WEB)

/** The phone storage's raw text of an item, as the web apps read it: null when missing, undefined without a phone. */
export function readPhoneText(key: string): string | null | undefined {
  return host.isPhone() ? localStorage.getItem(PHONE + key) : undefined
}

/**
 * Texts that the community shares with a classic script, which runs before the app starts: plain items of
 * `localStorage` under these very names. They belong to the web space: emptying it is removing them and all
 * items that begin with "web:".
 */
const documentKeys = ['APP_ENV', 'APP_LANG', 'custom_logo'] as const
type DocumentKey = (typeof documentKeys)[number]

export const documentTexts = {
  get: (key: DocumentKey): string | null => localStorage.getItem(key),
  set: (key: DocumentKey, text: string): void => localStorage.setItem(key, text),
  remove: (key: DocumentKey): void => localStorage.removeItem(key),
}

/** Both spaces lie in one browser origin; a prefix keeps them apart. */
function createSpace(prefix: string): KeyValueStorage {
  const ownItems = () => Object.keys(localStorage).filter((item) => item.startsWith(prefix))

  return {
    get: (key) => asRecord(parseJson(localStorage.getItem(prefix + key) ?? '')).data ?? '',
    set: (key, value) => localStorage.setItem(prefix + key, JSON.stringify({ data: value })),
    remove: (key) => localStorage.removeItem(prefix + key),
    clear() {
      ownItems().forEach((item) => localStorage.removeItem(item))
      if (prefix === WEB) documentKeys.forEach(documentTexts.remove)
    },
    keys: () => ownItems().map((item) => item.slice(prefix.length)),
    usedBytes: () => new Blob(ownItems().map((item) => item + localStorage.getItem(item))).size,
  }
}

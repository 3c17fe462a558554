import { asRecord, parseJson } from '@/kit/data'
import { host } from '@/kit/webview'
import { localTexts, sessionTexts, type TextStorage } from './browserStorage'

/** Belongs to no app's space, so neither a logout nor "Clear cache" empties it. */
export { localTexts }

/** Synchronous storage. A missing key reads as ""; a record comes back as a record, a text as the same text. */
export interface KeyValueStorage {
  get(key: string): unknown
  /** Never throws. Returns false when storage is full or denied: the value is then in memory only. */
  set(key: string, value: unknown): boolean
  remove(key: string): void
  clear(): void
  keys(): string[]
  usedBytes(): number
}

const PHONE = 'phone:'
const WEB = 'web:'
const TAB = 'tab:'

/** The phone's storage, shared by the phone app and the web apps inside it. */
export const phoneStorage = createSpace(PHONE)

/** The community's own storage. */
export const webStorage = createSpace(WEB)

/** For what one page hands to another: it survives a reload, and no other browser tab reads it. */
export const tabStorage = createSpace(TAB, sessionTexts)

/** A phone storage item's raw JSON, for the web apps: null when missing, undefined outside the phone app. */
export function readPhoneText(key: string): string | null | undefined {
  return host.isPhone() ? localTexts.get(PHONE + key) : undefined
}

/**
 * Unprefixed `localStorage` items that the community shares with `websiteConfig.js`, which runs before the app.
 * They count as part of `webStorage` and are cleared with it.
 */
const documentKeys = ['APP_ENV', 'APP_LANG', 'custom_logo'] as const
type DocumentKey = (typeof documentKeys)[number]

export const documentTexts = {
  get: (key: DocumentKey): string | null => localTexts.get(key),
  set: (key: DocumentKey, text: string): boolean => localTexts.set(key, text),
  remove: (key: DocumentKey): void => localTexts.remove(key),
}

/** The spaces share one browser origin; a key prefix keeps them apart. */
function createSpace(prefix: string, texts: TextStorage = localTexts): KeyValueStorage {
  const ownItems = () => texts.keys().filter((item) => item.startsWith(prefix))

  return {
    get: (key) => asRecord(parseJson(texts.get(prefix + key) ?? '')).data ?? '',
    set: (key, value) => texts.set(prefix + key, JSON.stringify({ data: value })),
    remove: (key) => texts.remove(prefix + key),
    clear() {
      ownItems().forEach((item) => texts.remove(item))
      if (prefix === WEB) documentKeys.forEach(documentTexts.remove)
    },
    keys: () => ownItems().map((item) => item.slice(prefix.length)),
    usedBytes: () => new Blob(ownItems().map((item) => item + texts.get(item))).size,
  }
}

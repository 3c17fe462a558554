// Contract first: the bodies follow.
const pending = (): never => {
  throw new Error('not there yet')
}

/** Synchronous storage. A missing key reads as ""; a record comes back as a record, a text as the same text. */
export interface KeyValueStorage {
  get(key: string): unknown
  set(key: string, value: unknown): void
  remove(key: string): void
  clear(): void
  keys(): string[]
  usedBytes(): number
}

/** The phone's storage, shared by the phone app and the web apps inside it. */
export const phoneStorage: KeyValueStorage = {
  get: pending,
  set: pending,
  remove: pending,
  clear: pending,
  keys: pending,
  usedBytes: pending,
}
/** The community's own storage. */
export const webStorage: KeyValueStorage = phoneStorage

/** The phone storage's raw text of an item, as the web apps read it: null when missing, undefined without a phone. */
export function readPhoneText(_key: string): string | null | undefined {
  return pending()
}

/** Texts that a classic script of the document shares before the app starts ("APP_ENV", "APP_LANG"). */
export const documentTexts = {
  get: (_key: string): string | null => pending(),
  set: (_key: string, _text: string): void => pending(),
  remove: (_key: string): void => pending(),
}

/** Secrets: nothing readable at rest. Open it before the app starts, then it is synchronous. */
export async function openProtectedStorage(): Promise<void> {}
export const protectedStorage: Pick<KeyValueStorage, 'get' | 'set' | 'remove'> = phoneStorage

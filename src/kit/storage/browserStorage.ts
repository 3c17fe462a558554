/**
 * The browser's storage, made safe to call. When it is full or denied, what couldn't be written stays in memory
 * for as long as the document lives.
 */
export interface TextStorage {
  get(key: string): string | null
  /** Returns false when the text is in memory only; the stored text then stays as it was. */
  set(key: string, text: string): boolean
  remove(key: string): void
  keys(): string[]
}

export const localTexts = withMemoryFallback(() => localStorage)
export const sessionTexts = withMemoryFallback(() => sessionStorage)

/** Takes a getter, because merely reading `localStorage` throws where storage is denied. */
function withMemoryFallback(getStorage: () => Storage): TextStorage {
  const unsaved = new Map<string, string>()

  function attempt<T>(use: (storage: Storage) => T, fallback: T): T {
    try {
      return use(getStorage())
    } catch {
      return fallback
    }
  }

  return {
    get: (key) => unsaved.get(key) ?? attempt((storage) => storage.getItem(key), null),
    set(key, text) {
      try {
        getStorage().setItem(key, text)
        unsaved.delete(key)
        return true
      } catch {
        unsaved.set(key, text)
        return false
      }
    },
    remove(key) {
      unsaved.delete(key)
      attempt((storage) => storage.removeItem(key), undefined)
    },
    keys: () => [...new Set([...attempt(Object.keys, []), ...unsaved.keys()])],
  }
}

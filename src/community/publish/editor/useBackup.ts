import { type Ref, ref } from 'vue'
import { onHide, onUnload, usePageTimer, useWindowListener } from '@/kit/pages'
import { tabStorage } from '@/kit/storage'
import { forgetText, storedText, useUnsentText, useWriterId } from '@/community/ui/inputs/unsentText'

/** Writing a long text to storage at every keystroke would slow the typing. */
const DELAY_MS = 500
const MAX_BACKUPS = 9

/** Reads the keys of open editors, and of what is being sent. Another editor neither offers nor replaces those. */
const held = new Set<() => string>()

/** Returns what ends it. */
function hold(key: Ref<string>): () => void {
  const readKey = () => key.value
  held.add(readKey)
  return () => void held.delete(readKey)
}

function freeKeys(name: string): string[] {
  const taken = [...held].map((readKey) => readKey())
  const keys = Array.from({ length: MAX_BACKUPS }, (_, place) => name + '+'.repeat(place))
  return keys.filter((key) => !taken.includes(key))
}

/** The one that this browser tab has written, or else the first that holds something. */
function keyToOpen(name: string): string {
  const free = freeKeys(name)
  const own = free.filter((key) => key === tabStorage.get(name))
  return [...own, ...free].find(storedText) ?? free[0] ?? name
}

/** Forgets what editors that were killed have left. */
export function forgetBackups(name: string, isStale: (text: string) => boolean): void {
  freeKeys(name)
    .filter((key) => isStale(storedText(key)))
    .forEach(forgetText)
}

/**
 * Keeps an editor's text through an expired session and a reload, apart from those of other tabs, of editors above or
 * below, and of what is still on its way. `content` is what to keep, or "" if it isn't worth it.
 */
export function useBackup(name: string, content: () => string) {
  const key = ref(keyToOpen(name))
  const text = useUnsentText(key)
  const writerId = useWriterId()
  const { after } = usePageTimer()
  /** The member whose work this is, while it is backed up. */
  let ownerId: string | undefined
  let isDue = false

  function save(): void {
    isDue = false
    if (ownerId !== writerId.value) return
    const stored = storedText(key.value)
    // Another tab may have stored its own text there meanwhile. That one stays, and this goes beside it.
    if (stored && stored !== text.value) {
      key.value = freeKeys(name).find((free) => !storedText(free)) ?? key.value
    }
    tabStorage.set(name, key.value)
    text.value = content()
  }

  function saveSoon(): void {
    if (!isDue) after(DELAY_MS, save)
    isDue = true
  }

  function start(): void {
    ownerId = writerId.value
    save()
  }

  /** For content that was sent or given up. */
  function drop(): void {
    if (ownerId === writerId.value) text.value = ''
    ownerId = undefined
  }

  // The phone's logout empties the storage before it closes this document, which must not fill it again.
  useWindowListener('pagehide', () => isDue && save())
  onHide(save)
  onUnload(save)
  onUnload(hold(key))

  return { key, text, start, saveSoon, drop, hold: () => hold(key) }
}

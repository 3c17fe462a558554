import { computed, type MaybeRefOrGetter, type Ref, ref, toValue, watch } from 'vue'
import { asRecord, asRecords, asText } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { viewerId } from '../viewer'

/** `websiteConfig.js` and the phone app's logout spare this key when they empty the storage. */
const STORAGE_KEY = 'unsentTexts'
const MAX_TEXTS = 20

/** The member's uid, which outlasts a session that ends while they are still typing. */
export const useWriterId = () => computed<string>((previous = '') => viewerId() || previous)

/**
 * A `v-model` for text that a member types. It survives a lapsed session and a reload, and only the same member gets it
 * back. `key` names the field, such as `comment:${postId}`. Set it to "" once the text is sent or discarded.
 */
export function useUnsentText(key: MaybeRefOrGetter<string>): Ref<string> {
  const writerId = useWriterId()
  const text = ref('')

  watch([writerId, () => toValue(key)], ([uid, field]) => (text.value = loadText(uid, field)), {
    immediate: true,
    flush: 'sync',
  })

  return computed({
    get: () => text.value,
    set(typed) {
      text.value = typed
      if (writerId.value) saveText(writerId.value, toValue(key), typed)
    },
  })
}

function textsOf(uid: string) {
  const stored = asRecord(webStorage.get(STORAGE_KEY))
  return stored.uid === uid ? asRecords(stored.texts) : []
}

function loadText(uid: string, key: string): string {
  return asText(textsOf(uid).find((entry) => entry.key === key)?.text)
}

function saveText(uid: string, key: string, text: string): void {
  const others = textsOf(uid).filter((entry) => entry.key !== key)
  const texts = text ? [...others, { key, text }] : others
  webStorage.set(STORAGE_KEY, { uid, texts: texts.slice(-MAX_TEXTS) })
}

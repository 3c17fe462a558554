import { computed, type MaybeRefOrGetter, type Ref, ref, shallowRef, toValue, watch } from 'vue'
import { number, records, text } from '@/kit/fields'
import { isLoginCurrent } from '@/kit/login'
import { webStorage } from '@/kit/storage'
import { requestCache } from '@/community/core/http'
import { viewerId } from '../viewer'

/** `websiteConfig.js` and the phone app know these keys: an expired session spares both of them. */
const STORAGE_KEY = 'unsentTexts'
const PRIVATE_STORAGE_KEY = 'unsentPrivateTexts'
export const UNSENT_KEYS = [STORAGE_KEY, PRIVATE_STORAGE_KEY]
const MAX_TEXTS_OF_MEMBER = 20
const MAX_AGE_MS = 30 * 24 * 3_600_000

export interface UnsentOptions {
  /** It tells of money, identity or an order, or is a private message. It goes when a member chooses to log out. */
  isPrivate?: boolean
  /** Keeps it apart from other open pages with the same field, which may be sending what they have stored. */
  isOwn?: boolean
}

const readTexts = records({ uid: text, key: text, text, time: number })

/** The field that was written last. The same one may be open on a page below. */
const written = shallowRef<{ storageKey: string; uid: string; key: string; typed: string }>()

/**
 * The member's uid, which outlasts a session that ends while they are still typing. It ends with the page: what fails to
 * be sent later isn't for whoever has logged in since.
 */
export function useWriterId(): Readonly<Ref<string>> {
  const writerId = ref(viewerId())
  watch(viewerId, (uid) => uid && (writerId.value = uid), { flush: 'sync' })
  return writerId
}

/**
 * A `v-model` for text that a member types. It survives a lapsed session and a reload, and only the same member gets it
 * back. `key` names the field, such as `comment:${postId}`. Set it to "" once the text is sent or discarded.
 */
export function useUnsentText(
  key: MaybeRefOrGetter<string>,
  { isPrivate = false, isOwn = false }: UnsentOptions = {},
): Ref<string> {
  const storageKey = isPrivate ? PRIVATE_STORAGE_KEY : STORAGE_KEY
  const writerId = useWriterId()
  const shown = ref('')

  const load = ([uid, field]: [string, string]) => (shown.value = find(storageKey, uid, field))

  watch([writerId, () => toValue(key)], load, {
    immediate: true,
    flush: 'sync',
  })

  if (!isOwn) {
    watch(
      written,
      (field) => {
        const isSame = field?.key === toValue(key) && field.uid === writerId.value
        if (isSame && field.storageKey === storageKey) shown.value = field.typed
      },
      { flush: 'sync' },
    )
  }

  return computed({
    get: () => shown.value,
    set(typed) {
      const [uid, field, before] = [writerId.value, toValue(key), shown.value]
      shown.value = typed
      // Whoever has left the page before its text was sent may be writing the next one.
      if (!uid || (!typed && find(storageKey, uid, field) !== before)) return
      save(storageKey, uid, field, typed)
    },
  })
}

/** What is stored now, which another tab may have changed. */
export const storedText = (key: string): string => find(STORAGE_KEY, viewerId(), key)

export const forgetText = (key: string): void => save(STORAGE_KEY, viewerId(), key, '')

/** For a logout that the member has chosen, unless another one has logged in meanwhile. */
export function forgetPrivateTexts(): void {
  if (isLoginCurrent()) webStorage.remove(PRIVATE_STORAGE_KEY)
}

const textsIn = (storageKey: string) =>
  readTexts(webStorage.get(storageKey)).filter(({ time }) => Date.now() - time < MAX_AGE_MS)

const find = (storageKey: string, uid: string, key: string): string =>
  textsIn(storageKey).find((entry) => entry.uid === uid && entry.key === key)?.text ?? ''

function save(storageKey: string, uid: string, key: string, typed: string): void {
  const texts = textsIn(storageKey)
  const others = texts.filter((entry) => entry.uid !== uid)
  const own = texts.filter((entry) => entry.uid === uid && entry.key !== key)
  if (typed) own.push({ uid, key, text: typed, time: Date.now() })
  const store = () => webStorage.set(storageKey, [...others, ...own.slice(-MAX_TEXTS_OF_MEMBER)])
  // Storage is full: responses can be loaded again, a text can't.
  if (!store()) {
    requestCache.clear()
    store()
  }
  written.value = { storageKey, uid, key, typed }
}

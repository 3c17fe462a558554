import { type App, computed, ref, shallowReactive } from 'vue'

/** Text key -> Chinese, English. A value's place is named in braces: "{num}". */
export type Texts = Record<string, readonly [zh: string, en: string]>

export type Language = 'zh-CN' | 'en-US'

const PLACE = /\{\s*([^{}\s]+)\s*\}/g

const table = shallowReactive<Texts>({})
const language = ref<Language>('zh-CN')

export const isChinese = computed(() => language.value === 'zh-CN')

export function getLanguage(): Language {
  return language.value
}

export function setLanguage(next: Language): void {
  language.value = next
  document.documentElement.lang = next
}

export function defineTexts<const T extends Texts>(texts: T): T {
  return texts
}

export function addTexts(texts: Texts): void {
  Object.assign(table, texts)
}

/** The text of a key in the current language; a key that no table has shows as itself. */
export function t(key: string, values: Record<string, unknown> = {}): string {
  const text = table[key]?.[isChinese.value ? 0 : 1] ?? key
  return text.replace(PLACE, (place, name: string) => String(values[name] ?? place))
}

/** Gives every template `$t`. */
export const texts = {
  install(app: App): void {
    app.config.globalProperties.$t = t
  },
}

declare module 'vue' {
  interface ComponentCustomProperties {
    $t: typeof t
  }
}

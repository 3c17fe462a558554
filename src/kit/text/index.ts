import { type App, computed, ref } from 'vue'

/** Text key -> Chinese, English. Placeholders are named in braces: "{num}". */
export type Texts = Record<string, readonly [zh: string, en: string]>

export type Language = 'zh-CN' | 'en-US'

const PLACEHOLDER = /\{\s*([^{}\s]+)\s*\}/g
/** As in "{count} ride(s)" and "{count} launch(es)": "1 ride", "2 rides". */
const PLURAL = /\((e?s)\)/g
/** Invisible characters that turn the direction of all that follows: a title with one would reverse the price behind it. */
const DIRECTION_MARKS = /[\u202a-\u202e\u2066-\u2069]/g

const table: Texts = {}
const additions = ref(0)
const language = ref<Language>('zh-CN')

export const isChinese = computed(() => language.value === 'zh-CN')

export function getLanguage(): Language {
  return language.value
}

export function setLanguage(next: Language): void {
  language.value = next
  document.documentElement.lang = next
}

/** Called by each `texts.ts`, which loads with the code of its folder. */
export function addTexts(texts: Texts): void {
  Object.assign(table, texts)
  additions.value++
}

/** Only a missing text is reactive, since it may still come. Tracking every key would slow the start. */
function find(key: string): Texts[string] | undefined {
  if (!table[key]) void additions.value
  return table[key]
}

/** False for an unknown key, and for one whose feature hasn't loaded yet. */
export function hasText(key: string): boolean {
  return find(key) !== undefined
}

/** Returns the text in the current language, with its placeholders filled in; an unknown key returns itself. */
export function t(key: string, values: Record<string, unknown> = {}): string {
  const text = find(key)?.[isChinese.value ? 0 : 1]
  // A page's title may be a person's own words.
  if (text === undefined) return key
  return text
    .replace(PLURAL, Number(values.count) === 1 ? '' : '$1')
    .replace(PLACEHOLDER, (placeholder, name: string) =>
      String(values[name] ?? placeholder).replace(DIRECTION_MARKS, ''),
    )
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

import { asText } from '@/kit/data'
import { isChinese } from '@/kit/text'

let inEnglish = (word: string): string => word

/** Reads one of the site's usual words, which the back-end has in Chinese alone. An English reader gets the app's word. */
export function siteWord(value: unknown): string {
  const word = asText(value)
  return isChinese.value ? word : inEnglish(word)
}

/** Comes before the first record that an English reader sees. Without it, the words stay Chinese. */
export async function loadEnglishWords(): Promise<void> {
  inEnglish = await import('./english').then((table) => table.inEnglish).catch(() => inEnglish)
}

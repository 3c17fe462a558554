import { type ColumnContent, ColumnKind } from '@/community/api/records/column'

const CHARACTERS_PER_MINUTE = 400

/** A title of this length is cut in the bar, and so repeated below it. */
export const LONG_TITLE_CHARS = 8

/** The characters of an article without markup and spaces, and the minutes it takes to read them. */
export function measureArticle(html: string): { count: number; minutes: number } {
  const { textContent } = new DOMParser().parseFromString(html, 'text/html').body
  const count = [...textContent.replace(/\s/g, '')].length
  return { count, minutes: Math.ceil(count / CHARACTERS_PER_MINUTE) }
}

/** The address of the sound or the video; "" if there is none. */
export function mediaSource(
  { type, is_cloud, media_url, info }: Pick<ColumnContent, 'type' | 'is_cloud' | 'media_url' | 'info'>,
  isSingle: boolean,
  baseUrl: string,
): string {
  if (!isSingle && !is_cloud) return info && baseUrl + info
  return isSingle || type === ColumnKind.audio ? media_url || info : media_url
}

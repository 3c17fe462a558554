// Apart from `postContent`, whose sanitiser would come with the home page.

/** The entities that the editor writes itself, which are counted at every keystroke. Others need the parser. */
const ENTITIES = new Map(Object.entries({ '&amp;': '&', '&lt;': '<', '&gt;': '>', '&nbsp;': ' ' }))

const decoded = (entity: string): string =>
  ENTITIES.get(entity) ?? new DOMParser().parseFromString(`<p>${entity}`, 'text/html').body.textContent

/** For text whose tags are gone. */
export const decodeEntities = (text: string): string => text.replace(/&#?\w+;/g, decoded)

/** The text of formatted content, a line for each paragraph. */
export function textOfHtml(html: string): string {
  const text = html.replace(/<\/(p|div|h\d)>|<br\s*\/?>/gi, '\n').replace(/<[^<>]*>/g, '')
  return decodeEntities(text).trimEnd()
}

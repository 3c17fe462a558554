import DOMPurify, { type Config } from 'dompurify'

/** Rich text as a tree, in place of HTML. */
export type RichNode =
  | { type: 'text'; text: string }
  | { type?: 'node'; name: string; attrs?: Record<string, unknown>; children?: RichNode[] }

const TAGS =
  'a abbr address article audio b big blockquote br caption center cite code col colgroup dd del div dl dt em ' +
  'figcaption figure font footer h1 h2 h3 h4 h5 h6 header hr i img ins li main mark nav ol p pre q s section small ' +
  'source span strike strong sub sup table tbody td tfoot th thead tr tt u ul video'
const ATTRIBUTES =
  'align alt border cellpadding cellspacing color colspan height href poster rowspan size span src start style title ' +
  'type valign width'
/** No property that can position content outside its box or load a file. */
const STYLES = new Set(
  (
    'background-color border border-bottom border-left border-right border-top color font-size font-style font-weight ' +
    'height letter-spacing line-height margin margin-bottom margin-left margin-right margin-top max-width min-width ' +
    'padding padding-bottom padding-left padding-right padding-top text-align text-decoration text-indent ' +
    'vertical-align white-space width'
  ).split(' '),
)

const ALLOWED = {
  ALLOWED_TAGS: TAGS.split(' '),
  ALLOWED_ATTR: ATTRIBUTES.split(' '),
  /** http(s) addresses and relative ones, such as routes. */
  ALLOWED_URI_REGEXP: /^(?:https?:|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
  ALLOW_ARIA_ATTR: false,
  ALLOW_DATA_ATTR: false,
  RETURN_DOM_FRAGMENT: true,
} as const satisfies Config

/** Limits far above any real text; more markup or deeper nesting would freeze the browser. */
const MAX_TAGS_AND_ATTRIBUTES = 10_000
const MAX_DEPTH = 100
/** The parser reopens these in every following paragraph until they are closed. */
const FORMATTING_TAG = /^<\/?(b|big|code|em|font|i|nobr|s|small|strike|strong|tt|u)\b/i
const OPTIONALLY_CLOSED_TAG = /^<\/?(br|col|d[dt]|hr|img|li|p|source|t[dhr])\b/i

const purifier = DOMPurify(window)
purifier.addHook('uponSanitizeAttribute', (element, attribute) => {
  if (attribute.attrName !== 'style') return
  const styles = attribute.attrValue.split(';').filter(isPlain)
  attribute.attrValue = (element.nodeName === 'IMG' ? fitPicture(styles) : styles).join(';')
})

/** Sanitises untrusted HTML or rich text and returns it as DOM nodes. */
export function cleanHtml(content: string | RichNode[]): DocumentFragment {
  const html = typeof content === 'string' ? content : content.map(writeNode).join('')
  let marks = 0
  let depth = 0
  const formats: string[] = []
  const tidy = html.replace(/<\/?[a-z][^<>]*>?/gi, (tag) => {
    marks += tag.split('=').length + formats.length
    const level = OPTIONALLY_CLOSED_TAG.test(tag) ? 0 : tag.startsWith('</') ? depth-- : ++depth
    if (marks > MAX_TAGS_AND_ATTRIBUTES || level > MAX_DEPTH) return ''
    followFormats(formats, tag)
    return joinStyles(tag)
  })
  const nodes = purifier.sanitize(tidy, ALLOWED) ?? new DocumentFragment()
  // Without `alt`, a screen reader would read out the file name.
  for (const picture of nodes.querySelectorAll('img:not([alt])')) picture.setAttribute('alt', '')
  return nodes
}

/** Updates the list of open formatting tags. */
function followFormats(open: string[], tag: string): void {
  const name = FORMATTING_TAG.exec(tag)?.[1]?.toLowerCase()
  if (!name) return
  const place = open.lastIndexOf(name)
  if (!tag.startsWith('</')) open.push(name)
  else if (place >= 0) open.splice(place, 1)
}

function writeNode(node: RichNode): string {
  if ('text' in node) return node.text.replaceAll('<', '&lt;')
  const attributes = Object.entries(node.attrs ?? {}).map(
    ([name, value]) => ` ${name}="${String(value).replaceAll('"', '&quot;')}"`,
  )
  const end = node.name === 'br' ? '' : `</${node.name}>`
  return `<${node.name}${attributes.join('')}>${(node.children ?? []).map(writeNode).join('')}${end}`
}

/** Merges a tag's `style` attributes: callers prepend their own, and browsers read only the first. */
function joinStyles(tag: string): string {
  const styles: string[] = []
  const bare = tag.replace(
    /\sstyle\s*=\s*(?:"([^"]*)"|'([^']*)')/gi,
    (_, double?: string, single?: string) => {
      styles.push(double ?? single ?? '')
      return ''
    },
  )
  if (styles.length < 2) return tag
  const style = styles.join(';').replaceAll('"', '&quot;')
  return bare.replace(/^<[^\s/>]+/, (name) => `${name} style="${style}"`)
}

function isPlain(style: string): boolean {
  const [, name = ''] = /^\s*([\w-]+)\s*:[\w\s.,#%()!+-]+$/.exec(style) ?? []
  return STYLES.has(name.toLowerCase())
}

/** Emoji keep their size, whatever is forced on the pictures around them; all others keep their proportions. */
function fitPicture(styles: string[]): string[] {
  const isEmoji = styles.some((style) => /^\s*width\s*:\s*([1-3]?\d|4[0-8])px\s*$/i.test(style))
  return styles.filter((style) => !(isEmoji ? /!/ : /^\s*height/i).test(style))
}

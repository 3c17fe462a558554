import { mkdirSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { resolve } from 'node:path'
import type { IconifyJSON } from '@iconify-json/ph'
import svg2ttf from 'svg2ttf'
import svgpath from 'svgpath'
import type { Plugin } from 'vite'
import { compress } from 'woff2-encoder'

interface IconFonts {
  /** Font -> picture -> the classes that draw it. */
  families: Record<string, Record<string, string>>
  /** Class -> its code point, where it must be a fixed one. */
  codePoints: Record<string, number>
}

interface Glyph {
  name: string
  picture: string
  code: number
}

const SHEET = 'icon-fonts.css'
/** Units of an em; the pictures are drawn on a square of 256. */
const EM = 1024
const DESCENT = 128
/** Glyphs without a fixed code point are numbered from here, one number for each picture. */
const FIRST_FREE_CODE = 0xec00

/** `import('icon-fonts.css')`: the icon classes, with a font for each family that holds only what it names. */
export function iconFonts({ families, codePoints }: IconFonts): Plugin {
  const folder = resolve('node_modules/.cache/icon-fonts')
  const pictures = [...new Set(Object.values(families).flatMap(Object.keys))]
  let sheet: Promise<string> | undefined

  const glyphsOf = (family: string): Glyph[] =>
    Object.entries(families[family] ?? {}).flatMap(([picture, names]) =>
      names.split(' ').map((name) => ({
        name,
        picture,
        code: codePoints[name] ?? FIRST_FREE_CODE + pictures.indexOf(picture),
      })),
    )

  async function write(): Promise<string> {
    mkdirSync(folder, { recursive: true })
    const styles = Object.keys(families).map(async (family) => {
      const glyphs = glyphsOf(family)
      writeFileSync(resolve(folder, `${family}.woff2`), await compress(drawFont(family, glyphs)))
      return stylesOf(family, glyphs)
    })
    const file = resolve(folder, SHEET)
    writeFileSync(file, (await Promise.all(styles)).join('\n'))
    return file
  }

  return {
    name: 'icon-fonts',
    enforce: 'pre',
    resolveId: { filter: { id: /^icon-fonts\.css$/ }, handler: () => (sheet ??= write()) },
  }
}

function drawFont(family: string, glyphs: Glyph[]): Uint8Array {
  const set = createRequire(import.meta.url)('@iconify-json/ph/icons.json') as IconifyJSON
  const outlines = new Map(glyphs.map(({ code, picture }) => [code, outlineOf(set, picture)]))
  const drawn = [...outlines].map(
    ([code, outline]) => `<glyph unicode="&#${code};" horiz-adv-x="${EM}" d="${outline}"/>`,
  )
  const face = `<font-face font-family="${family}" units-per-em="${EM}" ascent="${EM - DESCENT}" descent="-${DESCENT}"/>`
  const font = `<font id="${family}" horiz-adv-x="${EM}">${face}<missing-glyph/>${drawn.join('')}</font>`
  // A fixed timestamp keeps the build reproducible.
  return svg2ttf(`<svg xmlns="http://www.w3.org/2000/svg"><defs>${font}</defs></svg>`, { ts: 0 }).buffer
}

/** Flips the outline: a font's y axis points up from the baseline. */
function outlineOf(set: IconifyJSON, picture: string): string {
  const body = set.icons[picture]?.body
  if (!body) throw new Error(`The icon set has no picture "${picture}".`)
  const paths = [...body.matchAll(/ d="([^"]+)"/g)].map(([, path]) => path)
  const scale = EM / (set.width ?? 256)
  return svgpath(paths.join(''))
    .scale(scale, -scale)
    .translate(0, EM - DESCENT)
    .round(0)
    .toString()
}

/** Some glyph classes are common words: each rule also requires the class of its font. */
function stylesOf(family: string, glyphs: Glyph[]): string {
  const rules = glyphs.map(({ name, code }) => `.${family}.${name}::before{content:"\\${code.toString(16)}"}`)
  return `@font-face{font-family:"${family}";src:url("./${family}.woff2");font-display:block}
.${family}{font-family:"${family}"!important;font-size:16px;font-style:normal;-webkit-font-smoothing:antialiased}
${rules.join('\n')}`
}

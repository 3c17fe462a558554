/*
 * Draws invitation posters as SVG on request. The route takes the poster's name from the path,
 * looks up its texts in the language that the accept-language header asks for, and lays title,
 * rider and button over a landscape. Since one address yields two languages, the answer varies by
 * that header while it may be cached for a day.
 */
import { isEnglish } from '../english'
import { answers, open, refuse, reply } from '../frame'
import { FACE, landscape, motorcycle } from '../world/pictures'
import { lastQuarter } from '../world/time'

interface Poster {
  head: string
  note: string
  paint: string
}

function posters(now: number, inEnglish: boolean): Record<string, Poster> {
  // The heading joins the values in the key order of what lastQuarter returns, so reordering its
  // keys changes the text.
  const quarter = Object.values(lastQuarter(now)).join(' ')
  return inEnglish
    ? {
        sunrise: { head: 'Sunrise ride', note: 'Saturday, 5:42 a.m.', paint: 'white' },
        report: { head: quarter, note: 'Your ride report is here', paint: 'red' },
      }
    : {
        sunrise: { head: '周末去看日出', note: '周六 05:42 出发', paint: 'white' },
        report: { head: quarter, note: '你的骑行报告来了', paint: 'red' },
      }
}

function draw(name: string, { head, note, paint }: Poster): string {
  // The drawing's own size gives way to a place and a size: 90 + 360 + 90 = 540 centres it.
  // Without a drawing for the paint, the poster simply has no rider.
  const rider = (motorcycle(paint) ?? '').replace(
    /width="\d+" height="\d+"/,
    'x="90" y="330" width="360" height="248"',
  )
  const button = `<rect x="190" y="612" width="160" height="64" rx="32" fill="#ff6f2e"/>
<path d="M246 644h46m-18-18 18 18-18 18" fill="none" stroke="#070c27" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>`
  const title = `<g font-family="${FACE}" text-anchor="middle" fill="#fff"><text x="270" y="106" font-size="64" font-weight="700">${head}</text><text x="270" y="162" font-size="32">${note}</text></g>`
  // Inserted before the closing tag, the additions are painted over the landscape.
  return landscape(name, 540, 720).replace(/<\/svg>$/, `${title}${rider}${button}</svg>`)
}

/** Pictures that invite to something: "sunrise.svg", "report.svg". */
export default answers({
  'GET /sandbox/posters/*': open(({ path, now, headers }) => {
    // A path that doesn't end in such a file name gives "", which is no poster's key and so leads
    // to the 404.
    const name = /(\w+)\.svg$/.exec(path)?.[1] ?? ''
    const poster =
      posters(now, isEnglish(headers['accept-language']))[name] ?? refuse(404, 'There is no such poster.')
    return reply(draw(name, poster), {
      type: 'image/svg+xml',
      headers: { 'cache-control': 'max-age=86400', vary: 'accept-language' },
    })
  }),
})

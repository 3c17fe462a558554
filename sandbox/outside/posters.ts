import { answers, open, refuse, reply } from '../frame'
import { landscape, motorcycle } from '../world/pictures'
import { lastQuarter } from '../world/time'

/** The headings are a time and a quarter, which need no translation. */
const posters = (now: number): Record<string, { head: string; paint: string }> => ({
  sunrise: { head: '05:42', paint: 'white' },
  report: { head: Object.values(lastQuarter(now)).join(' '), paint: 'red' },
})

function draw(name: string, head: string, paint: string): string {
  const rider = (motorcycle(paint) ?? '').replace(
    /width="\d+" height="\d+"/,
    'x="90" y="330" width="360" height="248"',
  )
  const button = `<rect x="190" y="612" width="160" height="64" rx="32" fill="#ff6f2e"/>
<path d="M246 644h46m-18-18 18 18-18 18" fill="none" stroke="#070c27" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"/>`
  const title = `<text x="270" y="120" font-family="system-ui, sans-serif" font-size="76" font-weight="700" text-anchor="middle" fill="#fff">${head}</text>`
  return landscape(name, 540, 720).replace(/<\/svg>$/, `${title}${rider}${button}</svg>`)
}

/** Pictures that invite to something: "sunrise.svg", "report.svg". */
export default answers({
  'GET /sandbox/posters/*': open(({ path, now }) => {
    const name = /(\w+)\.svg$/.exec(path)?.[1] ?? ''
    const { head, paint } = posters(now)[name] ?? refuse(404, 'There is no such poster.')
    return reply(draw(name, head, paint), {
      type: 'image/svg+xml',
      headers: { 'cache-control': 'max-age=86400' },
    })
  }),
})

/*
 * Draws race pictures as SVG: a motorcycle at speed, a circuit, or a poster that sets the
 * motorcycle under a title. The route splits the file name into a kind, which picks the drawing
 * function from a table, and a name, which that function interprets. The drawing functions return
 * bare content, and the table wraps it in the outer element with its size. This lets a poster
 * contain a whole action picture.
 */
import { answers, open, refuse, reply } from '../frame'
import { motorcycle } from '../world/pictures'
import { Random } from '../world/random'

/**
 * Keyed by paint: action() takes the inner colour of its background from here, so a new paint
 * needs an entry.
 */
const GLOWS: Record<string, string> = { red: '#ff6f2e', blue: '#2f86f0', white: '#8b5cf6', grey: '#14b88a' }

const svg = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`

/** A motorcycle at speed along a kerb. The picture is 750 square and may be cropped to its middle band. */
function action(paint: string): string {
  const random = new Random(paint)
  // Some streaks start left of the picture, so they seem to run in from outside. They must be
  // drawn before the ground and the kerb, which cover those that lie too low.
  const streaks = Array.from({ length: 22 }, () => {
    const [x, y, length] = [random.whole(-50, 700), random.whole(120, 470), random.whole(60, 260)]
    return `<path d="M${x} ${y}h${length}" stroke="#fff" stroke-width="${random.whole(1, 4)}" stroke-linecap="round" opacity="${random.between(0.06, 0.3)}"/>`
  })
  const machine = (motorcycle(paint) ?? '').replace(
    /width="\d+" height="\d+"/,
    'x="190" y="205" width="400" height="276"',
  )
  // The group is tilted by 6 degrees, so the ground and the kerb run from -100 to 850 to leave no
  // gaps at the sides. The kerb is a white line under a red one with dashes and gaps of 56 each.
  return `<radialGradient id="glow" cx=".62" cy=".42" r=".62"><stop stop-color="${GLOWS[paint]}"/><stop offset="1" stop-color="#10142e"/></radialGradient>
<path d="M0 0h750v750H0z" fill="url(#glow)"/><g transform="rotate(6 375 375)">${streaks.join('')}
<path d="M-100 440h950v500h-950z" fill="#161a30"/><path d="M-100 432h950" stroke="#e8eaf2" stroke-width="18"/>
<path d="M-100 432h950" stroke="#e5322d" stroke-width="18" stroke-dasharray="56"/>${machine}</g>`
}

/** A race track: a closed line through random corners around the centre. */
function circuit(name: string): string {
  const random = new Random(name)
  // The angle grows by an even 24 degrees per corner and only the distance from the centre varies,
  // so the track goes round once without crossing itself. At full reach x stays within 375 ± 340,
  // or 35 to 715, which leaves room for the thick line.
  const corners = Array.from({ length: 15 }, (_, index): [number, number] => {
    const [angle, reach] = [(index / 15) * 2 * Math.PI, random.between(0.35, 1)]
    return [375 + 340 * reach * Math.cos(angle), 250 + 220 * reach * Math.sin(angle)]
  })
  // The point between a corner and the one before it. Index 0 pairs corner 14 with corner 0, and
  // so does index 15, so the last curve ends exactly where the first began.
  const halfway = (index: number) =>
    corners.at(index - 1)!.map((value, axis) => (value + corners[index % 15]![axis]!) / 2)
  // Each corner is the control point of a curve between two halfway points, which makes the joints
  // smooth. A pair of numbers turns into "x,y" when it is put into the string.
  const line = `M${halfway(0)}${corners.map((corner, index) => `Q${corner} ${halfway(index + 1)}`).join('')}z`
  const [x, y] = halfway(0)
  return `<g fill="none" stroke-linejoin="round"><path d="${line}" stroke="#ff6f2e" stroke-width="34" opacity=".16"/>
<path d="${line}" stroke="#f2f4fa" stroke-width="14"/><path d="${line}" stroke="#141a38" stroke-width="2" stroke-dasharray="8 10"/></g>
<circle cx="${x}" cy="${y}" r="14" fill="#ff6f2e" stroke="#fff" stroke-width="5"/>`
}

function poster(name: string): string {
  // "red-3" gives the paint "red" and the round "3". The title is stretched or squeezed to 638,
  // which leaves 56 on either side of 750.
  const [paint = '', round] = name.split('-')
  const title = `<text x="56" y="190" textLength="638" lengthAdjust="spacingAndGlyphs" font-family="system-ui, sans-serif" font-size="132" font-weight="900" font-style="italic" fill="#fff">ROUND ${round}</text>`
  // Moved down by 250, the square action picture fills the poster to its lower edge at 1000 and
  // leaves the top to the title.
  return `<path d="M0 0h750v1000H0z" fill="#10142e"/><g transform="translate(0 250)">${action(paint)}</g>${title}`
}

const PICTURES: Record<string, (name: string) => string> = {
  action: (paint) => svg(750, 750, action(paint)),
  circuit: (name) => svg(750, 500, circuit(name)),
  poster: (name) => svg(750, 1000, poster(name)),
}

/** "action-red.svg", "circuit-anything.svg", and "poster-red-3.svg" for a third round. */
export default answers({
  'GET /sandbox/races/*': open(({ path }) => {
    // The kind ends at the first hyphen, while the name may contain more. Only word characters and
    // hyphens pass, and poster() relies on that when it writes the round into its markup
    // unescaped.
    const [, kind = '', name = ''] = /\/(\w+)-([\w-]+)\.svg$/.exec(path) ?? []
    return reply(PICTURES[kind]?.(name) ?? refuse(404, 'There is no such picture.'), {
      type: 'image/svg+xml',
    })
  }),
})

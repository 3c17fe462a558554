/*
 * Draws an emoji as SVG from the file name in the address, although the name ends in ".png". The
 * name is reduced to the icon set's spelling, and the folder decides whether the drawing moves.
 */
import { answers, open, refuse, reply } from '../frame'
import { emojiBody } from '../world/pictures'

/** Emoji that have another name in the icon set. */
const OTHER_NAMES: Record<string, string> = { 'smiling-face-with-open-hands': 'hugging-face' }

const NOD = `<animateTransform attributeName="transform" type="rotate" dur="1.2s" repeatCount="indefinite" values="-8 16 28;8 16 28;-8 16 28" calcMode="spline" keySplines=".4 0 .6 1;.4 0 .6 1"/>`

/** The community's emoji: "emojistatic/Pig Face.png" keeps still, "emoji/Pig Face.png" nods. */
export default answers({
  'GET /public/static/emoji/*': open(({ path }) => {
    const [folder, file = ''] = decodeURIComponent(path).split('/').slice(-2)
    // "Pig Face.png" becomes "pig-face". A trailing "-skin-tone" goes too, so such files share the
    // plain emoji's drawing.
    const name = file
      .toLowerCase()
      .replaceAll(' ', '-')
      .replace(/(-skin-tone)?\.png$/, '')
    const body = emojiBody(OTHER_NAMES[name] ?? name) || refuse(404, 'There is no such emoji.')
    const picture = folder === 'emoji' ? `<g>${NOD}${body}</g>` : body
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="256" height="256" viewBox="0 0 32 32">${picture}</svg>`
    return reply(svg, { type: 'image/svg+xml', headers: { 'cache-control': 'max-age=86400' } })
  }),
})

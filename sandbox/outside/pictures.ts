import { isEnglish } from '../english'
import { answers, open, refuse, reply } from '../frame'
import { goodsPicture, promotion } from '../world/community/drawing/goods'
import { scene } from '../world/community/scenes'
import { cover, landscape, motorcycle, portrait, seal } from '../world/pictures'

/**
 * Pictures of the made-up world as files: "motorcycle-blue.svg", "portrait-cowboy-hat-face.svg" and
 * "cover-key.svg" with a name of the emoji set, "landscape-anything.svg", and the scenes of the community:
 * "scene-lake-12.svg".
 */
export default answers({
  'GET /sandbox/pictures/*': open(({ path, headers }) => {
    const [, kind, name = ''] = /(\w+)-([^/]+)\.svg(?:_\w+)?$/.exec(decodeURIComponent(path)) ?? []
    const draw = { motorcycle, portrait, seal, cover, landscape, scene, goods: goodsPicture }[kind ?? '']
    const picture =
      kind === 'promotion' ? promotion(name, isEnglish(headers['accept-language'])) : draw?.(name)
    if (!picture) refuse(404, 'There is no such picture.')
    return reply(picture, {
      type: 'image/svg+xml',
      headers: { 'cache-control': 'max-age=86400', vary: 'accept-language' },
    })
  }),
})

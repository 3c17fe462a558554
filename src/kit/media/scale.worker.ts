import { encodePicture, type PictureCut, type PictureFormat } from './encode'

/** From 0 to 1, as fractions of the picture's width and height. */
export interface PictureArea {
  x: number
  y: number
  width: number
  height: number
}

export interface ScaleJob extends PictureFormat {
  original: Blob | VideoFrame | ImageBitmap
  longest: number
  area?: PictureArea
}

const WHOLE: PictureArea = { x: 0, y: 0, width: 1, height: 1 }

/** Posts the scaled picture, or undefined when the browser can't read it. */
onmessage = async ({ data }: MessageEvent<ScaleJob>) => {
  const { original, longest, area = WHOLE, ...format } = data
  try {
    const picture = await createImageBitmap(original)
    if (!(original instanceof Blob)) original.close()
    const [width, height] = [picture.width * area.width, picture.height * area.height]
    const cut: PictureCut = [picture.width * area.x, picture.height * area.y, width, height]
    postMessage(await encodePicture(picture, cut, Math.min(1, longest / Math.max(width, height)), format))
  } catch {
    postMessage(undefined)
  }
}

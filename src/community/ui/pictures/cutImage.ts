import { useInit } from '@/community/store'

/** Matches the URLs of files in either cloud storage. */
const inCloud = /aliyuncs|myqcloud/

/**
 * The URL of a resized picture. Sizes are in pixels, and 0 leaves a side unconstrained. Mode 1 crops to fill the box,
 * mode 2 fits the whole picture into it.
 */
export function cutImage(url: string, mode: 1 | 2, width: number, height: number): string {
  const { picture_magnification: factor, ali_video_is_open, tencent_video_is_open } = useInit().config
  const [w, h] = [Math.floor(width) * factor, Math.floor(height) * factor]
  const [file = ''] = url.split('?')

  if (!file || /^(data|blob):/.test(file)) return url
  if (!inCloud.test(file)) return `${file}_${w}x${h}m${mode}`
  if (ali_video_is_open) {
    const sides = [w && `w_${w}`, (h || !w) && `h_${h || ''}`].filter(Boolean)
    return `${file}?x-oss-process=image/resize,${mode === 1 ? 'm_fill' : 'm_lfit'},${sides.join()}`
  }
  if (!tencent_video_is_open) return file
  const [wide, high] = [w || '', h || '']
  return `${file}?${mode === 1 ? `imageView2/1/w/${wide}/h/${high}` : `imageMogr2/thumbnail/${wide}x${high}`}`
}

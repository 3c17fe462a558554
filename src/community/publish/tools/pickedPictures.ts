import { usePickedMedia } from '@/community/store'
import { configWeixin, type Weixin } from '@/community/ui/browsers/weixin'

/** Takes the pictures that another page has picked for an editor. With `weixin`, they are ids from its picker. */
export async function takePickedPictures(): Promise<{ paths: string[]; weixin?: Weixin }> {
  const picked = usePickedMedia()
  const paths = picked.publishImages
  const isFromWeixin = paths.length > 0 && Object.keys(picked.publishJweixin).length > 0
  picked.publishImgChoose([])
  picked.updatePublishImgWeixin({})
  return { paths, weixin: isFromWeixin ? await configWeixin() : undefined }
}

/*
 * Lets the user pick up to nine pictures, with WeChat's picker if the site is set up for it and
 * the device's otherwise. The store stays unchanged until the caller runs the returned function.
 */
import { chooseImages } from '@/kit/devices'
import { useInit, usePickedMedia } from '@/community/store'
import { chooseImage, isWeixin } from '@/community/ui/browsers/weixin'

const MAX_PICTURES = 9

/** Picks pictures. Returns what leaves them in the store for the short-post editor. */
export async function toChooseImg(): Promise<() => void> {
  const picked = usePickedMedia()
  if (isWeixin() && useInit().config.is_wechat_set) {
    const localIds = await chooseImage(MAX_PICTURES)
    return () => {
      picked.publishImgChoose(localIds)
      picked.updatePublishImgWeixin({ localIds })
    }
  }
  const paths = (await chooseImages({ count: MAX_PICTURES })).map(({ path }) => path)
  return () => picked.publishImgChoose(paths)
}

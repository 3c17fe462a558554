import { chooseImages } from '@/kit/devices'
import { useInit, usePickedMedia } from '@/community/store'
import { chooseImage, isWeixin } from '@/community/ui/browsers/weixin'

const MAX_PICTURES = 9

/** Picks pictures and leaves them in the store for the short-post editor. */
export async function toChooseImg(): Promise<void> {
  const picked = usePickedMedia()
  if (isWeixin() && useInit().config.is_wechat_set) {
    const localIds = await chooseImage(MAX_PICTURES)
    picked.publishImgChoose(localIds)
    picked.updatePublishImgWeixin({ localIds })
  } else {
    picked.publishImgChoose((await chooseImages({ count: MAX_PICTURES })).map(({ path }) => path))
  }
}

import { watch } from 'vue'
import { onShare, onShow, usePage } from '@/kit/pages'
import { afterPaint } from '@/kit/views/measure'
import type { PostDetail } from '@/community/api/records/post'
import { configDeployAddress } from '@/community/core/appConfig'
import { onLaunched } from '@/community/core/launched'
import { useAccount } from '@/community/store'
import { ddShare } from '@/community/ui/browsers/dingTalk'
import { invokeShare } from '@/community/ui/browsers/weixin'
import { linkTo } from '@/community/ui/post/postActions'
import type { ShareContent } from '@/community/ui/share/defaultShare'
import { getPostShareContent } from '@/community/ui/share/postShare'

/** Asks the image server for the size of a share card. */
const CARD_PICTURE_SUFFIX = '_390x318m1'

/** Tells the share menus of WeChat, DingTalk and the platform about the post. */
export function useShareData(post: () => PostDetail): void {
  const page = usePage()
  const account = useAccount()

  const content = (): ShareContent => ({
    ...getPostShareContent(post(), post().image, post().forum.logo_src_pc_98),
    link: linkTo(post(), account.shareCode || undefined),
  })

  /** Every page that shows gets the site's default content first. */
  async function wechatShareH5(): Promise<void> {
    await Promise.all([onLaunched, afterPaint()])
    if (page.isVisible) await Promise.all([invokeShare(content()), ddShare(content)])
  }

  watch([post, () => account.shareCode], wechatShareH5)
  onShow(wechatShareH5)
  onShare(() => {
    const { title, link, imgUrl } = content()
    return {
      title,
      path: link.replace(configDeployAddress, '/'),
      picture: imgUrl && imgUrl + CARD_PICTURE_SUFFIX,
    }
  })
}

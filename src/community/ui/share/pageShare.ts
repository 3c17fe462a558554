import { ref, watchEffect } from 'vue'
import { onHide, onShow } from '@/kit/pages'
import { browserKind } from '@/kit/system'
import { onLaunched } from '@/community/core/launched'
import { ddShare } from '../browsers/dingTalk'
import { invokeShare } from '../browsers/weixin'
import { defaultShare, type ShareContent, shareTitle } from './defaultShare'

/**
 * Sets what the menus of WeChat and DingTalk share while the page shows. `content` is undefined until the page has
 * loaded; what it leaves out keeps the site's default.
 */
export function usePageShare(
  content: () => (Partial<ShareContent> & { title: string }) | undefined,
  { withSiteName = true } = {},
): void {
  const isShown = ref(false)
  // Every show sets the default content first.
  onShow(() => onLaunched.then(() => (isShown.value = true)))
  onHide(() => (isShown.value = false))

  watchEffect(() => {
    const own = isShown.value && browserKind() !== 'plain' && content()
    if (!own) return
    const share = { ...defaultShare(), ...own, title: withSiteName ? shareTitle(own.title) : own.title }
    void Promise.all([invokeShare(share), ddShare(() => share)])
  })
}

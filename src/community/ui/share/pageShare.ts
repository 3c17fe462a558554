import { ref, watchEffect } from 'vue'
import { onHide, onShow } from '@/kit/pages'
import { onLaunched } from '@/community/core/globals'
import { invokeShare, isWeixin } from '../browsers/weixin'
import { type ShareContent, shareTitle } from './defaultShare'

/** Sets what WeChat's own menu shares while the page shows. `content` is undefined until the page has loaded. */
export function usePageShare(content: () => ShareContent | undefined): void {
  const isShown = ref(false)
  // Every show sets the default content first.
  onShow(() => onLaunched.then(() => (isShown.value = true)))
  onHide(() => (isShown.value = false))

  watchEffect(() => {
    const own = isShown.value && isWeixin() && content()
    if (own) void invokeShare({ ...own, title: shareTitle(own.title) })
  })
}

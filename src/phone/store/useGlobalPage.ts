import { computed } from 'vue'
import { systemInfo } from '@/kit/system'
import { getApp } from '@/phone/core/app'
import { CAR_MODEL } from '@/phone/core/carPicture'
import { useHome } from './home'

/** What most pages need of their surroundings. */
export function useGlobalPage() {
  const home = useHome()
  const { showPageLoading, hidePageLoading, setPageTitle } = getApp()
  return {
    statusBarHeight: computed(() => systemInfo().statusBarHeight),
    appTheme: computed(() => home.theme),
    appColors: home.themeColors,
    /** The page's style class. */
    pageTheme: computed(() => `theme_${home.theme}`),
    bdStyle: home.themeColors,
    amapApiKey: home.amapApiKey,
    amapWebKey: home.amapWebKey,
    defaultCarImg: computed(() => home.defaultCarImg || CAR_MODEL),
    showPageLoading: (loadingText?: string) => showPageLoading({ loadingText }),
    hidePageLoading,
    setPageTitle,
  }
}

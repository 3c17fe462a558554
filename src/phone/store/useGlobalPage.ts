/*
 * Gathers what pages need from the theme and picture stores, the settings and the app object.
 * Values wrapped in `computed` follow their source, whereas the map keys are read once per call.
 * `appColors` and `bdStyle` are one and the same object under two names.
 */
import { computed } from 'vue'
import { systemInfo } from '@/kit/system'
import { getApp } from '@/phone/core/app'
import { CAR_MODEL } from '@/phone/core/carPicture'
import { settings } from '@/phone/core/settings'
import { usePicturesStore } from './pictures'
import { useThemeStore } from './theme'

/** Theme, map keys, default vehicle picture and loading overlay, which many pages need. */
export function useGlobalPage() {
  const pictures = usePicturesStore()
  const theme = useThemeStore()
  const { showPageLoading, hidePageLoading, setPageTitle } = getApp()
  return {
    statusBarHeight: computed(() => systemInfo().statusBarHeight),
    appTheme: computed(() => theme.theme),
    appColors: theme.themeColors,
    /** The page's style class. */
    pageTheme: computed(() => `theme_${theme.theme}`),
    bdStyle: theme.themeColors,
    amapApiKey: settings.amapApiKey,
    amapWebKey: settings.amapWebKey,
    defaultCarImg: computed(() => pictures.defaultCarImg || CAR_MODEL),
    // Pages pass a plain text, which is wrapped here into the options object that the app's method
    // takes.
    showPageLoading: (loadingText?: string) => showPageLoading({ loadingText }),
    hidePageLoading,
    setPageTitle,
  }
}

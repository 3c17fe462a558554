import { computed, ref } from 'vue'
import { delay } from '@/kit/delay'
import { choose, hideLoading, showLoading, toast } from '@/kit/feedback'
import { onLoad, onShow } from '@/kit/pages'
import { useAction, useRecord } from '@/kit/state'
import { phoneStorage } from '@/kit/storage'
import { setLocale, systemInfo } from '@/kit/system'
import { getLanguage, t } from '@/kit/text'
import { clickCheckAppVersion, hasNewAppVersion } from '@/phone/app'
import { convertBytesToSize } from '@/phone/core/filters'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import { chooseLanguage } from '@/phone/core/language'
import { relaunch, VEHICLE_TAB } from '@/phone/core/routes'
import { useVehicleStore } from '@/phone/store/vehicle'

const LANGUAGES = ['zh-CN', 'en-US']
const RELAUNCH_DELAY_MS = 500

const languageName = (language: string): string => t(`common.${language}`)

export function useSystemSettings() {
  const vehicle = useVehicleStore()
  const usedBytes = ref(0)
  const hasNewVersion = useRecord(hasNewAppVersion, { quiet: true })

  const systemData = computed(() => ({
    cache: convertBytesToSize(usedBytes.value),
    multilingual: languageName(getLanguage()),
    appVersion: systemInfo().appVersion,
    newVersionTips: hasNewVersion.data ? t('app.newVersionTips') : '',
  }))

  function measureStorage(): void {
    usedBytes.value = phoneStorage.usedBytes()
  }

  function clearCache(): void {
    cacheUtil.delAll()
    // The next start can then tell whether a widget's tap was still meant for the current vehicle.
    vehicle.setCarBaseInfo(vehicle.carBaseInfo)
    measureStorage()
    toast(t('app.appTip16'))
  }

  const switchLanguage = useAction(async () => {
    const language = LANGUAGES[(await choose({ entries: LANGUAGES.map(languageName) })) ?? -1]
    if (!language || language === getLanguage()) return
    showLoading(t('app.appTip28'), { mask: true })
    setLocale(language)
    chooseLanguage()
    UserUtil.setLange()
    await delay(RELAUNCH_DELAY_MS)
    hideLoading()
    // Open pages hold records in the old language.
    await relaunch(VEHICLE_TAB)
  })

  const checkVersion = useAction(async () => (hasNewVersion.data = await clickCheckAppVersion()))

  onLoad(() => hasNewVersion.reload())
  onShow(measureStorage)

  return { systemData, clearCache, switchLanguage, checkVersion }
}

import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { getTheme, getThemeChoice, onThemeChange, setTheme } from '@/kit/system'

/** Colours for styles bound in templates. They are CSS variables, so they follow the theme. */
const themeColors = {
  text_color_default: 'var(--text)',
  text_color_main: 'var(--text)',
  text_color_grey: 'var(--text-3)',
  theme_color_main: 'var(--accent)',
  icon_color_main: 'var(--text-2)',
  page_color_back: 'var(--page)',
  dialog_color_back: 'var(--surface)',
  navBg: 'var(--page)',
  navBg1: 'var(--surface)',
}

export const useThemeStore = defineStore('theme', () => {
  const theme = shallowRef(getTheme())
  const themeImgs = computed(() => ({
    homeBackImageSrc: `/static/img/iconFile/${theme.value}_page_back.png`,
  }))

  function initTheme(): void {
    theme.value = getTheme()
  }
  onThemeChange(initTheme)

  return {
    theme,
    themeColors,
    themeImgs,
    appThemeSet: computed(getThemeChoice),
    initTheme,
    setAppThemeSet: setTheme,
  }
})

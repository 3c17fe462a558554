/*
 * Mirrors the theme in reactive state, so that whatever depends on it follows a change. Each
 * notice from onThemeChange makes initTheme read the theme again, and the background's address
 * follows: a theme called "dark" would give dark_page_back.png.
 */
import { defineStore } from 'pinia'
import { computed, shallowRef } from 'vue'
import { getTheme, getThemeChoice, onThemeChange, setTheme } from '@/kit/system'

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
    themeImgs,
    appThemeSet: computed(getThemeChoice),
    initTheme,
    setAppThemeSet: setTheme,
  }
})

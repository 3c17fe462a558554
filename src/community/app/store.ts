import { defineStore } from 'pinia'
import { type CSSProperties, ref } from 'vue'
import { setter } from '@/community/store'

/** What applies to every page. The app handles it once, so that no page has to. */
export const useShell = defineStore('shell', () => {
  const platform = ref('')
  /** Page views since the last report. */
  const viewNum = ref(0)
  /** A style for the whole document. */
  const filterGrayscale = ref<CSSProperties>({})

  return { platform, viewNum, filterGrayscale, setPlatform: setter(platform), setViewNum: setter(viewNum) }
})

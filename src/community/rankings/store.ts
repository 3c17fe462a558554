import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Remembers the ranking tab that was open last. */
export const useRankTab = defineStore('rankTab', () => {
  /** 0: none was chosen, so the first one shows. */
  const rank = ref({ currentTabIndex: { title_id: 0 } })

  function setRankTabIndex(currentTabIndex: { title_id: number }): void {
    rank.value = { currentTabIndex }
  }

  return { rank, setRankTabIndex }
})

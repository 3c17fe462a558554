import { defineStore } from 'pinia'
import { ref } from 'vue'

/** Remembers the ranking tab that was open last. */
export const useRankTab = defineStore('rankTab', () => {
  const rank = ref({ currentTabIndex: { title_id: 1 } })

  function setRankTabIndex(currentTabIndex: { title_id: number }): void {
    rank.value = { currentTabIndex }
  }

  return { rank, setRankTabIndex }
})

import { defineStore } from 'pinia'
import { ref } from 'vue'
import { memberRef } from '../memberState'
import { setter } from '../setters'
import { ownPicks } from './ownPicks'

/** A board and, optionally, one of its classes. All texts are empty when none is picked. */
export interface SelectedForum {
  fid: string
  fname: string
  tid?: string
  tname?: string
}

export const noBoard = (): SelectedForum => ({ fid: '', fname: '', tid: '', tname: '' })

/** The board that a post is published in, or moved to. */
export const usePickedBoard = defineStore('pickedBoard', () => {
  const boards = {
    /** For a post. */
    selectedForum: ownPicks(noBoard),
    /** For a short post. */
    selectedForum2: ownPicks(noBoard),
    /** For a video post. */
    selectedForum6: ownPicks(noBoard),
  }
  const selectedForum = boards.selectedForum.newest
  const selectedForum2 = boards.selectedForum2.newest
  const selectedForum6 = boards.selectedForum6.newest
  const selectForumLogo = ref('')
  const moveForum = memberRef(noBoard)

  return {
    selectedForum,
    selectedForum2,
    selectedForum6,
    selectForumLogo,
    moveForum,
    startBoard: (slot: keyof typeof boards) => boards[slot].start(),
    setNextBoard: (slot: keyof typeof boards, board: SelectedForum) => void (boards[slot].next.value = board),
    dropNextBoards: () => Object.values(boards).forEach(({ next }) => (next.value = noBoard())),
    updateSelectedForum: setter(selectedForum),
    updateSelectedForum2: setter(selectedForum2),
    updateSelectedForum6: setter(selectedForum6),
    updateSelectedForumLogo: setter(selectForumLogo),
    updateMoveForum: setter(moveForum),
  }
})

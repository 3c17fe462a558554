import { defineStore } from 'pinia'
import { draftRef, memberRef } from '../memberState'
import { setter } from '../setters'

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
  /** For a post. */
  const selectedForum = draftRef(noBoard)
  /** For a short post. */
  const selectedForum2 = draftRef(noBoard)
  /** For a video post. */
  const selectedForum6 = draftRef(noBoard)
  const selectForumLogo = draftRef(() => '')
  const moveForum = memberRef(noBoard)

  return {
    selectedForum,
    selectedForum2,
    selectedForum6,
    selectForumLogo,
    moveForum,
    updateSelectedForum: setter(selectedForum),
    updateSelectedForum2: setter(selectedForum2),
    updateSelectedForum6: setter(selectedForum6),
    updateSelectedForumLogo: setter(selectForumLogo),
    updateMoveForum: setter(moveForum),
  }
})

import { asRecord } from '@/kit/data'
import { tabStorage } from '@/kit/storage'
import type { SelectedForum } from '@/community/store'
import { readBoard } from './form'

const STORAGE_KEY = 'editorBoard'

/** A reload or a login empties the store, and only an editor with some content has a backup. */
export const keepBoard = (board: SelectedForum): void => void tabStorage.set(STORAGE_KEY, readBoard(board))

/** The board for an editor that opens: the one that was picked, or else the one that its address names. */
export function openedBoard(picked: SelectedForum, fid = ''): SelectedForum {
  const last = readBoard(asRecord(tabStorage.get(STORAGE_KEY)))
  return !picked.fid && fid && last.fid === fid ? last : picked
}

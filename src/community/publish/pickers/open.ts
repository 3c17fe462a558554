import { webStorage } from '@/kit/storage'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import type { SelectedForum } from '@/community/store'
import { LAST_BOARD_KEY } from '../handOver'
import { boardSlot, type Kind } from '../kinds'

export const openBoardPicker = ({ type, name }: Kind) =>
  open(name === 'video' ? '/packageA/publish/select-third' : '/user/publish/select-third', {
    query: { type, ...wayBack() },
  })

export const openTopicPicker = () => open('/packageA/publish/select-topic', { query: wayBack() })

/** Makes it the board of the kind, and the one that the picker offers first next time. */
export function commitBoard(kind: Kind, board: SelectedForum): void {
  boardSlot(kind).value = board
  webStorage.set(LAST_BOARD_KEY, board.fid)
}

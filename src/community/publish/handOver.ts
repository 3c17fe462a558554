import { tabStorage } from '@/kit/storage'
import { usePickedBoard, usePickedMedia } from '@/community/store'

declare module '@/kit/bus' {
  interface BusEvents {
    /** A board was picked; says whether it allows anonymous content. */
    back: [board: { fid: string; isAnonymous: boolean }]
    /** The same for a class of that board. */
    backClassify: [boardClass: { fid: string; isAnonymousClassify: boolean }]
    refreshIndexList: []
  }
}

/** The id of the board that was picked last. */
export const LAST_BOARD_KEY = 'lastForum'
export const TOPIC_KEY = 'selectedTopic'

/** Reads what another page has left in storage, and empties the key so that it applies once. */
export function takeHandOver(key: string): unknown {
  const value = tabStorage.get(key)
  if (value) tabStorage.set(key, '')
  return value
}

/** What was picked for an editor that never opened must not reach another one. */
export function dropPicks(): void {
  const picked = usePickedMedia()
  picked.publishImgChoose([])
  picked.updatePublishImgWeixin({})
  picked.updatePublishVideo('')
  usePickedBoard().dropNextBoards()
  tabStorage.remove(TOPIC_KEY)
}

/** The editor that shows next files its content under this topic. */
export function handOverTopic({ id, title }: { id: string; title: string }): void {
  tabStorage.set(TOPIC_KEY, { id, name: title })
}

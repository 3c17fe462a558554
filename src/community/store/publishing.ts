/*
 * Gathers the values that editors and pickers pass along. Most are slots, a ref with a function
 * that replaces its value whole; the two goods lists come from picked, where a single choice
 * toggles and an array replaces the list. One page calls an update function, another reads the
 * ref. A value stays until something writes to it, and nothing here ties it to the session.
 */
import { asText, type DataRecord } from '@/kit/data'
import { picked, slot } from './slot'

/** The board, and its class, that a post goes to; empty texts when none is chosen. */
export interface SelectedForum {
  fid: string
  fname: string
  tid?: string
  tname?: string
}

export interface SelectedReward {
  /** "10000" are tokens. */
  id: string
  name: string
  score: string
  list?: DataRecord[]
}

/** The pictures of a full-screen editor. */
export interface EditContent {
  imgList: string[]
  pathList: string[]
}

/** A picked video as the picker describes it. */
export interface VideoPick {
  tempFilePath: string
  /** Seconds. */
  duration: number
  size: number
}

export type Goods = DataRecord & { id: string | number }

/**
 * A function rather than a constant: slots are deep refs, so one shared object would let a write
 * inside selectedForum show up in moveForum too.
 */
const noForum = (): SelectedForum => ({ fid: '', fname: '', tid: '', tname: '' })
const noPictures = (): EditContent => ({ imgList: [], pathList: [] })
/**
 * Ids compare as text, so goods picked with id 1 are struck off again by id '1'.
 */
const idOf = ({ id }: Goods): string => asText(id)

/** What editors, publish menus and pickers hand to each other. */
export function publishingState() {
  const [selectedForum, updateSelectedForum] = slot(noForum)
  const [selectedForum2, updateSelectedForum2] = slot(noForum)
  const [selectedForum6, updateSelectedForum6] = slot(noForum)
  const [selectForumLogo, updateSelectedForumLogo] = slot(() => '')
  const [moveForum, updateMoveForum] = slot(noForum)
  const [selectedReward, updateSelectedReward] = slot<SelectedReward>(() => ({ id: '', name: '', score: '' }))
  const [reEditMyPost, setReEditMyPost] = slot<DataRecord | ''>(() => '')
  const [closeDraft, setDraftStatus] = slot(() => false)

  const [publishImages, publishImgChoose] = slot<string[]>(() => [])
  const [publishJweixin, updatePublishImgWeixin] = slot<DataRecord>(() => ({}))
  const [publishVideo, updatePublishVideo] = slot<File | string>(() => '')
  const [publishVideoRes, updatePublishVideoRes] = slot<VideoPick | ''>(() => '')
  const [editContent, updateEditContent] = slot(noPictures)
  const [weiboEditContent, updateWeiboEditContent] = slot(noPictures)

  const [shareGoodsList, updateShareGoodsList] = picked(idOf)
  const [shareGoodsListBook, updateShareGoodsListBook] = picked(idOf)

  return {
    selectedForum,
    selectedForum2,
    selectedForum6,
    selectForumLogo,
    moveForum,
    selectedReward,
    reEditMyPost,
    closeDraft,
    publishImages,
    publishJweixin,
    publishVideo,
    publishVideoRes,
    editContent,
    weiboEditContent,
    shareGoodsList,
    shareGoodsListBook,

    updateSelectedForum,
    updateSelectedForum2,
    updateSelectedForum6,
    updateSelectedForumLogo,
    updateMoveForum,
    updateSelectedReward,
    setReEditMyPost,
    setDraftStatus,
    publishImgChoose,
    updatePublishImgWeixin,
    updatePublishVideo,
    updatePublishVideoRes,
    updateEditContent,
    updateWeiboEditContent,
    updateShareGoodsList,
    updateShareGoodsListBook,
    // An empty array replaces a list, whereas a single entry would be toggled in it.
    clearShareGoodsList(): void {
      updateShareGoodsList([])
      updateShareGoodsListBook([])
    },
  }
}

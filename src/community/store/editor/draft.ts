import { defineStore } from 'pinia'
import { ref } from 'vue'
import type { DraftRecord, PostDetail } from '@/community/api/records/post'
import { setter } from '../setters'

/** The pictures of a full-screen editor: their tiles and their stored paths. */
export interface EditContent {
  imgList: string[]
  pathList: string[]
}

const noPictures = (): EditContent => ({ imgList: [], pathList: [] })

/** What an editor opens with, and where it returns to. */
export const useDraft = defineStore('draft', () => {
  /** The post or draft to edit. */
  const reEditMyPost = ref<PostDetail | DraftRecord | ''>('')
  const editContent = ref(noPictures())
  const weiboEditContent = ref(noPictures())
  /** The query of the page to return to, such as "?fid=3". */
  const backPath = ref<{ query?: string }>({})
  /** Tells the publish menu to close its draft panel. */
  const closeDraft = ref(false)

  return {
    reEditMyPost,
    editContent,
    weiboEditContent,
    backPath,
    closeDraft,
    setReEditMyPost: setter(reEditMyPost),
    updateEditContent: setter(editContent),
    updateWeiboEditContent: setter(weiboEditContent),
    updateBackPath: setter(backPath),
    setDraftStatus: setter(closeDraft),
  }
})

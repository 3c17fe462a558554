import { defineStore } from 'pinia'
import { ref } from 'vue'
import type { PostListEntry } from '@/community/api/records/post'
import { memberRef } from './memberState'
import { setter } from './setters'

/** Which video of a list is playing, and the posts that lists hand to the immersive feed. */
export const useVideos = defineStore('videos', () => {
  /** "video-", the post's id, "-" and its index in the list. */
  const videoUniqueStr = ref('')
  const recommendDataList = memberRef<PostListEntry[]>(() => [])
  /** The pinned video post. */
  const indexTopVideoInfo = memberRef<PostListEntry | undefined>(() => undefined)

  return {
    videoUniqueStr,
    recommendDataList,
    indexTopVideoInfo,
    setVideoUniqueStr: setter(videoUniqueStr),
    setRecommendDataList: setter(recommendDataList),
    setIndexTopVideoInfo: setter(indexTopVideoInfo),
  }
})

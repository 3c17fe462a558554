import { defineStore } from 'pinia'
import { ref } from 'vue'
import type { DataRecord } from '@/kit/data'
import { setter } from '../setters'

export interface VideoPick {
  tempFilePath: string
  /** In seconds. */
  duration: number
  size: number
}

/** The pictures or the video that were picked before an editor opened. */
export const usePickedMedia = defineStore('pickedMedia', () => {
  const publishImages = ref<string[]>([])
  /** What WeChat's picker returned for the pictures. */
  const publishJweixin = ref<DataRecord>({})
  const publishVideo = ref<File | string>('')
  const publishVideoRes = ref<VideoPick | ''>('')

  return {
    publishImages,
    publishJweixin,
    publishVideo,
    publishVideoRes,
    publishImgChoose: setter(publishImages),
    updatePublishImgWeixin: setter(publishJweixin),
    updatePublishVideo: setter(publishVideo),
    updatePublishVideoRes: setter(publishVideoRes),
  }
})

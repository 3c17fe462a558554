import { defineStore } from 'pinia'
import type { DataRecord } from '@/kit/data'
import { draftRef } from '../memberState'
import { setter } from '../setters'

export interface VideoPick {
  tempFilePath: string
  /** In seconds. */
  duration: number
  size: number
}

/** The pictures or the video that were picked before an editor opened. */
export const usePickedMedia = defineStore('pickedMedia', () => {
  const publishImages = draftRef<string[]>(() => [])
  /** What WeChat's picker returned for the pictures. */
  const publishJweixin = draftRef<DataRecord>(() => ({}))
  const publishVideo = draftRef<File | string>(() => '')
  const publishVideoRes = draftRef<VideoPick | ''>(() => '')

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

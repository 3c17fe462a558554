import { nextTick, onScopeDispose, type Ref, shallowRef } from 'vue'
import { asRecord } from '@/kit/data'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import type { StoredPicture } from '@/community/api/uploads'
import { Refused } from '@/community/core/http'
import { useDraft } from '@/community/store'
import { showFailure } from '../failure'
import type { PickedPicture } from './pickedPictures'

/** A picture of `UploadImages`. */
export interface UploadItem {
  /** What is shown: a picked file, or the address of a picture that was stored before. */
  filePath: string
  /** In percent. */
  progress?: number
  /** Set once the upload has succeeded. */
  src?: StoredPicture
  /** The id of a picture that was stored before. */
  id?: string
  /** Tells uploads of the same picture apart. */
  key?: number
}

let uploadCount = 0

/** The pictures that the post editor, or the short post's, has left in the store. */
export function editorPictures(isShortPost: boolean): UploadItem[] {
  const { editContent, weiboEditContent } = useDraft()
  const { imgList, pathList } = isShortPost ? weiboEditContent : editContent
  return pathList.map((path, index) => ({ filePath: imgList[index] ?? path, src: { id: '', path } }))
}

interface UploadOptions {
  /** How many more the list may take. */
  room: () => number
  /** Called with the list after each successful upload. */
  stored: (list: UploadItem[]) => void
}

/** All bytes may have gone before the back-end has stored the picture, or refused it. */
const MAX_UNSTORED_PROGRESS = 99

/** Uploads pictures one at a time. Each joins the list when its upload starts, and is removed if that fails. */
export function usePictureUploads(list: Ref<UploadItem[]>, { room, stored }: UploadOptions) {
  /** Pictures whose upload failed on the network, kept for a retry. */
  const lost = shallowRef<PickedPicture[]>([])
  let isBusy = false
  let isOver = false

  async function upload(pictures: PickedPicture[]): Promise<void> {
    isBusy = true
    for (const picture of pictures) {
      if (isOver) break
      if (room() <= 0) {
        toast(t('upload.most', { count: list.value.length }))
        break
      }
      await store(picture)
    }
    isBusy = false
    if (!isOver) hideLoading()
  }

  async function store(picture: PickedPicture): Promise<void> {
    const { filePath, send } = picture
    const key = ++uploadCount
    const withNews = (news: Partial<UploadItem>) =>
      list.value.map((item) => (item.key === key ? { ...item, ...news } : item))

    list.value = [...list.value, { key, filePath, progress: 0 }]
    await nextTick()
    showLoading(t('upload.wait'), { mask: true })
    try {
      const src = await send((percent) => {
        list.value = withNews({ progress: Math.min(percent, MAX_UNSTORED_PROGRESS) })
      })
      stored(withNews({ src, progress: 100 }))
    } catch (reason) {
      list.value = list.value.filter((item) => item.key !== key)
      if (!isOver) explain(reason, picture)
    }
    await nextTick()
  }

  function explain(reason: unknown, picture: PickedPicture): void {
    if (reason instanceof Refused) return showFailure(reason)
    lost.value = [...lost.value, picture]
    toast(t('statusCode' in asRecord(reason) ? 'upload.unreadable' : 'upload.offline'))
  }

  function forget(picture: PickedPicture): void {
    lost.value = lost.value.filter((other) => other !== picture)
  }

  function retry(picture: PickedPicture): Promise<void> {
    forget(picture)
    return upload([picture])
  }

  onScopeDispose(() => {
    isOver = true
    if (!isBusy) return
    hideLoading()
    // Nobody hears how this upload ends, and without its path the picture would be left out unnoticed.
    list.value = list.value.filter(({ progress, src }) => progress === undefined || src)
  })

  return { lost, forget, retry, upload }
}

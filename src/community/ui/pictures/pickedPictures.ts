import { asRecord, asText } from '@/kit/data'
import { chooseImages } from '@/kit/devices'
import { alert } from '@/kit/feedback'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { sendPicture, type StoredPicture, wechatJsSDKUpload } from '@/community/api/uploads'
import { useInit } from '@/community/store'
import { chooseImage, configWeixin, isWeixin, type Weixin } from '../browsers/weixin'

export interface PickedPicture {
  /** What a page can show of it. */
  filePath: string
  send: (onProgress: (percent: number) => void) => Promise<StoredPicture>
}

/** WeChat has a chooser of its own, where the site is set up for it. */
export async function pickPictures(count: number): Promise<PickedPicture[]> {
  const weixin = isWeixin() && useInit().config.is_wechat_set ? await configWeixin() : undefined
  return weixin ? picturesOf(await chooseImage(count), weixin) : pickFromPhone(count)
}

export async function pickFromPhone(count: number): Promise<PickedPicture[]> {
  const files = await chooseImages({ count })
  return picturesOf(files.map(({ path }) => path))
}

/** With `weixin`, the paths are WeChat's names for pictures that were picked there. */
export async function picturesOf(paths: string[], weixin?: Weixin): Promise<PickedPicture[]> {
  if (!weixin) {
    return paths.map((filePath) => ({ filePath, send: (onProgress) => sendPicture(filePath, onProgress) }))
  }
  const pictures = await Promise.all(paths.map((localId) => fromWeixin(localId, weixin)))
  return pictures.filter((picture) => picture !== undefined)
}

async function fromWeixin(localId: string, weixin: Weixin): Promise<PickedPicture | undefined> {
  try {
    const filePath = await shownPicture(localId, weixin)
    return { filePath, send: () => sendFromWeixin(localId, weixin) }
  } catch (reason) {
    void alert(asText(asRecord(reason).errMsg, t('picture.unreadable')))
    return undefined
  }
}

/** On iOS, WeChat's name for a picture shows nothing. */
async function shownPicture(localId: string, weixin: Weixin): Promise<string> {
  if (systemInfo().os !== 'ios') return localId
  return new Promise((resolve, reject) =>
    weixin.getLocalImgData({ localId, success: ({ localData }) => resolve(localData), fail: reject }),
  )
}

/** WeChat takes it first, and the back-end fetches it there. */
async function sendFromWeixin(localId: string, weixin: Weixin): Promise<StoredPicture> {
  const serverId = await new Promise<string>((resolve, reject) =>
    weixin.uploadImage({ localId, success: (answer) => resolve(answer.serverId), fail: reject }),
  )
  return wechatJsSDKUpload(serverId)
}

import { asRecord, asText } from '@/kit/data'
import { chooseImages } from '@/kit/devices'
import { alert } from '@/kit/feedback'
import { systemInfo } from '@/kit/system'
import { t } from '@/kit/text'
import { sendPicture, type StoredPicture, wechatJsSDKUpload } from '@/community/api/uploads'
import { useInit } from '@/community/store'
import { chooseImage, configWeixin, isWeixin, type Weixin } from '../browsers/weixin'

export interface PickedPicture {
  /** A URL for the preview. */
  filePath: string
  send: (onProgress: (percent: number) => void) => Promise<StoredPicture>
}

/** Uses WeChat's picker inside WeChat if the site is set up for it, otherwise the device's. */
export async function pickPictures(count: number): Promise<PickedPicture[]> {
  const weixin = isWeixin() && useInit().config.is_wechat_set ? await configWeixin() : undefined
  return weixin ? picturesOf(await chooseImage(count), weixin) : pickFromPhone(count)
}

export async function pickFromPhone(count: number): Promise<PickedPicture[]> {
  const files = await chooseImages({ count })
  return picturesOf(files.map(({ path }) => path))
}

/** With `weixin`, the paths are the local ids from WeChat's picker. */
export async function picturesOf(paths: string[], weixin?: Weixin): Promise<PickedPicture[]> {
  if (!weixin) {
    return paths.map((filePath) => ({ filePath, send: (onProgress) => sendPicture(filePath, onProgress) }))
  }
  const pictures: PickedPicture[] = []
  // While WeChat reads a picture, it may leave a request for another one unanswered.
  for (const localId of paths) {
    const picture = await fromWeixin(localId, weixin)
    if (picture) pictures.push(picture)
  }
  return pictures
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

/** On iOS a local id can't be used as a picture's URL, so its data is read instead. */
async function shownPicture(localId: string, weixin: Weixin): Promise<string> {
  if (systemInfo().os !== 'ios') return localId
  return new Promise((resolve, reject) =>
    weixin.getLocalImgData({ localId, success: ({ localData }) => resolve(localData), fail: reject }),
  )
}

/** Uploads to WeChat, from where the back-end fetches the picture. */
async function sendFromWeixin(localId: string, weixin: Weixin): Promise<StoredPicture> {
  const serverId = await new Promise<string>((resolve, reject) =>
    weixin.uploadImage({ localId, success: (answer) => resolve(answer.serverId), fail: reject }),
  )
  return wechatJsSDKUpload(serverId)
}

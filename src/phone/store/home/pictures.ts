/*
 * Looks after the current vehicle's picture and the default one, each with its address and size. A
 * new address is stored at once, while measuring and copying go on in the background. Before such
 * a result is kept, the address is compared again, since it may have changed meanwhile.
 */
import { shallowRef } from 'vue'
import { asRecords, asText } from '@/kit/data'
import { optionalNumber, optionalText, partialRecord } from '@/kit/fields'
import { pictureInfo, toDataUrl } from '@/kit/files'
import { ask } from '@/phone/core/ask'
import { BaseUrl } from '@/phone/core/baseUrl'
import { getCachedFile } from '@/phone/core/cachedFile'
import { type ApiEnvelope, cacheUtil } from '@/phone/core/http'
import { remember, type VehicleMemory } from './memory'

type PictureSize = ReturnType<typeof readSize>
const readSize = partialRecord({
  path: optionalText,
  width: optionalNumber,
  height: optionalNumber,
  ratio: optionalNumber,
  /** The picture's address. */
  currentCarImg: optionalText,
})

/** A picture that can't be read has no size. */
async function measure(url: string): Promise<PictureSize> {
  try {
    const info = await pictureInfo(url)
    return { ...info, ratio: info.width / info.height }
  } catch {
    return {}
  }
}

/** The current vehicle's appearance: address, size, and copies that work without a network. */
export function carPictures(memory: VehicleMemory) {
  const address = memory.kept('currentCarImg', asText)
  const size = memory.kept('currentCarImgInfo', readSize)
  const local = memory.kept('currentCarImgNative', asText)
  const dataUrl = memory.kept('currentCarImgBase64', asText)

  function setCurrentCarImg(url: string): void {
    // Size and copies belong to the old address, so they are emptied together with its
    // replacement.
    if (url !== address.state.value) {
      address.save(url)
      size.save({})
      local.save('')
      dataUrl.save('')
    }
    // The size carries the address it was measured for; a match means that this picture has been
    // dealt with.
    if (!url || size.state.value.currentCarImg === url) return
    void keepSize(url)
    void keepCopies(url)
  }

  /** By the time a step ends, its vehicle may have another picture. */
  function whileWanted(url: string) {
    // Fixed when the step starts, so a result that comes after a change of vehicle still goes to
    // the vehicle it was made for.
    const folder = memory.folder()
    return <T>(field: { save(value: T, owner: string): void }, value: T): void => {
      // Read from the storage rather than the state, which may show another vehicle by now.
      if (cacheUtil.get(`${folder}/currentCarImg`) === url) field.save(value, folder)
    }
  }

  async function keepSize(url: string): Promise<void> {
    const save = whileWanted(url)
    const measured = await measure(url)
    // A failed measurement stores no address, so the next call with this picture tries again.
    save(size, measured.width ? { ...measured, currentCarImg: url } : {})
  }

  async function keepCopies(url: string): Promise<void> {
    const save = whileWanted(url)
    const path = await getCachedFile(url, url)
    // Without a cached file the network address takes its place, and no data URL is made.
    save(local, path ?? url)
    if (!path) return
    const data = await toDataUrl(path).catch(() => '')
    if (data) save(dataUrl, data)
  }

  return {
    currentCarImg: address.state,
    currentCarImgInfo: size.state,
    currentCarImgNative: local.state,
    currentCarImgBase64: dataUrl.state,
    setCurrentCarImg,
  }
}

/** The picture of a vehicle without one of its own. */
export function defaultPicture() {
  const defaultCarImg = shallowRef(asText(cacheUtil.get('home/defaultCarImg')))
  const defaultCarImgInfo = shallowRef(readSize(cacheUtil.get('home/defaultCarImgInfo')))

  async function setDefaultCarImg(url: string): Promise<void> {
    defaultCarImg.value = url
    remember('home/defaultCarImg', url)
    const size = url ? await measure(url) : {}
    // A newer address may have been set during the measuring, and this size isn't its own.
    if (defaultCarImg.value !== url) return
    defaultCarImgInfo.value = size
    remember('home/defaultCarImgInfo', size)
  }

  async function getDefaultCarImg(): Promise<ApiEnvelope> {
    const reply = await ask('POST', BaseUrl.commonImage, { imageType: 'default_car_img' })
    const url = asText(asRecords(reply.data)[0]?.url)
    // Not awaited, so the reply returns before the picture is measured; without an address the
    // stored default stays.
    if (url) void setDefaultCarImg(url)
    return reply
  }

  return { defaultCarImg, defaultCarImgInfo, setDefaultCarImg, getDefaultCarImg }
}

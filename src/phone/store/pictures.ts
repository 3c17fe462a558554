/*
 * Keeps the current vehicle's picture with its measured size and local copies, saved per vehicle,
 * beside one default picture that isn't tied to a vehicle. A watcher hands the URL from the
 * vehicle's record to setCurrentCarImg, which empties what belonged to another URL and starts
 * cachePicture. That fetches the file, measures and converts it, and saves the results under the
 * prefix that was current when it began. The default picture takes a shorter path through
 * setDefaultCarImg, which only measures it.
 */
import { defineStore, storeToRefs } from 'pinia'
import { computed, shallowRef, watch } from 'vue'
import { asText } from '@/kit/data'
import { optionalNumber, optionalText, partialRecord } from '@/kit/fields'
import { pictureInfo, toDataUrl } from '@/kit/files'
import { getCachedFile } from '@/phone/core/cachedFile'
import { CAR_MODEL } from '@/phone/core/carPicture'
import { cacheUtil } from '@/phone/core/http'
import { getDefaultCarImgUrl } from './api'
import { cachedPerVehicle, cacheIfChanged } from './cache'
import { useVehicleStore } from './vehicle'

type PictureSize = ReturnType<typeof readSize>
const readSize = partialRecord({
  path: optionalText,
  width: optionalNumber,
  height: optionalNumber,
  ratio: optionalNumber,
  /** The URL that was measured. */
  currentCarImg: optionalText,
})

/** A picture that can't be read has no size. */
async function measure(url: string): Promise<PictureSize> {
  try {
    const info = await pictureInfo(url)
    // 300 by 200 gives a ratio of 1.5.
    return { ...info, ratio: info.width / info.height }
  } catch {
    return {}
  }
}

/** The current vehicle's picture with its size and offline copies, and the default for a vehicle without one. */
export const usePicturesStore = defineStore('pictures', () => {
  const { carBaseInfo, cachePrefix } = storeToRefs(useVehicleStore())
  const source = cachedPerVehicle(cachePrefix, 'currentCarImg', asText)
  const size = cachedPerVehicle(cachePrefix, 'currentCarImgInfo', readSize)
  const localPath = cachedPerVehicle(cachePrefix, 'currentCarImgNative', asText)
  const dataUrl = cachedPerVehicle(cachePrefix, 'currentCarImgBase64', asText)
  const defaultCarImg = shallowRef(asText(cacheUtil.get('home/defaultCarImg')))
  const defaultCarImgInfo = shallowRef(readSize(cacheUtil.get('home/defaultCarImgInfo')))

  function setCurrentCarImg(url: string): void {
    if (url !== source.state.value) {
      // The other three records describe the former URL. They are emptied at once, or pages would
      // show the old copy until the new one is ready.
      source.save(url)
      size.save({})
      localPath.save('')
      dataUrl.save('')
    }
    // The size names the URL it was measured for and is saved last, so a mismatch means that
    // caching never finished. An unchanged URL is then tried again, while a finished one costs no
    // request.
    if (url && size.state.value.currentCarImg !== url) void cachePicture(url, cachePrefix.value)
  }

  /** Measures the local copy, so that the picture is downloaded once. */
  async function cachePicture(url: string, prefix: string): Promise<void> {
    const path = await getCachedFile(url, url)
    // Without a local copy the URL itself is measured and there is no data URL. A failed
    // conversion yields '' instead of rejecting, so the path and size are still saved.
    const [measured, data] = await Promise.all([
      measure(path ?? url),
      path ? toDataUrl(path).catch(() => '') : '',
    ])
    // The rider may have changed vehicles during the download. This vehicle's present URL is then
    // no longer in the state, but in its stored record.
    const vehicleUrl =
      prefix === cachePrefix.value ? source.state.value : cacheUtil.get(`${prefix}/currentCarImg`)
    if (vehicleUrl !== url) return
    localPath.save(path ?? url, prefix)
    if (data) dataUrl.save(data, prefix)
    // An unreadable picture has no width and gets an empty size. That names no URL, so the next
    // setCurrentCarImg tries again.
    size.save(measured.width ? { ...measured, currentCarImg: url } : {}, prefix)
  }

  async function setDefaultCarImg(url: string): Promise<void> {
    defaultCarImg.value = url
    cacheIfChanged('home/defaultCarImg', url)
    const measured = url ? await measure(url) : {}
    // A later call may have set another URL during the measurement, and this size must not be
    // paired with it.
    if (defaultCarImg.value !== url) return
    defaultCarImgInfo.value = measured
    cacheIfChanged('home/defaultCarImgInfo', measured)
  }

  async function getDefaultCarImg(): Promise<void> {
    const url = await getDefaultCarImgUrl()
    if (url) await setDefaultCarImg(url)
  }

  // The sync flush changes the picture in the same call as the vehicle, so no reader sees one
  // without the other. The immediate run covers a vehicle that was set before this store existed.
  watch(
    carBaseInfo,
    ({ carUuid, carAppearanceUrls = '' }) => {
      // A vehicle without a picture passes '', which empties earlier records and starts no
      // download.
      if (carUuid) setCurrentCarImg(carAppearanceUrls)
    },
    { immediate: true, flush: 'sync' },
  )

  return {
    currentCarImg: source.state,
    currentCarImgInfo: size.state,
    currentCarImgNative: localPath.state,
    currentCarImgBase64: dataUrl.state,
    defaultCarImg,
    /** For the pages. A widget can't show the app's own picture. */
    fallbackCarImg: computed(() => defaultCarImg.value || CAR_MODEL),
    defaultCarImgInfo,
    setDefaultCarImg,
    getDefaultCarImg,
  }
})

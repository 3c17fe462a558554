/*
 * Loads the list of further recordings once and fetches thumbnails for those on the camera.
 * Downloads come from the local index, camera files from one listing request. Both paths end in
 * `videos`, whose rows feed the thumbnail watcher and the helpers for covers and playback.
 */
import { type Ref, watch } from 'vue'
import { failureText } from '@/kit/failure'
import { onShow, usePageTimer } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { fetchOne } from '../device/listing'
import { localCoverOf, localRowsOf } from '../local/model'
import { ldvrWarn } from '../log'
import { type DvrLocalEntry, readLocalIndex } from '../media/localIndex'
import type { DvrFile, DvrTab } from '../media/model'
import { hydrateListThumbs, thumbDisplaySrc } from '../media/thumbs'
import { isIosDvr } from '../platform'
import { useDvrStore } from '../store'

/** On iOS the listing would slow the start of the video, so it waits for the first frame, but no longer than this. */
const IOS_DELAY_MS = 8000

type Video = DvrFile | DvrLocalEntry

/** The other recordings of the tab: all downloads, or the camera's newest page. */
export function useMoreVideos(
  { key, camera, property }: DvrTab,
  isLocal: boolean,
  pageAlive: Readonly<Ref<boolean>>,
) {
  const dvr = useDvrStore()
  const { after } = usePageTimer()
  let isRequested = false

  const videos = useRecord<Video[]>(async () => {
    if (isLocal) return localRowsOf(readLocalIndex()[key])
    if (!camera || !dvr.serverUrl) return []
    try {
      return (await fetchOne({ serverUrl: dvr.serverUrl, camera, property, from: 0, tab: key })).rows
    } catch (reason) {
      ldvrWarn('videoPlayer.loadMore.error', { message: failureText(reason) })
      // Thrown on after logging, so that the record sees a failed load and not an empty list.
      throw reason
    }
  })

  function ensureMoreLoaded(): void {
    // A call while the page is not alive doesn't use up the single request.
    if (isRequested || !pageAlive.value) return
    isRequested = true
    void videos.reload()
  }

  // Watching `pageAlive` too restarts the fetching that `isStale` broke off; thumbnails already
  // held are not fetched again.
  watch([() => videos.data, pageAlive], ([rows = []]) => {
    if (!isLocal) void hydrateListThumbs(rows, { isStale: () => !pageAlive.value })
  })
  onShow(() => (isIosDvr() && !isLocal ? after(IOS_DELAY_MS, ensureMoreLoaded) : ensureMoreLoaded()))

  return {
    videos,
    ensureMoreLoaded,
    coverOf: (video: Video): string => ('localPath' in video ? localCoverOf(video) : thumbDisplaySrc(video)),
    // An empty `localPath` falls back to the entry's own `url`.
    playableOf: (video: Video) => ({ ...video, url: ('localPath' in video && video.localPath) || video.url }),
  }
}

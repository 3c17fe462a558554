/*
 * Shows the camera's recordings as a paged list and keeps what each tab has loaded in the session
 * cache. Opening the page or switching tabs sets `tab`, from which the cache key follows, and then
 * has the list call `loadPage`. That answers from the cache or asks the cameras, and only the
 * latest load may write its result back. The cached listing holds each camera's offset, so the
 * page number merely tells a first page from a later one. A deletion corrects the cached listing
 * before the list loads again.
 */
import { computed, onScopeDispose, ref } from 'vue'
import { failureText } from '@/kit/failure'
import { hideLoading, showLoading, toast } from '@/kit/feedback'
import { type LoadPage, usePagedList } from '@/kit/lists'
import { showFailure, useAction, useLatest } from '@/kit/state'
import { t } from '@/kit/text'
import { dataOf, getCameraStatus } from '../camera/api'
import { confirmOnCamera } from '../camera/confirmOnCamera'
import { ldvr2Log, ldvr2Warn, ldvrLog, ldvrWarn, stopwatch } from '../log'
import {
  type DvrFile,
  filterDeviceTabsByCameraStatus,
  findTab,
  pickVisibleTab,
  type TabKey,
  TABS,
} from '../media/model'
import { countThumbs } from '../media/thumbs'
import { useSelection } from '../media/useSelection'
import { useDvrStore } from '../store'
import { deleteRecordings } from './deletion'
import {
  type Listing,
  listSessionCache,
  NEW_LISTING,
  onCardFormatted,
  saveListSession,
  withNextPage,
  withoutRows,
} from './listing'

/** The camera's recordings, one tab at a time. A tab that was seen before comes from the cache. */
export function useDeviceList() {
  const dvr = useDvrStore()
  const tab = ref<TabKey>('frontVideo')
  const tabs = computed(() => filterDeviceTabsByCameraStatus(dvr.cameraStatus))
  // JSON keeps the two parts apart whatever characters the id contains.
  const cacheKey = computed(() => JSON.stringify([dvr.cameraId, tab.value]))
  const latest = useLatest()
  /** Tells the loads apart in the log. */
  let loads = 0

  const summaryOf = (rows: DvrFile[]) => ({
    tab: tab.value,
    listCount: rows.length,
    cachedThumbs: countThumbs(rows),
  })

  const loadPage: LoadPage<DvrFile> = async (page, _size, { fresh }) => {
    const isLatest = latest.start()
    const known = listSessionCache.get(cacheKey.value)
    // A first page passes over a stale entry, or any entry when `fresh` is asked for. A later page
    // needs the entry even if it is stale, because it holds the offsets to go on from.
    const cached = page === 1 && (fresh || known?.isStale) ? undefined : known
    if (page === 1 && cached) {
      ldvrLog(`deviceFiles.session.${list.rows.length ? 'reprime' : 'restore'}`, summaryOf(cached.list))
      // This returns all rows loaded so far, perhaps several pages, as page 1. Page 2 then goes on
      // from the cached offsets, so nothing is fetched twice.
      return { rows: cached.list, hasNextPage: cached.hasMore }
    }
    if (!dvr.serverUrl) return []

    try {
      const listing = await fetchNextPage(cached ?? NEW_LISTING, isLatest)
      // The key is read after the wait. If the rider has turned to another tab, a later load has
      // started, and without this check the old tab's rows would be saved under the new tab's key.
      if (isLatest()) {
        save(cacheKey.value, listing)
        // Told when a listing becomes stale, not again for each further page. A first page starts
        // without the stale entry, so it tells again.
        if (listing.isStale && !cached?.isStale) toast(t('dvr.device.cameraSilent'))
      }
      // The known rows keep their places at the front of the merged list, so the new ones are its
      // tail: with 10 known and 17 in all, the last 7. Without a cached listing the slice takes
      // everything.
      return { rows: listing.list.slice(cached?.list.length), hasNextPage: listing.hasMore }
    } catch (reason) {
      // The list itself shows why a first page failed.
      if (page > 1 && isLatest()) showFailure(reason)
      throw reason
    }
  }

  const list = usePagedList(loadPage)
  const selection = useSelection(() => list.rows)

  async function fetchNextPage(known: Listing, isLatest: () => boolean): Promise<Listing> {
    const { key, camera, property } = findTab(tab.value) ?? TABS[0]
    // A tab without a camera of its own asks every fitted camera.
    const cameras = camera ? [camera] : dvr.cameraStatus
    const seq = ++loads
    const elapsedMs = stopwatch()
    const log = (step: string, data: object, write = ldvrLog) =>
      write(`deviceFiles.loadPage.${step}`, { seq, tab: key, ...data, elapsedMs: elapsedMs() })

    log('start', { reset: known === NEW_LISTING, from: known.from, loading: list.status === 'loading' })
    try {
      const next = await withNextPage(known, { serverUrl: dvr.serverUrl, cameras, property, tab: key })
      const rows = next.list.length - known.list.length
      if (!isLatest()) log('stale', { currentTab: tab.value, currentSeq: loads })
      else if (rows) log('done', { rows, listCount: next.list.length, hasMore: next.hasMore })
      else log('empty', { fetchOk: true })
      return next
    } catch (reason) {
      log('error', { message: failureText(reason) }, ldvrWarn)
      throw reason
    }
  }

  function save(key: string, listing: Listing): void {
    // An empty listing removes the entry, so the tab asks the camera the next time.
    saveListSession(key, listing)
    ldvrLog('deviceFiles.session.save', summaryOf(listing.list))
  }

  async function showTab(key: TabKey): Promise<void> {
    // The key depends on `tab`, so this must come before the cache is read and the list restarts.
    tab.value = key
    selection.cancelEdit()
    const cached = listSessionCache.get(cacheKey.value)
    if (cached) ldvrLog('deviceFiles.switchTab.fromSession', summaryOf(cached.list))
    else ldvrLog('deviceFiles.switchTab.load', { tab: key, seqWillBe: loads + 1 })
    await list.restart()
  }

  /** A download's rows must stay in the list, so it refuses the switch. */
  async function switchTab(key: TabKey, downloading = false): Promise<void> {
    const state = { loading: list.status === 'loading', downloading, listCount: list.rows.length }
    ldvrLog('deviceFiles.switchTab.click', { from: tab.value, to: key, ...state })
    if (downloading) ldvrWarn('deviceFiles.switchTab.skip', { reason: 'downloading', key })
    else if (key === tab.value) ldvrLog('deviceFiles.switchTab.skip', { reason: 'same-tab', key, ...state })
    else await showTab(key)
  }

  async function askForCameras(): Promise<void> {
    if (!dvr.serverUrl) return ldvrWarn('deviceFiles.noServerUrl')
    const status = await getCameraStatus(dvr.serverUrl)
    ldvr2Log('deviceFiles.cameraStatus', status)
    if (!status.ok) ldvr2Warn('deviceFiles.cameraStatus.error', { message: status.message })
    // This runs after a failed request too, so the tabs follow whatever cameras the reply holds.
    dvr.setCameraStatus(status.cameras)
  }

  /** Lists a tab that the fitted cameras have. */
  async function open(): Promise<void> {
    // The tabs are derived from the camera status, so a visible one can only be picked after this.
    await askForCameras()
    const visible = pickVisibleTab(tab.value, tabs.value)
    const cached = listSessionCache.get(cacheKey.value)
    if (visible !== tab.value) {
      ldvr2Log('deviceFiles.cameraStatus.switchTab', { from: tab.value, to: visible })
      await showTab(visible)
    } else if (cached) {
      ldvrLog('deviceFiles.enter.fromSession', summaryOf(cached.list))
      await list.reload()
    } else await list.restart()
  }

  const remove = useAction(async (rows: DvrFile[]) => {
    // The rider can turn to another tab before the question comes.
    const key = cacheKey.value
    const { key: tabKey, property } = findTab(tab.value) ?? TABS[0]
    const content = t('dvr.device.confirmDelete', { count: rows.length })
    if (!(await confirmOnCamera({ title: t('dvr.notice'), content, danger: true }))) return

    showLoading('', { mask: true })
    const source = { serverUrl: dvr.serverUrl, property, tab: tabKey }
    const { reply, deleted } = await deleteRecordings(rows, source).finally(hideLoading)

    // Read only now, since pages may have been added while the question or the deletion was
    // pending. If there is no entry, the empty listing saves nothing.
    const known = listSessionCache.get(key) ?? NEW_LISTING
    const isDone = deleted.length === rows.length
    // Deleted rows lower the offsets: with two front rows gone, 10 becomes 8. If only one of the
    // two is confirmed it becomes 9, and the entry is marked stale so that the next first page
    // asks the camera what it still has.
    save(key, { ...withoutRows(known, deleted), isStale: known.isStale || !isDone })
    list.rows = list.rows.filter(({ id }) => !deleted.some((row) => row.id === id))
    // A refusal throws here, after the confirmed rows have left the cache and the list. Edit mode
    // then stays on, and no success is told.
    if (!isDone) dataOf(reply, 'dvr.deleteFailed')
    selection.cancelEdit()
    toast(t('dvr.deleted'))
    // This also drops a page that was requested with the old offset.
    await list.reload()
  })

  // The cache is emptied before this handler is called, so showing the same tab again reaches the
  // camera.
  onScopeDispose(onCardFormatted(() => void showTab(tab.value)))

  return { tab, tabs, list, selection, switchTab, open, remove }
}

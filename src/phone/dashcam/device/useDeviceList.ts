import { computed, ref } from 'vue'
import { confirm, hideLoading, showLoading, toast } from '@/kit/feedback'
import { type LoadPage, usePagedList } from '@/kit/lists'
import { showFailure, useAction, useLatest } from '@/kit/state'
import { t } from '@/kit/text'
import { dataOf, deleteFiles, getCameraStatus } from '../camera/api'
import { ldvr2Log, ldvrLog } from '../log'
import {
  type DvrFile,
  filterDeviceTabsByCameraStatus,
  findTab,
  pickVisibleTab,
  type TabKey,
  TABS,
} from '../media/model'
import { useSelection } from '../media/useSelection'
import { useDvrStore } from '../store'
import { listSessionCache, NEW_LISTING, saveListSession, withNextPage, withoutRows } from './listing'

/** The camera's recordings, one tab at a time. A tab that was seen before comes from the cache. */
export function useDeviceList() {
  const dvr = useDvrStore()
  const tab = ref<TabKey>('frontVideo')
  const tabs = computed(() => filterDeviceTabsByCameraStatus(dvr.cameraStatus))
  const cacheKey = computed(() => JSON.stringify([dvr.ssid || dvr.serverUrl, tab.value]))
  const latest = useLatest()

  const loadPage: LoadPage<DvrFile> = async (page, _size, { fresh }) => {
    const isLatest = latest.start()
    const cached = page === 1 && fresh ? undefined : listSessionCache.get(cacheKey.value)
    if (page === 1 && cached) return { rows: cached.list, hasNextPage: cached.hasMore }
    if (!dvr.serverUrl) return []

    const { camera, property } = findTab(tab.value) ?? TABS[0]
    const source = { serverUrl: dvr.serverUrl, cameras: camera ? [camera] : dvr.cameraStatus, property }
    try {
      const listing = await withNextPage(cached ?? NEW_LISTING, source)
      if (isLatest()) saveListSession(cacheKey.value, listing)
      return { rows: listing.list.slice(cached?.list.length), hasNextPage: listing.hasMore }
    } catch (reason) {
      // The list itself shows why a first page failed.
      if (page > 1 && isLatest()) showFailure(reason)
      throw reason
    }
  }

  const list = usePagedList(loadPage)
  const selection = useSelection(() => list.rows)

  async function switchTab(key: TabKey): Promise<void> {
    if (key === tab.value) return
    ldvrLog('deviceFiles.switchTab.click', { from: tab.value, to: key })
    tab.value = key
    selection.cancelEdit()
    await list.restart()
  }

  /** Asks which cameras are fitted, and lists a tab that they have. */
  async function open(): Promise<void> {
    if (dvr.serverUrl) {
      const status = await getCameraStatus(dvr.serverUrl)
      ldvr2Log('deviceFiles.cameraStatus', status)
      dvr.setCameraStatus(status.cameras)
    }
    const visible = pickVisibleTab(tab.value, tabs.value)
    if (visible !== tab.value) await switchTab(visible)
    else if (listSessionCache.has(cacheKey.value)) await list.reload()
    else await list.restart()
  }

  const remove = useAction(async (rows: DvrFile[]) => {
    const content = t('dvr.device.confirmDelete', { count: rows.length })
    if (!(await confirm({ title: t('dvr.notice'), content, danger: true }))) return

    const key = cacheKey.value
    showLoading('', { mask: true })
    const paths = rows.map(({ delPath }) => delPath)
    dataOf(await deleteFiles(paths, dvr.serverUrl).finally(hideLoading), 'dvr.deleteFailed')

    saveListSession(key, withoutRows(listSessionCache.get(key) ?? NEW_LISTING, rows))
    list.rows = list.rows.filter((row) => !paths.includes(row.delPath))
    selection.cancelEdit()
    toast(t('dvr.deleted'))
    // This also drops a page that was requested with the old offset.
    await list.reload()
  })

  return { tab, tabs, list, selection, switchTab, open, remove }
}

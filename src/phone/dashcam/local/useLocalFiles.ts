/*
 * Supplies the page of downloaded recordings with its tabs, rows, selection, cover repair and
 * deletion. `localStore` is a snapshot of the stored index, and tabs and rows are computed from
 * it. Changes go through `persist`, which writes to the index and takes a new snapshot. Showing
 * the page or switching the tab starts a pass that cuts the covers still lacking, one row after
 * another.
 */
import { computed, type Ref, ref, shallowRef, watch } from 'vue'
import { confirm, toast } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import { useAction, useLatest } from '@/kit/state'
import { t } from '@/kit/text'
import { ldvrLog, ldvrWarn } from '../log'
import {
  type DvrLocalEntry,
  filterLocalTabsByCameraStatus,
  identityOf,
  localSourceOf,
  readLocalIndex,
  updateLocalIndex,
} from '../media/localIndex'
import { cutCover, removeLocalFile } from '../media/localMedia'
import { pickVisibleTab, type TabKey } from '../media/model'
import { THUMB_FOLDER } from '../media/paths'
import { useSelection } from '../media/useSelection'
import { useDvrStore } from '../store'
import { localCoverOf, localRowsOf } from './model'

/** The downloaded recordings, one tab at a time, with covers that are cut from them where they lack one. */
export function useLocalFiles(firstTab: TabKey, pageAlive: Readonly<Ref<boolean>>) {
  const dvr = useDvrStore()
  const tab = ref(firstTab)
  // Shallow, so the view updates only when the whole store is replaced; changing a bucket in place
  // would go unnoticed.
  const localStore = shallowRef(readLocalIndex())
  const coverPass = useLatest({ subject: () => pageAlive.value })
  /** A cover that fails to load is cut again once per show. */
  const recutIds = new Set<string>()

  const tabs = computed(() => filterLocalTabsByCameraStatus(dvr.cameraStatus, localStore.value))
  const rows = computed(() => localRowsOf(localStore.value[tab.value]))
  const selection = useSelection(() => rows.value)

  function persist(change: (bucket: DvrLocalEntry[]) => DvrLocalEntry[]): void {
    updateLocalIndex(change)
    // Read back rather than kept from memory, so that the list shows what the storage holds, even
    // when it didn't take the change.
    localStore.value = readLocalIndex()
  }

  function setCover({ id }: DvrLocalEntry, cover: string): void {
    const covered = { thumbLocal: cover, displayPath: cover }
    // A row's `id` is already its identity, while a stored entry's `id` is the camera's file name,
    // so the two can't be compared directly.
    persist((bucket) => bucket.map((entry) => (identityOf(entry) === id ? { ...entry, ...covered } : entry)))
  }

  async function renewCover(row: DvrLocalEntry): Promise<void> {
    const source = localSourceOf(row)
    const cover = source && (await cutCover(source, row.name, row.isPhoto ? 'photo' : 'video'))
    // When the cut fails, the entry keeps the cover fields it has.
    if (cover) setCover(row, cover)
  }

  async function hydrateLocalCovers(): Promise<void> {
    const isCurrent = coverPass.start()
    // `setCover` makes `rows` compute a new array, but the loop goes on over the one it started
    // with.
    for (const row of rows.value) {
      if (!isCurrent()) return
      if (!localCoverOf(row).toLowerCase().startsWith(THUMB_FOLDER)) await renewCover(row)
    }
  }

  async function onThumbError(row: DvrLocalEntry): Promise<void> {
    if (!pageAlive.value || recutIds.has(row.id) || !localSourceOf(row)) return
    // Marked before the cut, so that a further error during it doesn't start another.
    recutIds.add(row.id)
    const { name, thumbLocal, displayPath, localPath } = row
    ldvrWarn('localFiles.thumb.error', { name, thumbLocal, displayPath, localPath, src: localCoverOf(row) })
    // Dropping the broken path first lets a photo show itself meanwhile, and also if the new cut
    // fails.
    setCover(row, '')
    await renewCover(row)
  }

  /** An entry whose file can't be removed stays, or the file would fill the phone unseen. */
  const remove = useAction(async (selected: DvrLocalEntry[]) => {
    const content = t('dvr.local.confirmDelete', { count: selected.length })
    if (!(await confirm({ title: t('dvr.notice'), content, danger: true }))) return

    const removedIds = new Set<string>()
    for (const row of selected) {
      const source = localSourceOf(row)
      // An entry without a local source has no file to remove, so just its index entry goes.
      if (!source || (await removeLocalFile(source))) removedIds.add(row.id)
    }
    persist((bucket) => bucket.filter((entry) => !removedIds.has(identityOf(entry))))

    const count = selected.length - removedIds.size
    // Edit mode stays on when some files are left, unlike after a full deletion.
    if (count) return toast(t('dvr.local.notRemoved', { count }))
    selection.cancelEdit()
    toast(t('dvr.deleted'))
  })

  watch(tab, () => {
    selection.cancelEdit()
    void hydrateLocalCovers()
  })
  onShow(() => {
    recutIds.clear()
    // Must come before the tab is picked, because `tabs` depends on which buckets hold entries.
    localStore.value = readLocalIndex()
    const { frontVideo, rearVideo } = localStore.value
    ldvrLog('localFiles.loadLocal', { frontVideo: frontVideo.length, rearVideo: rearVideo.length })
    const visible = pickVisibleTab(tab.value, tabs.value)
    // Changing `tab` starts the pass through the watcher, so calling it here as well would start
    // two.
    if (visible === tab.value) void hydrateLocalCovers()
    else tab.value = visible
  })

  return { tab, tabs, rows, selection, onThumbError, remove }
}

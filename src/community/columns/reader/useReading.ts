import { bus } from '@/kit/bus'
import { onHide, onShow, onUnload, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getReading } from '@/community/api/columns'
import type { ColumnCatalogueEntry } from '@/community/api/records/column'
import { onLaunched } from '@/community/core/launched'
import { tryClick } from './readerCopyGuard'

declare module '@/kit/bus' {
  interface BusEvents {
    /** The viewer reads a lesson, which becomes the one to go on with. */
    lessonOpened: [columnId: string, lesson: ColumnCatalogueEntry]
  }
}

/** The item that the page's query names, guarded against copying while the page shows. */
export function useReading() {
  const { id = '', contentId } = usePage().query
  let isCounted = false
  const reading = useRecord(load, { quiet: true })
  let endGuard: (() => void) | undefined

  /** Coming back to the page is no further reading: on the way out it would become the lesson to go on with. */
  async function load() {
    await onLaunched
    const loaded = await getReading({ id, content_id: contentId, preview: isCounted ? 1 : undefined })
    if (loaded.isReady && !isCounted) {
      isCounted = true
      bus.emit('lessonOpened', id, loaded.contentData)
    }
    return loaded
  }

  onShow(() => {
    endGuard?.()
    endGuard = tryClick()
    // The viewer may have logged in or bought it meanwhile.
    return reading.reload()
  })
  onHide(() => endGuard?.())
  onUnload(() => endGuard?.())

  return reading
}

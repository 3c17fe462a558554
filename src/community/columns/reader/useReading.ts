import { onHide, onShow, onUnload, usePage } from '@/kit/pages'
import { useRecord } from '@/kit/state'
import { getReading } from '@/community/api/columns'
import { onLaunched } from '@/community/core/launched'
import { tryClick } from './readerCopyGuard'

/** The item that the page's query names, guarded against copying while the page shows. */
export function useReading() {
  const { id = '', contentId } = usePage().query
  const reading = useRecord(() => onLaunched.then(() => getReading({ id, content_id: contentId })), {
    quiet: true,
  })
  let endGuard: (() => void) | undefined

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

import { onLoad, usePage } from '@/kit/pages'
import { replace, type SubRoute } from '@/phone/core/routes'

/** For a page that shows what its opener hands it: after a reload it has nothing, so its list takes its place. */
export function requireOpener(list: SubRoute): void {
  const { hasOpener } = usePage()
  onLoad(() => {
    if (!hasOpener) void replace(list)
  })
}

import { onLoad, usePage } from '@/kit/pages'
import { onLaunched } from '@/community/core/launched'
import { historyBack } from '@/community/core/navigation/back'

/** Runs `load` after the launch if the page's query has an `id` above 0, and leaves the page otherwise. */
export function onLoadWithId(load: () => unknown): void {
  const { id } = usePage().query
  onLoad(() => onLaunched.then(Number(id) > 0 ? load : historyBack))
}

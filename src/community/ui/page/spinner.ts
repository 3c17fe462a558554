import { watch } from 'vue'
import { loadingHider, showLoading } from '@/kit/feedback'
import { getCurrentPages, whileHere } from '@/kit/pages'

const SPINNER_DELAY_MS = 400

const topPage = () => getCurrentPages().at(-1)

/** Shows on a slow network that the tap was taken, where no button does. */
export async function spinUntil<Result>(request: Promise<Result>): Promise<Result> {
  const page = topPage()
  let hide = (): void => {}
  let stopWatching = (): void => {}
  const timer = setTimeout(() => {
    // Whoever has gone back already sees another page, which waits for nothing.
    if (topPage() !== page) return
    showLoading()
    hide = loadingHider()
    stopWatching = watch(topPage, hide)
  }, SPINNER_DELAY_MS)
  try {
    return await request
  } finally {
    clearTimeout(timer)
    stopWatching()
    hide()
  }
}

/** For a check before a page opens: `whileHere` with the spinner. */
export const withSpinner = <Result>(request: Promise<Result>): Promise<Result> =>
  spinUntil(whileHere(request))

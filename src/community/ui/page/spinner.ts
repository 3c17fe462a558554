import { loadingHider, showLoading } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'

const SPINNER_DELAY_MS = 400

/** Shows on a slow network that the tap was taken, where no button does. */
export async function spinUntil<Result>(request: Promise<Result>): Promise<Result> {
  let hide = (): void => {}
  const timer = setTimeout(() => {
    showLoading()
    hide = loadingHider()
  }, SPINNER_DELAY_MS)
  try {
    return await request
  } finally {
    clearTimeout(timer)
    hide()
  }
}

/** For a check before a page opens: `whileHere` with the spinner. */
export const withSpinner = <Result>(request: Promise<Result>): Promise<Result> =>
  spinUntil(whileHere(request))

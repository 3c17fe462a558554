import { hideLoading, showLoading } from '@/kit/feedback'

const SPINNER_DELAY_MS = 400

/** For a request between a tap and the page that it opens: on a slow network, shows that the tap was taken. */
export async function withSpinner<Result>(request: Promise<Result>): Promise<Result> {
  let isShown = false
  const timer = setTimeout(() => {
    isShown = true
    showLoading()
  }, SPINNER_DELAY_MS)
  try {
    return await request
  } finally {
    clearTimeout(timer)
    if (isShown) hideLoading()
  }
}

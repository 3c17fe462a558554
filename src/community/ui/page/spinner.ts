import { hideLoading, showLoading } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'

const SPINNER_DELAY_MS = 400

/** `whileHere` that shows on a slow network that the tap was taken. */
export async function withSpinner<Result>(request: Promise<Result>): Promise<Result> {
  let isShown = false
  const timer = setTimeout(() => {
    isShown = true
    showLoading()
  }, SPINNER_DELAY_MS)
  try {
    return await whileHere(request)
  } finally {
    clearTimeout(timer)
    if (isShown) hideLoading()
  }
}

import { UserUtil } from '@/phone/core/http'

/**
 * Answers arrive in any order. Each question gets the test for its own answer: the rider who asked is still
 * logged in, and no later question was answered before.
 */
export function createQuestions(): () => () => boolean {
  let asked = 0
  let answered = 0
  return () => {
    const number = ++asked
    const rider = UserUtil.get()?.userId
    return () => {
      if (number < answered || UserUtil.get()?.userId !== rider) return false
      answered = number
      return true
    }
  }
}

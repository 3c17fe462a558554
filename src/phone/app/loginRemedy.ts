import { asRecord } from '@/kit/data'
import type { Remedy } from '@/kit/state'
import { t } from '@/kit/text'
import { UserUtil } from '@/phone/core/http'

/** A tapped notification can open a page for someone who isn't logged in, whom a retry wouldn't help. */
export function loginRemedy(reason: unknown): Remedy | undefined {
  if (asRecord(reason).code !== 401 || UserUtil.isLogin()) return undefined
  return { text: t('btn.logIn'), run: () => void UserUtil.isLogin(true) }
}

import { toast } from '@/kit/feedback'
import { t } from '@/kit/text'
import { navToLoginUrl } from '@/community/core/login'
import { useDelay } from '../page/delay'

const LOGIN_REDIRECT_DELAY_MS = 1000

/** For a control that a guest has tapped: says that it needs a login, then opens the login page. */
export function useAskToLogIn(): () => void {
  const delay = useDelay()
  return () => {
    toast(t('login.first'))
    delay(LOGIN_REDIRECT_DELAY_MS, navToLoginUrl)
  }
}

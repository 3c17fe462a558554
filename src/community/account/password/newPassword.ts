import { t } from '@/kit/text'
import { loginPage } from '@/community/core/appConfig'
import { encrypt } from '@/community/core/cipherUtils'
import { endSession } from '../endSession'

const MIN_LENGTH = 6
const MAX_LENGTH = 50
const LOGOUT_DELAY_MS = 2000

/** Checks a new password and sends it encrypted. Afterwards the member logs in again. */
export async function savePassword(
  password: string,
  send: (encrypted: string) => Promise<string>,
): Promise<void> {
  if (password.length < MIN_LENGTH) throw new Error(t('password.tooShort'))
  if (password.length > MAX_LENGTH) throw new Error(t('password.tooLong'))
  await endSession(await send(encrypt(password)), LOGOUT_DELAY_MS, loginPage)
}

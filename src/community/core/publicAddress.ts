import { ownAddress } from '@/kit/system'

const LOGIN_SECRETS = /([?&](?:phone|phoneNum|account|verify|code)=)[^&#]*/g

/** Removes what some pages have in their query: a new pay password, and the numbers and codes of a login. */
export function withoutSecrets(address: string): string {
  return address
    .replace(/(wallet\/enter_code\?)code=[^&]*&?/, '$1')
    .replace(/user\/login-reg\/.*/, (page) => page.replace(LOGIN_SECRETS, '$1'))
}

/** The document's address, for whoever shares, stores or reports it. */
export const publicAddress = (): string => withoutSecrets(ownAddress())

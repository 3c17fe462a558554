import { ownAddress } from '@/kit/system'

/** Removes the new pay password, which the page that confirms it has in its query. */
export function withoutSecrets(address: string): string {
  return address.replace(/(wallet\/enter_code\?)code=[^&]*&?/, '$1')
}

/** The document's address, for whoever shares, stores or reports it. */
export const publicAddress = (): string => withoutSecrets(ownAddress())

import { asText } from '@/kit/data'
import { type Query, readAddress } from '@/kit/pages'
import { host } from '@/kit/webview'
import { exposeHook } from '@/kit/webview/bridge'

interface Standby {
  /** Resolves with the route when the rider opens the community. Until then nothing may be sent: it would count as a visit. */
  opened: Promise<unknown>
  /** The auto-login page's query, which the phone asks for only then. */
  signedQuery: Promise<Query>
}

const queryOf = (address: string): Query => readAddress(address.slice(address.indexOf('#') + 1)).query

/** Defined if the phone has loaded the community out of sight, ahead of the tap on its tab. */
export const standby: Standby | undefined =
  host.hasOpened() && queryOf(location.href).standby
    ? {
        opened: new Promise((resolve) => exposeHook('onAppOpen', resolve)),
        signedQuery: new Promise((resolve) =>
          exposeHook('onAppLogin', (address) => resolve(queryOf(asText(address)))),
        ),
      }
    : undefined

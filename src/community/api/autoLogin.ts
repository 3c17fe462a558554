import { type CommunityHttpReply, dataOf, http, Refused } from '@/community/core/http'
import { type LoginSession, readLoginSession } from './records/session'

// The other logins load with their pages.

/** The session, which stands in `data` or beside it, if the answer brings one. */
export function optionalSession(reply: CommunityHttpReply): LoginSession | undefined {
  const login = dataOf((data) => readLoginSession({ ...reply.data, ...data }))(reply)
  return login.token ? login : undefined
}

/** Some refusals of a login come as a success that has a text but no token. */
export function session(reply: CommunityHttpReply): LoginSession {
  const login = optionalSession(reply)
  if (!login) throw new Refused(reply)
  return login
}

export interface AutoLoginFields {
  appKey?: string
  endtimestamp?: string
  user_token?: string
  token?: string
  sign?: string
}

/** Logs in with user data signed by another platform. */
export const userWebsiteAutoLogin = ({
  appKey = '',
  endtimestamp = '',
  user_token = '',
  token = '',
  sign = '',
}: AutoLoginFields) =>
  http
    .change(
      '/commonapi/User/userWebsiteAutoLogin',
      { appKey, endtimestamp, user_token, token, sign },
      'harmless',
    )
    .then(session)

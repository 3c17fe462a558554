import { type CommunityHttpReply, dataOf, http, Refused } from '@/community/core/http'
import { type LoginSession, readLoginSession } from './records/session'

// The other logins load with their pages.

/** The session stands in `data` or beside it. Some refusals come as a success that has a text but no token. */
export function session(reply: CommunityHttpReply): LoginSession {
  const login = dataOf((data) => readLoginSession({ ...reply.data, ...data }))(reply)
  if (!login.token) throw new Refused(reply)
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

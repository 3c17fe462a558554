import type { CommunityHttpReply } from '@/community/core/http'

/** Some operations report success in `code` and may put their message in `msg`; converts that to the usual envelope. */
export function normalized(reply: CommunityHttpReply): CommunityHttpReply {
  const { code, msg } = reply.data
  const info = msg === 'ok' || msg === 'error' ? undefined : msg
  return { ...reply, data: { ...reply.data, msg: code === 200 && msg !== 'error' ? 'ok' : 'error', info } }
}

import { asRecord, asText } from '@/kit/data'
import { given, record, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { type Id, only, type PageQuery, type Switch } from './arguments'
import { noteApplication } from './boards'
import { announced } from './changes'
import { normalized } from './normalized'
import { readCircle } from './records/forum'
import { readFollowUser } from './records/member'

// Small boards that members found, and invitations to them.

export interface CirclePayload {
  name: string
  title: string
  /** The partition that it belongs to. */
  pid: Id
  summary: string
  logo: string
  background: string
  /** Its rules. */
  content: string
  property: Id
}

// prettier-ignore
const circleFields = ['name', 'title', 'pid', 'summary', 'logo', 'background', 'content', 'property'] as const

export const createCircle = (circle: CirclePayload) =>
  announced(
    http
      .change('/agapi/com/createUpdateCircle', only(circle, circleFields, {}), 'once')
      .then(normalized)
      .then(infoOf),
    'boardChanged',
    '',
  )

export const editCircle = (circle: CirclePayload & { id: string }) =>
  announced(
    http
      .change(
        '/agapi/com/createUpdateCircle',
        { id: circle.id, ...only(circle, circleFields, {}) },
        'harmless',
      )
      .then(normalized)
      .then(infoOf),
    'boardChanged',
    circle.id,
  )

export const myCircles = ({ page }: { page: number }) =>
  http.get('/agapi/com/myCircles', { page }).then(rowsOf(readCircle))

export const getCircleDetail = ({ id }: { id: Id }) =>
  http.get('/agapi/com/getCircleById', { id }).then(normalized).then(dataOf(readCircle))

export const abandonCircle = (id: string) =>
  announced(
    http.change('/agapi/com/abandonCircle', { id }, 'once').then(normalized).then(infoOf),
    'boardChanged',
    id,
  )

/** Members who can still be invited. */
export const getInviteUsers = ({ fid, page, row, keyword }: PageQuery & { fid: Id; keyword: string }) =>
  http.get('/agapi/com/get_invite_users', { fid, page, row, keyword }).then(rowsOf(readFollowUser))

/** `uid` may hold several ids, joined by commas. */
export const inviteCircleMember = ({ id, uid }: { id: Id; uid: Id }) =>
  http.change('/agapi/com/inviteCircleMember', { id, uid }, 'once').then(normalized).then(infoOf)

/** The invitation code of a circle; `refresh` makes a new one. */
export const getInviteUrl = ({ id, audit, refresh }: { id: Id; audit: Switch; refresh?: Switch }) =>
  http
    .change('/agapi/com/getInviteUrl', { id, audit, refresh }, 'harmless', 'GET')
    .then(normalized)
    .then(dataOf(record({ url: record({ h5_url: text }) })))
    .then(({ url }) => /[?&]inviteCode=([^&#]*)/.exec(url.h5_url)?.[1] ?? '')

/** Rejects when the invitation is no longer valid. */
export const checkInviteUrl = ({ code }: { code: string }) =>
  http
    .get('/agapi/com/check_invite_url', { code })
    .then(normalized)
    .then(dataOf(record({ fid: text, audit: given })))

/** Accepts an invitation: the viewer joins, or with `audit` applies to join. */
export function getInviteCodeInfo({ code, fid, audit }: { code: string; fid: Id; audit: boolean }) {
  if (audit) noteApplication(fid)
  return announced(
    http
      .change('/agapi/com/activeInviteCode', { code }, 'once', 'GET')
      .then(normalized)
      .then((reply) => ({ info: infoOf(reply), fid: asText(asRecord(reply.data.data).fid) })),
    'boardChanged',
  )
}

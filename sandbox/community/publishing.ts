import { asList, asNumber, asRecords, asText, type DataRecord, parseJson } from '@/kit/data'
import { answers, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { audit } from '../world/community/audit'
import { boards } from '../world/community/boards'
import { mustNotBeMuted } from '../world/community/measures'
import { members } from '../world/community/members'
import { newPost, type Post } from '../world/community/post'
import { postRecord } from '../world/community/postRecords'
import { posts } from '../world/community/posts'
import { viewOf } from '../world/community/records'
import { mayManage } from '../world/community/rights'
import { topics } from '../world/community/topics'
import { town } from '../world/town/town'
import { part } from '../world/world'

interface Draft {
  id: number
  uid: string
  fields: DataRecord
  time: number
}
const drafts = part(() => new Map<number, Draft>())

const ids = (value: unknown): number[] => asText(value).split(',').map(Number).filter(Boolean)

/** Paragraphs of a text that may hold HTML. */
const plain = (html: string): string[] =>
  html
    .replace(/<\/(p|div|h\d|li)>|<br\s*\/?>/gi, '\n')
    .replace(/<[^>]*>/g, '')
    .replace(/&nbsp;/g, ' ')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

const pathsOf = (image: unknown): string[] =>
  (Array.isArray(image) ? image : asList(parseJson(asText(image))))
    .map((entry) => (typeof entry === 'string' ? entry : asText(asRecords([entry])[0]?.image)))
    .filter(Boolean)

function kindOf({ type, is_weibo }: DataRecord): Post['kind'] {
  if (Number(is_weibo) === 1) return 'short'
  return ({ 6: 'video', 11: 'poll', 12: 'question' } as const)[asNumber(type)] ?? 'article'
}

function written({ data, world }: RiderCall) {
  const content = asText(data.content)
  return {
    kind: kindOf(data),
    title: asText(data.title),
    paragraphs: plain(content),
    html: /<\w/.test(content) ? content : undefined,
    pictures: [...pathsOf(data.image), ...(data.video_cover ? [asText(data.video_cover)] : [])],
    board: boards(world).find(({ id }) => id === Number(data.fid)),
    topic: topics(world).find(({ id }) => id === Number(data.oid)),
    goods: ids(data.product_id),
    columns: ids(data.column_id),
    place: asText(data.address),
    isNameless: Number(data.is_nameless) === 1,
    takesComments: data.is_close_comment === undefined || Number(data.is_close_comment) === 1,
    award: asNumber(data.award_score) || undefined,
  }
}

function publish(call: RiderCall): Post | undefined {
  const { data, world, rider, now } = call
  audit(data)
  const member = members(world).of(rider)
  const text = written(call)
  mustNotBeMuted(world, member, text.board)
  if (!text.title && !text.paragraphs.length && !text.pictures.length) {
    return refuse(400, '请输入内容')
  }
  if (Number(data.draft) === 1) {
    const id = asNumber(data.draft_id) || drafts(world).size + 1
    drafts(world).set(id, { id, uid: member.uid, fields: data, time: now })
    return undefined
  }
  drafts(world).delete(asNumber(data.draft_id))
  const known = asNumber(data.id) ? posts(world).byId(data.id) : undefined
  if (known && !mayManage(member, known)) return refuse(400, '没有权限')
  return known ? Object.assign(known, text) : posts(world).publish(member, text)
}

function draftRecord({ id, fields, time }: Draft, call: RiderCall) {
  const post = newPost(id, members(call.world).of(call.rider), time, written({ ...call, data: fields }))
  const { forum, topic, image, product_id, column_id, send_time } = postRecord(post, viewOf(call))
  return { ...fields, id, forum, topic, image, product_id, column_id, create_time: send_time }
}

const draftOf = (call: RiderCall): Draft => {
  const draft = drafts(call.world).get(asNumber(call.data.id))
  return draft && draft.uid === call.rider.userId ? draft : refuse(400, '草稿不存在')
}

export default answers({
  'POST /agapi/com/sendThread': (call) => {
    const post = publish(call)
    return { info: post ? '发布成功' : '保存草稿成功', id: post?.id }
  },
  'POST /agapi/answer/sendQuestion': (call) => {
    const post = publish(call)
    return { info: post ? '发布成功' : '保存草稿成功', needPay: 0, orderId: '', threadId: post?.id ?? '' }
  },
  'POST /agapi/common/userComSitePower': () => ({
    set_pay_thread: 1,
    visit_jurisdiction: 1,
    nameless_send: 1,
    nameless_comment: 1,
    nameless_comment_dominate: 0,
    message_push: 0,
    close_comment: 1,
    upload_file: 1,
    at_friend: 1,
    at_friend_all: 0,
  }),
  'POST /agapi/com/sendThreadPower': () => ({ info: '' }),
  'POST /agapi/user/getDraftList': (call) => {
    const own = [...drafts(call.world).values()].filter(({ uid }) => uid === call.rider.userId)
    const { type } = call.data
    const found = type ? own.filter(({ fields }) => Number(fields.type) === Number(type)) : own
    return rowsOfPage(found.reverse(), call.data).map((draft) => draftRecord(draft, call))
  },
  'POST /agapi/com/user_draft_detail': (call) => draftRecord(draftOf(call), call),
  'POST /agapi/user/deleteDraft': (call) => {
    drafts(call.world).delete(draftOf(call).id)
    return { info: '删除成功' }
  },
  'POST /agapi/com/getRealyAddress': open(({ data }) => {
    const address = town().address({ lng: asNumber(data.lng), lat: asNumber(data.lat) })
    if (!address) return null
    const { street, number, city, district, province } = address
    return {
      address: street + number,
      address_city: city,
      address_district: district,
      address_province: province,
    }
  }),
  'POST /agapi/common/getImageColor': open(() => ({ r: 74, g: 58, b: 94, hex: '#4A3A5E' })),
})

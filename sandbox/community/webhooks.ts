/*
 * Keeps the members' webhook subscriptions: robots' addresses with the channels and boards they
 * are for. All members' subscriptions share one list in the world, and requests reach them through
 * a filter by owner, so a foreign id is refused like an unknown one.
 */
import { asNumber, asText } from '@/kit/data'
import { words } from '@/kit/fields'
import type { Examples } from '../examples'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { boards } from '../world/community/boards'
import { channels } from '../world/community/channels'
import { robotsOf, subscriptions } from '../world/community/robots'

const ownOf = ({ world, rider }: RiderCall) => subscriptions(world).filter(({ uid }) => uid === rider.userId)
const found = (call: RiderCall) =>
  ownOf(call).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '订阅不存在')

/**
 * A saved subscription has just these fields; others in the request are dropped.
 */
const fields = [
  'name',
  'wechat',
  'wechat_sign',
  'ding',
  'ding_sign',
  'fly_book',
  'fly_book_sign',
  'channel',
  'fid',
]

export default answers({
  'POST /agapi/webhook/getList'(call) {
    const own = ownOf(call)
    return {
      data: rowsOfPage(own, call.data).map(({ id, fields: { name } }) => ({ id, name })),
      count: own.length,
    }
  },
  'POST /agapi/webhook/getDetail'(call) {
    // The answer names two stored fields differently and replaces the ids of channels and boards
    // by lists with names.
    const { fly_book, fly_book_sign, channel, fid, ...kept } = found(call).fields
    // An id that no longer has a name is left out.
    const named = (ids: unknown, nameOf: (id: number) => string | undefined) =>
      words(ids).flatMap((id) => (nameOf(Number(id)) ? [{ id, name: nameOf(Number(id)) }] : []))
    return {
      ...kept,
      flying_book: fly_book,
      flying_book_sign: fly_book_sign,
      channel_name: named(channel, (id) => channels.find((entry) => entry.id === id)?.title),
      forum_name: named(fid, (id) => boards(call.world).find((entry) => entry.id === id)?.name),
    }
  },
  'POST /agapi/webhook/edit'(call) {
    const { world, data, rider } = call
    if (!asText(data.name)) return refuse(400, '请输入名称')
    if (robotsOf(data).some((address) => !address.startsWith('https://')))
      return refuse(400, 'webhook地址格式不正确')
    // With ids 1 and 3 the next is 4, and the first of all is 1.
    const id = 1 + Math.max(0, ...subscriptions(world).map((subscription) => subscription.id))
    // An edit replaces the whole set, so a field that the request omits becomes empty.
    const sent = Object.fromEntries(fields.map((name) => [name, data[name] ?? '']))
    if (asNumber(data.id)) found(call).fields = sent
    else subscriptions(world).push({ id, uid: rider.userId, fields: sent })
    return { info: '保存成功' }
  },
  'POST /agapi/webhook/delete'(call) {
    // `found` returns the very object in the shared list, or refuses before anything is cut out.
    subscriptions(call.world).splice(subscriptions(call.world).indexOf(found(call)), 1)
    return { info: '删除成功' }
  },
})

export const examples: Examples = {
  'user/webhook/list': [{}, { name: 'empty', account: '13800000002' }],
  'user/webhook/index': [{}, { name: 'existing', query: { id: 1 } }],
}

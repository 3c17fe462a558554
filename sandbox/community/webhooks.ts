import { asNumber, asText, type DataRecord } from '@/kit/data'
import { answers, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { part } from '../world/world'

interface Subscription {
  id: number
  uid: string
  fields: DataRecord
}
const subscriptions = part((): Subscription[] => [])

const ownOf = ({ world, rider }: RiderCall) => subscriptions(world).filter(({ uid }) => uid === rider.userId)
const found = (call: RiderCall) =>
  ownOf(call).find(({ id }) => id === Number(call.data.id)) ?? refuse(400, '订阅不存在')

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
    const { id, fields: kept } = found(call)
    const list = (value: unknown) => asText(value).split(',').filter(Boolean)
    return { ...kept, id, channel: list(kept.channel), fid: list(kept.fid), status: 1 }
  },
  'POST /agapi/webhook/edit'(call) {
    const { world, data, rider } = call
    if (!asText(data.name)) return refuse(400, '请输入名称')
    const sent = Object.fromEntries(fields.map((name) => [name, data[name] ?? '']))
    if (asNumber(data.id)) found(call).fields = sent
    else subscriptions(world).push({ id: subscriptions(world).length + 1, uid: rider.userId, fields: sent })
    return { info: '保存成功' }
  },
  'POST /agapi/webhook/delete'(call) {
    subscriptions(call.world).splice(subscriptions(call.world).indexOf(found(call)), 1)
    return { info: '删除成功' }
  },
})

/*
 * Serves the same address endpoints for two separate books, one per URL prefix, by building the
 * handler table twice with `book` held in closures. Each handler works with the calling rider's
 * addresses in that book. Editing and removing pass the posted id through `ownId` first, so an id
 * that isn't found for this rider ends in a 400.
 */
import { asFlag, asText } from '@/kit/data'
import type { Examples } from '../examples'
import { type Answers, answers, refuse, type RiderCall } from '../frame'
import { addresses, type Book } from '../world/community/addresses'

function bookAnswers(book: Book, base: `/${string}`): Answers {
  const all = ({ world, rider }: RiderCall) => addresses(world).of(book, rider.userId)
  const ownId = ({ world, rider, data }: RiderCall) =>
    addresses(world).find(book, rider.userId, data.id)?.id ?? refuse(400, '地址不存在')

  function save(call: RiderCall) {
    const { data } = call
    // Text of nothing but spaces is trimmed to '' and refused like a missing field.
    const required = (name: string) => asText(data[name]).trim() || refuse(400, '请填写完整的收货地址')
    const fields = {
      real_name: required('real_name'),
      phone: /^1\d{10}$/.test(required('phone')) ? required('phone') : refuse(400, '手机号格式不正确'),
      province: required('province'),
      city: required('city'),
      district: asText(data.district),
      detail: required('detail'),
      is_default: Number(asFlag(data.is_default)),
    }
    // Without an `id` the lookup is skipped and undefined is passed on; any other id must first be
    // found in the rider's book.
    addresses(call.world).save(book, call.rider.userId, fields, data.id ? ownId(call) : undefined)
    return { info: '保存成功' }
  }

  function remove(call: RiderCall) {
    addresses(call.world).remove(book, call.rider.userId, ownId(call))
    return { info: '删除成功' }
  }

  return {
    [`GET ${base}/user_address_list`]: all,
    // With no default address the answer is an empty object, not an error.
    [`GET ${base}/user_default_address`]: (call: RiderCall) =>
      all(call).find(({ is_default }) => is_default) ?? {},
    [`POST ${base}/edit_user_address`]: save,
    [`POST ${base}/remove_user_address`]: remove,
  }
}

export default answers({
  ...bookAnswers('mall', '/ebapi/user_api'),
  ...bookAnswers('points', '/shopapi/user_api'),
})

export const examples: Examples = {
  'packageB/address/address': [
    { query: { type: 'setAddress', id: 1 } },
    { name: 'none', account: '13800000002' },
  ],
  'packageB/address/addressManage': [{}, { name: 'editing', query: { id: 1 } }],
}

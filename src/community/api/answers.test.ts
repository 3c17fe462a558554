/*
 * Checks how the api functions turn the back-end's answers into the values that pages work with.
 * Each test puts a prepared answer behind one of the shared `http` object's methods, calls a real
 * api function and compares what it resolves or rejects with. The stub has to sit on the method
 * that the function uses: `change`, `post` or `get`. Nothing here takes the stubs off again, so a
 * test sets its own before it calls. Many bodies vary how a value arrives, as number, text, null
 * or not at all, because the readers must settle on one form.
 */
import { expect, it, onTestFinished, vi } from 'vitest'
import { setLanguage } from '@/kit/text'
import { http } from '@/community/core/http'
import { loadEnglishWords } from '@/community/core/siteWords'
import { getForumPower } from './boardRights'
import { checkInviteUrl, getInviteUrl } from './circles'
import { mallCoupons } from './coupons'
import { getEnrollForm } from './events'
import { passwordLogin, quickCheckVerify } from './logins'
import { getHotGoodsSearches, getStoreSet, searchColumns } from './mallGoods'
import { getRefundReasons } from './mallOrders'
import { getMembershipInfo } from './membership'
import { getMallAmount, storePayOrder } from './payments'
import { getPointsGoodsDetail } from './pointsGoods'
import { perfectUserInfo } from './profile'
import { sendNormalQuestion } from './publishing'
import { getCensus } from './questionnaires'
import { getFavorite, removeFavourites } from './shop'
import { userGrade } from './signIn'
import { getIndexMessageInfo } from './unreadMessages'
import { uploadPictureApi, wechatJsSDKUpload } from './uploads'

/**
 * `body` is spread last, so it can replace the successful `code` and `msg`, fill `data`, or put
 * fields beside `data`. With `{}` the answer is a success whose `data` is undefined.
 */
const answer = (body: object) => ({
  statusCode: 200,
  header: {},
  config: { url: '' },
  data: { code: 200, msg: 'ok', data: undefined, ...body },
})
/**
 * `uid` is a number here on purpose: the logins must hand it out as the text "7".
 */
const session = { user: { uid: 7 }, token: 'mine', token_time: 9 }

// The same session and text stand in three places, and the result must not differ. In the last
// case `data` itself stays undefined.
it.each([
  ['in `data`', { data: { ...session, info: '登录成功' } }],
  ['beside it', { ...session, data: { info: '登录成功' } }],
  ['beside `msg`', { ...session, info: '登录成功' }],
])('finds the session of a password login %s', async (_, body) => {
  vi.spyOn(http, 'change').mockResolvedValue(answer(body))
  expect(await passwordLogin({ phone: '', password: '', type: 'mobile' })).toMatchObject({
    user: { uid: '7' },
    token: 'mine',
    info: '登录成功',
  })
})

// Only `is_exit` 0 or "0" without a session means that there is no account. Null beside a session
// still logs in. A new phone number must resolve with undefined; a rejection would fail the test
// at the `await`.
it.each([
  [{ ...session, is_exit: 1 }, '7'],
  [{ ...session, is_exit: null }, '7'],
  [{ is_exit: 0 }, undefined],
  [{ is_exit: '0' }, undefined],
])('sends only who has no account on to the registration: %j', async (data, uid) => {
  vi.spyOn(http, 'change').mockResolvedValue(answer({ data }))
  expect((await quickCheckVerify({ phone: '', quick_verify: '123456' }))?.user.uid).toBe(uid)
})

it.each([
  ['in a list', [{ info: '请先登录', need_login: 1 }]],
  ['alone', { info: '请先登录', need_login: 1 }],
])('finds why a picture from WeChat was refused %s', async (_, data) => {
  vi.spyOn(http, 'change').mockResolvedValue(answer({ code: 400, msg: 'error', data }))
  // Turns the rejection into a value. If the upload resolved instead, its result would land here
  // and fail the match below.
  const reason = await wechatJsSDKUpload('7').catch((reason: unknown) => reason)
  // The text comes from `info` inside `data`, not from the bare "error" in `msg`, and the
  // remaining fields stay readable in `details`.
  expect(reason).toMatchObject({ message: '请先登录', details: { need_login: 1 } })
})

// Both answers have code 200, so success alone must not count as a stored picture. Any text will
// do as the message.
it.each([
  ['from WeChat', wechatJsSDKUpload, []],
  ['of any kind', uploadPictureApi, { id: 7 }],
])('takes no picture %s for stored that comes back without an address', async (_, upload, data) => {
  vi.spyOn(http, 'change').mockResolvedValue(answer({ data }))
  await expect(upload('7')).rejects.toMatchObject({ message: expect.any(String) })
})

// Only an explicit 0 or "0" bars the viewer. Null, or no `user` at all, gives true, so a board
// that says nothing about membership stays open.
it.each([
  [{ is_user: 0 }, false],
  [{ is_user: '0' }, false],
  [{ is_user: 1 }, true],
  [{ is_user: null }, true],
  [undefined, true],
])('asks for a paid membership only where it is missing: %j', async (user, mayEnter) => {
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data: { visit: { visit: 1 }, user } }))
  expect((await getForumPower({ fid: 7, action: 'visit' })).user.is_user).toBe(mayEnter)
})

it('takes the 0 of a draft for no id, which would replace the one that the draft has', async () => {
  vi.spyOn(http, 'change').mockResolvedValue(answer({ data: { info: '保存草稿成功', threadId: 0 } }))
  expect(await sendNormalQuestion({ type: 12, draft: 1, draft_id: 7 })).toMatchObject({ threadId: '' })
})

it.each([
  ['hot searches', getHotGoodsSearches],
  ['reasons for a refund', getRefundReasons],
])('reads %s that come as texts or as records', async (_, load) => {
  vi.spyOn(http, 'get').mockResolvedValue(answer({ data: ['机油', { title: '头盔' }] }))
  expect(await load()).toEqual(['机油', '头盔'])
})

// Where there is a date, the state follows from comparing it with today. 1,751,212,800 seconds is
// 16:00 UTC on 29 June 2025, which is already 30 June at UTC+8. An `expire_time` of 0 counts as no
// date, so the given `status` decides.
it.each([
  ['a date to come', { expire_time: '2099-06-30' }, { expire_time: '2099-06-30', status: 1 }],
  ['a past time in seconds', { expire_time: 1_751_212_800 }, { expire_time: '2025-06-30', status: 0 }],
  ['no date, but a state', { expire_time: 0, status: 1 }, { expire_time: '', status: 1 }],
  ['neither', { expire_time: '' }, undefined],
])('tells by %s whether a membership is valid', async (_, data, info) => {
  vi.spyOn(http, 'get').mockResolvedValue(answer({ data }))
  expect(await getMembershipInfo()).toEqual(info)
})

it('tells an English reader what the site says of a coupon, an order and a login', async () => {
  await loadEnglishWords()
  setLanguage('en-US')
  // The language is shared by all tests in the file. Resetting it this way also works when an
  // expectation fails, so the later tests still get Chinese texts.
  onTestFinished(() => setLanguage('zh-CN'))
  vi.spyOn(http, 'get').mockResolvedValue(answer({ data: [{ id: 1, use_title: '已领完' }] }))
  expect(await mallCoupons.listOffers({ page: 1, row: 10 })).toMatchObject([{ use_title: 'None left' }])
  vi.spyOn(http, 'change').mockResolvedValue(answer({ data: { status: 1, info: '支付成功' } }))
  expect(await storePayOrder({ order_id: 1, paytype: 'yue', password: '' })).toBe('Paid')
  vi.spyOn(http, 'change').mockResolvedValue(answer({ data: { ...session, info: '登录成功' } }))
  expect(await passwordLogin({ phone: '', password: '', type: 'mobile' })).toMatchObject({
    info: 'Logged in',
  })
})

// Plain conversion with `Number` would make NaN of "1,250.50", and `parseFloat` would stop at 1.
it('reads what is due also with separated thousands', async () => {
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data: { pay_price: '1,250.50', pay_integral: 200 } }))
  expect(await getMallAmount('S1')).toMatchObject({ amount: 1250.5, points: 200 })
})

// The same body goes through both readers: `status` must vanish from an offer but stay on a coupon
// that the member holds.
it('takes the state of an offer for no state of a coupon, which would hide its dates', async () => {
  vi.spyOn(http, 'get').mockResolvedValue(answer({ data: [{ id: 1, status: 1 }] }))
  expect(await mallCoupons.listOffers({ page: 1, row: 10 })).not.toHaveProperty('0.status')
  expect(await mallCoupons.listHeld()).toHaveProperty('0.status', 1)
})

// A missing `is_required` stays undefined instead of becoming false, so a form can tell "not
// required" from "not stated".
it('calls no field of a sign-up form optional that may be required', async () => {
  const formList = [{ is_required: 1 }, { is_required: 0 }, {}]
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data: { formList } }))
  const form = await getEnrollForm(3)
  expect(form.formList.map(({ is_required }) => is_required)).toEqual([true, false, undefined])
})

it.each([
  ['what the mall offers', getStoreSet],
  ['the price of an exchange', () => getPointsGoodsDetail({ id: 3 })],
])('takes no empty answer for %s', async (_, load) => {
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data: null }))
  await expect(load()).rejects.toMatchObject({ message: 'failure.network' })
})

it('loads what says in `code` alone that it succeeded', async () => {
  const url = { h5_url: '#/packageA/circle/invite?inviteCode=ring902&code=R1' }
  vi.spyOn(http, 'change').mockResolvedValue(answer({ msg: '获取成功', data: { url } }))
  // The address carries two codes; the result is `inviteCode`, not `code`.
  expect(await getInviteUrl({ id: 3, audit: 0 })).toBe('ring902')
  vi.spyOn(http, 'post').mockResolvedValue(answer({ msg: '获取成功', data: [{ id: 1, num: 24 }] }))
  expect(await getCensus({ id: 3 })).toMatchObject([{ num: 24 }])
})

it.each([
  [1, true],
  ['1', true],
  [true, true],
  ['0', false],
  [null, false],
])('tells from %j whether an invitation only leads to an application', async (audit, expected) => {
  vi.spyOn(http, 'get').mockResolvedValue(answer({ data: { fid: 8, audit } }))
  expect(await checkInviteUrl({ code: 'ring8' })).toEqual({ fid: '8', audit: expected })
})

// Here `data` is a bare text instead of a record, and the code is 200. The text itself has to
// become the reason of the rejection.
it('takes the refusal of a nickname for what it is, also where it comes as a success', async () => {
  vi.spyOn(http, 'change').mockResolvedValue(answer({ data: '用户昵称已存在' }))
  await expect(perfectUserInfo('山野的风', 1)).rejects.toMatchObject({ message: '用户昵称已存在' })
})

it('calls a course empty that has no lessons, but not one whose lessons nobody has counted', async () => {
  // 0, "0.00" and "" all count as no lessons, while null and undefined mean that the number is
  // unknown. The index serves as the id.
  const counts = [3, 0, '0.00', '', null, undefined]
  const data = counts.map((product_count, id) => ({ id, product_count }))
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data: { data, count: counts.length } }))
  const { rows } = await searchColumns({ page: 1 })
  expect(rows.map(({ isEmpty }) => isEmpty)).toEqual([false, true, true, true, false, false])
})

it('takes saved columns out of the mall as well, unless a saved product has the same id', async () => {
  const rows = [
    { pid: 1, is_zg: 0 },
    { pid: 1, is_zg: 1 },
    { pid: 2, is_zg: 1 },
  ]
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data: rows }))
  const change = vi.spyOn(http, 'change').mockResolvedValue(answer({}))
  // The loaded rows go in along with the keys, since only they show that a product shares id 1
  // with a column.
  await removeFavourites(await getFavorite({ page: 1 }), ['column:1', 'column:2'])
  // Id 1 gets no `productId` request, because that would also remove the saved product 1. Column 2
  // has no such twin and is removed in both ways. The order of the requests is checked too.
  expect(change.mock.calls.map(([, data]) => data)).toEqual([{ productId: '2' }, { id: '1' }, { id: '2' }])
})

it.each([null, []])('takes a member without a level (%j) for no one at the top', async (usergrade) => {
  vi.spyOn(http, 'get').mockResolvedValue(answer({ data: { usergrade } }))
  expect(await userGrade()).toBeUndefined()
})

// A given total wins, so the 9 replies are ignored. Without one, "2" replies and 1 from
// `at_message` make 3, while null and the empty list add nothing.
it.each([
  [{ message_count: '3', reply_count: 9 }, 3],
  [{ reply_count: '2', im_count: null, at_message: { is_read: 1 }, notice: [] }, 3],
])('adds up the unread messages where their total is missing: %j', async (data, total) => {
  vi.spyOn(http, 'post').mockResolvedValue(answer({ data }))
  expect((await getIndexMessageInfo()).message_count).toBe(total)
})

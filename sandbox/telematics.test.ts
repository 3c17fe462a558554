/*
 * Runs the phone app's own request functions against a sandbox back-end, to show that an operation
 * may be repeated without counting twice. The table `changes` gives, for each path, a function
 * that makes the world ready and returns the operation alone, so that only the operation is
 * repeated. The first test compares what `stored` finds after one undisturbed run with what it
 * finds after a run full of repeats. The second loses requests and answers, and the third holds
 * the table against the routes that the back-end really has. One sandbox serves them all, so
 * `makeReady` has to reset it before each run.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { asRecord } from '@/kit/data'
import { isUnanswered } from '@/kit/failure'
import { toTemporaryPath } from '@/kit/files'
import { openProtectedStorage } from '@/kit/storage/protected'
import * as account from '@/phone/account/api'
import type { Verification } from '@/phone/account/contact'
import * as passwords from '@/phone/account/passwords/api'
import * as profile from '@/phone/account/profile/api'
import { readProfile } from '@/phone/account/profile/model'
import * as security from '@/phone/account/security/api'
import { markAlarmsRead } from '@/phone/alarms/api'
import { getFence, saveFence } from '@/phone/alarms/fence/api'
import { markNoticeRead } from '@/phone/app/api'
import * as reports from '@/phone/core/api'
import { BASE_URL, UserUtil } from '@/phone/core/http'
import { uploadEvents } from '@/phone/core/tracker/api'
import { readCarDetailInfo } from '@/phone/core/vehicleRecords'
import { bindCar, unbindCar } from '@/phone/garage/binding/api'
import { saveCarNames } from '@/phone/garage/details/api'
import { sendRemoteTask } from '@/phone/key/api'
import * as keys from '@/phone/key/cards/api'
import { markRead } from '@/phone/messages/api'
import * as feedback from '@/phone/service/feedback/api'
import * as orders from '@/phone/service/orders/api'
import { getAllCars, getOtaTasks, markCurrentCar } from '@/phone/store/api'
import * as team from '@/phone/team-ride/api'
import { delSubRoute, getTripsOfDay } from '@/phone/trips/api'
import { startTask } from '@/phone/upgrades/firmware/api'
import { saveAlarmPushes } from '@/phone/vehicle/settings/api'
import { ALARM_PUSHES } from '@/phone/vehicle/settings/model'
import { loadAnswers } from './features'
import { type Sandbox, startSandbox } from './server'
import { sideEffects } from './sideEffects'
import { feedbacks } from './world/feedback'
import { postbox } from './world/postbox'
import { riders } from './world/riders'
import { serviceOrders } from './world/serviceOrders'
import { socialAccounts } from './world/socialAccounts'
import { teams } from './world/teams'
import { dateText } from './world/time'
import { trackedEvents } from './world/trackedEvents'
import { trips } from './world/trips'
import { type Vehicle, vehicles } from './world/vehicles'

// Vitest lifts both mocks above the imports, so the app's modules get them as well. `relaunch`
// stays an async function, so that code which waits for it still gets a promise.
vi.mock('@/kit/feedback')
vi.mock('@/phone/core/routes', () => ({ open: vi.fn(), relaunch: async () => {} }))

/**
 * Set only in `beforeAll`. Whatever needs the world must therefore look it up inside a function,
 * as the entries of `changes` do, and not while the module loads.
 */
let sandbox: Sandbox
/**
 * The real fetch, kept before any test replaces the global one. A replacement that called `fetch`
 * by name would call itself without end.
 */
const send = fetch
beforeAll(async () => {
  sandbox = await startSandbox({ now: '2025-06-04T10:00:00+08:00' })
  BASE_URL.openApi = sandbox.url
  await openProtectedStorage()
})
afterAll(() => sandbox.close())

/**
 * Opens a session directly in the world and saves it as the app's own, without a login request. If
 * there is no rider at that place, the session from before stays in use.
 */
function logIn(place: number): void {
  const rider = riders(sandbox.world).all[place]
  if (rider) UserUtil.save({ ...rider, SHIRO_SESSION_ID: riders(sandbox.world).openSession(rider) })
}

/**
 * May be called several times, and each call must ask for the same thing. Ids, codes and orders
 * are therefore fetched before it is made, not inside it.
 */
type Operation = () => Promise<unknown>

/**
 * The first two must belong to a rider and the new ones to nobody: `resetPassword` in
 * `telematics/account.ts` refuses an unknown account, and `rebind` there refuses a taken one.
 */
const [PHONE, EMAIL, NEW_PHONE, NEW_EMAIL] = ['13800000001', 'wind@example.com', '13911112222', 'a@b.cn']
const login = { userName: PHONE, password: 'ride2025', userPhone: '', phoneCode: '' }
/**
 * Both fields must be equal and 8 to 16 characters long, or the back-end refuses them. These have
 * 8, just enough.
 */
const newPassword = { password: 'ride2026', confirmPassword: 'ride2026' }
const fence = { areaId: '', centerLng: 120, centerLat: 30, centerRadius: 500, state: true }
const files = { imgs: [] }
const photo = () => toTemporaryPath(new Blob(['photo']), 'ride.png')

/**
 * Looks up the first vehicle at the time of the call, so it belongs to the world as it is after
 * the last reset. It returns whatever `use` returns: an operation, a promise of one or plain
 * values.
 */
const withCar = <Given>(use: (car: Vehicle) => Given): Given => use(vehicles(sandbox.world).all[0]!)

const placeOrder =
  ({ carVin, model }: Vehicle) =>
  () =>
    orders.createOrder({ skuId: `${model.modelId}-1y`, orderSource: 2, carVin })

/**
 * Puts a code straight into the postbox and returns an operation that presents it, so each repeat
 * sends the same code. The template matters when cancelling an account: `checkCode` notes the
 * check only if the template's name ends in USER_SIGN_OUT.
 */
function withCode(address: string, use: (code: Verification) => Promise<unknown>, template = ''): Operation {
  const codes = postbox(sandbox.world)
  codes.send(address, template, codes.ticket(template))
  const verification = { address, code: codes.sent.at(-1)?.code ?? '' }
  return () => use(verification)
}

/**
 * The uuid is asked for once, beforehand. A repeated `exitTeam` must still name the team, though
 * the rider has left it by then.
 */
async function withTeam(use: (uuid: string) => Promise<unknown>): Promise<Operation> {
  sandbox.situation('leading a team')
  const { uuid } = await team.getRidingTeamInfo()
  return () => use(uuid)
}

/**
 * Takes the id of the first key while making ready. When `invalidateNfcKey` is repeated it thus
 * names the same key again, and not the next one in the list.
 */
const withKey = (use: (terminalId: string, id: string) => Promise<unknown>) =>
  withCar(async ({ terminalId }) => {
    const [key] = await keys.getNfcKeys(terminalId)
    return () => use(terminalId, key?.id ?? '')
  })

/** Each makes ready and returns an operation of the phone app, by the path on which it changes something. */
const changes: Record<string, () => Operation | Promise<Operation>> = {
  'user/pwd/login': () => () => account.logIn('pwdLogin', login),
  'user/register/login/phone': () =>
    withCode(NEW_PHONE, ({ address: userPhone, code: phoneCode }) =>
      account.logIn('phoneLogin', { ...login, userPhone, phoneCode }),
    ),
  'user/register/login/email': () =>
    withCode(NEW_EMAIL, ({ address: userPhone, code: phoneCode }) =>
      account.logIn('emailLogin', { ...login, userPhone, phoneCode }),
    ),
  'user/wx/login': () => () => account.logInWithProvider('weixin', { code: 'w' }),
  'user/appleId/login': () => () => account.logInWithProvider('apple', { code: 'a', openId: 'a' }),
  'user/wx/register/login': () =>
    withCode(NEW_PHONE, (code) => account.registerWithProvider('weixin', { openId: 'w' }, code)),
  'user/appleId/register/login': () =>
    withCode(NEW_PHONE, (code) => account.registerWithProvider('apple', { openId: 'a' }, code)),
  // A failure is swallowed here, so `insist` sees a success and doesn't tap a second time.
  logout: () => () => reports.reportLogout().catch(() => {}),
  'verify/acquireVerifyCode': () => () => account.sendCode('SMS_REGANDLOGIN', PHONE),
  'send/sms/code': () => () => account.sendCode('SMS_REGANDLOGIN', PHONE),
  'send/email/code': () => () => account.sendCode('EMAIL_REGANDLOGIN', EMAIL),
  'user/updateCurrentUserLoginExInfo': () => reports.updateCurrentUserLoginExInfo,
  'user/updateLoginLnglat': () => () => reports.undateLoginInfo('120.1,30.2'),
  saveAppClient: () => () => reports.saveClientId('client'),
  'appOpt/blueLog': () => () => reports.addBtLog({}, 'connected'),
  'track/batch': () => () => uploadEvents([{ event_id: 'ride', ts: 1 }]),

  'user/modifyUserInfo': () => () => profile.modifyUserInfo(readProfile({ nickName: '晚风' })),
  'user/savaUserImage': () => async () => profile.saveUserImage(await photo()),
  'user/modifyNewPwd'() {
    // Replaces the session that `makeReady` opened. The back-end lets only a rider without a
    // password set a first one, so the third rider must be such a one.
    logIn(2)
    return () => passwords.setFirstPassword(newPassword)
  },
  'userCenter/editUserPwd': () => () => passwords.changeByOldPassword(newPassword, 'ride2025'),
  'user/modifyResetPwd': () => withCode(PHONE, ({ code }) => passwords.changeByCode(newPassword, code)),
  'user/modifyForgetPwdByPhone': () =>
    withCode(PHONE, (code) => passwords.resetPassword(newPassword, 'phone', code)),
  'user/modifyForgetPwdByEmail': () =>
    withCode(EMAIL, (code) => passwords.resetPassword(newPassword, 'email', code)),
  'user/update/bind/phone': () => withCode(NEW_PHONE, (code) => security.changeContact('phone', code)),
  'user/update/bind/email': () => withCode(NEW_EMAIL, (code) => security.changeContact('email', code)),
  'user/bind/wx': () => () => security.bindAccount('weixin', { code: 'w' }),
  'user/unbind/wx': () => () => security.unbindAccount('weixin'),
  'user/bind/appleId': () => () => security.bindAccount('apple', { code: 'a', openId: 'a' }),
  'user/unbind/appleId': () => () => security.unbindAccount('apple'),
  'check/sms/code': () =>
    withCode(PHONE, (code) => security.checkCancellationCode('phone', code), 'SMS_USER_SIGN_OUT'),
  'check/email/code': () =>
    withCode(EMAIL, (code) => security.checkCancellationCode('email', code), 'EMAIL_USER_SIGN_OUT'),
  // The back-end cancels an account only within five minutes of a passed code check. That check is
  // carried out here at once, by the call at the end of the line, and only the cancellation is
  // returned.
  async 'user/disableUserBySelf'() {
    await withCode(PHONE, (code) => security.checkCancellationCode('phone', code), 'SMS_USER_SIGN_OUT')()
    return security.disableUserBySelf
  },

  'car/modifyUseState': () => () => markCurrentCar(vehicles(sandbox.world).all[1]?.carVin ?? ''),
  'cars/updateNormalInfo': () =>
    withCar(
      ({ carVin, carUuid }) =>
        () =>
          saveCarNames({ carVin, carUuid }, { nickName: '老伙计' }),
    ),
  'userCarBind/v2/bindCarByVin'() {
    const { carVin = '' } = vehicles(sandbox.world).bindable ?? {}
    return () => bindCar(carVin)
  },
  'user/unbind/car': () =>
    withCar(
      ({ carVin }) =>
        () =>
          unbindCar(carVin),
    ),
  'carPushSet/save': () =>
    withCar((car) => () => saveAlarmPushes(readCarDetailInfo({ ...car }), ALARM_PUSHES[0])),
  'task/saveSendTaskByTer': () =>
    withCar(
      ({ terminalId: terIds }) =>
        () =>
          sendRemoteTask({ terIds, lightTime: 30 }),
    ),
  'nfcKey/app/v1/addKey': () =>
    withCar(
      ({ terminalId }) =>
        () =>
          keys.addWalletKey({ terminalId, keyName: '手机', cardUid: '00A1' }),
    ),
  'nfcKey/updateKeyName': () => withKey((terminalId, id) => keys.renameNfcKey(terminalId, id, '钱包')),
  'nfcKey/app/v1/invalidateKey': () => withKey(keys.invalidateNfcKey),
  'fence/add': () =>
    withCar(
      ({ carVin }) =>
        () =>
          saveFence(carVin, fence),
    ),
  'fence/update': () =>
    withCar(async ({ carVin }) => {
      // A fence must exist before it can be updated. It is read back so that the update carries
      // what the back-end stored, and `state: false` comes last in the spread so that it wins over
      // the saved `true` and there is a change to see.
      await saveFence(carVin, fence)
      const saved = await getFence(carVin)
      return () => saveFence(carVin, { ...fence, ...saved, state: false })
    }),
  'v2/otaApp/startTask'() {
    sandbox.situation('vehicle parked')
    return withCar(
      ({ carVin, terminalId }) =>
        () =>
          startTask(carVin, `${terminalId}0`),
    )
  },
  'subRoute/app/v1/deleteById': () =>
    withCar(async (car) => {
      // The first trip only tells the day to ask for; the trip to delete comes from the app's own
      // list of that day. It is chosen once, so a repeat can't delete a second trip.
      const [latest] = trips(sandbox.world).of(car)
      const [trip] = await getTripsOfDay(car.carVin, dateText(latest?.start ?? 0))
      return () => delSubRoute(car.carVin, trip!)
    }),

  'user/delCurrentUserUnreadAlarmState': () => markAlarmsRead,
  'userMsgNotice/app/v1/updateStateByMsgId': () => () => markRead('m1002000'),
  'news/recordNotifationNewsClient': () => () => markNoticeRead('n1'),

  'ridingTeamApi/createTeam': () => () => team.createTeam({ teamName: '晨骑', teamPwd: '' }),
  'ridingTeamApi/joinTeam': () => () => team.joinTeam('888888'),
  'ridingTeamApi/updateTeam': () =>
    withTeam((uuid) => team.updateTeam(uuid, { teamName: '夜骑', teamPwd: '777777' })),
  'ridingTeamApi/setDestination': () =>
    withTeam((uuid) => team.setDestination(uuid, { lng: 120, lat: 30, addressName: '镜湖' })),
  'ridingTeamApi/exitTeam': () => withTeam(team.exitTeam),
  'ridingTeamApi/deleteTeamMember': () => withTeam((uuid) => team.deleteTeamMember(uuid, 'companion1')),

  'afterSalesFeedback/uploadFile': () => async () => feedback.uploadAll([await photo()]),
  'afterSalesFeedback/saveAfterSalesFeedback': () => () =>
    feedback.saveFeedback({ type: '1', problemDescription: '闪退', ...files }),
  'afterSalesFeedback/saveAfterSalesFeedbackReply': () => () =>
    feedback.saveFeedbackReply({ feedbackId: '2', content: '又来了', ...files }),
  'afterSalesFeedback/read': () => () => feedback.feedbackRead('2'),
  'orderHeader/saveForDepositAmount': () => withCar(placeOrder),
  async 'orderHeader/payForDepositAmount'() {
    // Places the order while making ready, so the repeats are of the payment alone.
    const order = await withCar(placeOrder)()
    return () => orders.preparePayment(order)
  },
  async 'orderItem/delete'() {
    // Picks the order beforehand. If the operation asked for the list itself, a repeat would find
    // the next order at the top and delete that too.
    const [order] = (await orders.getOrders({ pageNum: 1, pageSize: 1 })).rows
    return () => orders.deleteOrder(order!)
  },
}

/** What the back-end has of the riders, apart from the names it gave to files. */
async function stored(): Promise<unknown> {
  // Some operations end the session or change to another rider, so the queries below need a new
  // one.
  logIn(0)
  const { world } = sandbox
  const [{ carVin, terminalId } = { carVin: '', terminalId: '' }] = vehicles(world).all
  // Left out is what may differ between two equal runs: names of pictures, `prepayId` and the
  // codes sent, of which only the receivers count. `allSettled` keeps a refused query as a result
  // like any other, so two runs that are both refused still compare as equal.
  const records = [
    riders(world).all.map((rider) => [{ ...rider, userImg: '' }, socialAccounts(world).typesOf(rider)]),
    postbox(world).sent.map(({ to }) => to),
    serviceOrders(world).map((order) => ({ ...order, prepayId: '' })),
    [feedbacks, trackedEvents].map((part) => part(world)),
    teams(world).all,
    await Promise.allSettled([
      getAllCars(),
      getOtaTasks(carVin),
      getFence(carVin),
      keys.getNfcKeys(terminalId),
    ]),
  ]
  // The round trip through JSON makes a copy that later changes to the world can't reach, and
  // reduces instances to plain data for `toEqual`.
  return JSON.parse(JSON.stringify(records))
}

/**
 * The order counts: the session must be opened in the world that the reset leaves, and the
 * preparations send requests with that session. As each run starts from the same state, the
 * results of two runs can be compared.
 */
async function makeReady(path: string): Promise<Operation> {
  sandbox.reset()
  logIn(0)
  return changes[path]!()
}

/** Taps again until an answer comes. */
async function insist(change: Operation): Promise<void> {
  try {
    await change()
  } catch (reason) {
    // An error may be wrapped, so its cause is looked at too. Anything that is an answer, such as
    // a refusal because the thing is already done, is thrown on and fails the test.
    if (!isUnanswered(reason) && !isUnanswered(asRecord(reason).cause)) throw reason
    // There is no limit to the taps. They end because the test orders only a fixed number of
    // faults.
    await insist(change)
  }
}

it.each(Object.keys(changes))('carries out %s once, and never refuses it as done before', async (path) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'info').mockReturnValue()
  // The undisturbed run, whose result is the measure for the other one.
  const answered = await makeReady(path)
  await answered()
  const expected = await stored()

  // Made ready before fetch is replaced and the fault is set, so that neither touches the
  // preparations.
  const change = await makeReady(path)
  // Browsers send a POST again when its connection closes before the answer.
  vi.stubGlobal('fetch', (...request: Parameters<typeof fetch>) =>
    send(...request).then(() => send(...request)),
  )
  // As each request is sent twice, the two faulty answers use up one tap: the app sees only the
  // second of them, finds it malformed, and `insist` taps again. The second tap is again sent
  // twice, yet all of it must count as one.
  sandbox.next({ path: `/openApi/${path}`, fault: 'malformed', times: 2 })
  await insist(change)
  expect(await stored()).toEqual(expected)
})

// For these the app can find out by itself whether a change took hold, by asking for the present
// state after the answer was lost.
it.each([
  'user/modifyUserInfo',
  'car/modifyUseState',
  'cars/updateNormalInfo',
  'fence/add',
  'fence/update',
  'nfcKey/updateKeyName',
  'ridingTeamApi/updateTeam',
  'ridingTeamApi/setDestination',
])('tells after a lost answer whether %s holds', async (path) => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(console, 'info').mockReturnValue()
  const change = await makeReady(path)
  // With `false` the request never leaves, so nothing changes. With `true` the back-end carries it
  // out and only its answer is lost. Requests to other paths pass in both cases, or the app
  // couldn't ask how things stand.
  const lose = (isArriving: boolean) =>
    vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
      const isChange = String(request[0]).includes(`/${path}`)
      const response = isChange && !isArriving ? undefined : await send(...request)
      // A TypeError is what fetch itself rejects with when the connection fails.
      if (isChange || !response) throw new TypeError('The connection closed.')
      return response
    })
  lose(false)
  // Nothing arrived, so the app must not claim success, but report that the outcome is unknown.
  await expect(change()).rejects.toMatchObject({ isUnanswered: true })
  lose(true)
  // Now the change was made, and the operation must succeed though its own answer never came.
  await expect(change()).resolves.not.toThrow()
})

it('knows every path on which the phone app changes something', async () => {
  const answers = Object.entries(await loadAnswers('telematics'))
  // Keeps what follows "/openApi/" in POST routes. Others, such as "POST /sandbox/pushes/take",
  // don't match and drop out.
  const posts = answers.flatMap(([route]) => /^POST .openApi.(.+)/.exec(route)?.[1] ?? [])
  // Names that promise only to read: "alarm/getAlarmHisListForAPP" matches by "get",
  // "userSocial/userId/social" by its end. Every other POST route needs an entry in `changes`, or
  // the comparison fails.
  const reading = /(^|\/)(get|query)[A-Z]|list(ForKoRun)?$|preSale|detail|banner|events|social$/i
  expect(posts.filter((path) => !reading.test(path)).sort()).toEqual(Object.keys(changes).sort())

  // A name can deceive.
  const others = answers.filter(([route]) => !(route.replace(/^\w+ .openApi./, '') in changes))
  // `sideEffects` puts each of these in turn into every field that an answer reads. Ids that exist
  // get past the lookups at which an answer would otherwise stop before it changes anything.
  const ids = withCar(({ carVin, terminalId }) => [carVin, terminalId, PHONE, 1])
  expect(
    await sideEffects(
      others.map(([, answer]) => answer),
      ids,
    ),
  ).toEqual([])
})

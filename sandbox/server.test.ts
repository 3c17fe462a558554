/*
 * Tests the sandbox over HTTP, mostly with requests enciphered by the app's own code. All tests
 * share one server; before each, the world is reset and a rider logs in, whose token goes into the
 * headers of the calls that follow. Where time matters to a vehicle, a test advances the world's
 * clock instead of waiting.
 */
import { get } from 'node:http'
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { asRecord, asRecords, parseJson } from '@/kit/data'
import { buildRsaParamBody } from '@/phone/core/http/rsa'
import type { Fault } from './faults'
import { type Sandbox, startSandbox } from './server'
import { riders } from './world/riders'
import { MINUTE, SECOND } from './world/time'

let sandbox: Sandbox
/**
 * Read anew for each request, so a test can act as another rider by replacing it.
 */
let token = ''

beforeAll(async () => {
  // A fixed date keeps the monthly figures the same in every run and away from the turn of a
  // month.
  sandbox = await startSandbox({ now: '2025-06-04T10:00:00+08:00' })
})
afterAll(() => sandbox.close())
beforeEach(async () => {
  // The reset must come before the login, so that the session belongs to the world that the test
  // uses.
  sandbox.reset()
  const { data } = await ask('user/pwd/login', { username: '13800000001', password: 'ride2025' })
  token = String(asRecord(data).token)
})

const headers = () => ({ appId: 'app', tenantId: '1', Locale: 'zh-CN', 'x-auth-token': token })

/**
 * Sends the fields as given and returns the text unparsed, since some tests send them in the clear
 * or expect broken JSON.
 */
async function askRaw(path: string, fields: Record<string, string>): Promise<string> {
  const body = new URLSearchParams(fields)
  const reply = await fetch(`${sandbox.url}/openApi/${path}`, {
    method: 'POST',
    headers: headers(),
    body,
  })
  return reply.text()
}

async function ask(path: string, body: unknown = {}) {
  return asRecord(parseJson(await askRaw(path, buildRsaParamBody(body))))
}

async function firstVehicle() {
  const { data } = await ask('cars/getCarsByAppUser', { pageNum: 1, pageSize: 1, userCarUseState: 1 })
  return asRecords(asRecord(data).list)[0] ?? {}
}

it('answers only whom the real back-end would', async () => {
  expect(await ask('cars/getCarsByAppUser')).toMatchObject({ code: 200, data: { total: 3 } })
  // The field is needed here: a request in the clear is refused only if it contains something. The
  // 500 stands in the answer's body.
  expect(parseJson(await askRaw('cars/getCarsByAppUser', { pageNum: '1' }))).toMatchObject({ code: 500 })
  sandbox.situation('login lapsed')
  expect(await ask('cars/getCarsByAppUser')).toMatchObject({ code: 401 })
})

it('gives a newcomer no past', async () => {
  const { world } = sandbox
  // The newcomer joins directly in the world, and the new token replaces that of the rider who
  // logged in before the test.
  token = riders(world).openSession(riders(world).join({ telephone: '13912345678' }))
  const reply = await fetch(`${sandbox.url}/openApi/user/getCurrentUserInfoWithAgr`, { headers: headers() })
  expect(await reply.json()).toMatchObject({ data: { publishCount: 0, fans: 0 } })
})

it('lets an unlocked vehicle ride and a locked one stand, and keeps the ride as a trip', async () => {
  const { carVin } = await firstVehicle()
  sandbox.situation('no trips yet')
  const ridden = async () => asRecord((await ask('subRoute/app/v1/queryRouteStat', { vin: carVin })).data)
  // Each call first moves the clock by 20 seconds, so two calls in a row show whether the vehicle
  // moves.
  const live = async () => {
    sandbox.world.advance(20 * SECOND)
    return asRecords((await ask('converge/getRecentlyDataByVins', { vins: carVin })).data)[0] ?? {}
  }
  const riding = await live()
  sandbox.world.advance(10 * MINUTE)
  expect((await live()).lgTag).not.toBe(riding.lgTag)
  // A ride still under way doesn't count as a trip yet.
  expect(await ridden()).toMatchObject({ mileageThisMonth: 0 })

  // Sandbox controls skip the back-end's checks, so this request needs neither a token nor
  // enciphering.
  await fetch(`${sandbox.url}/sandbox/vehicle`, {
    method: 'POST',
    body: JSON.stringify({ carVin, isLocked: true }),
  })
  const parked = await live()
  expect(parked).toMatchObject({ openStatusVal: 0, speedTag: 0 })
  expect((await live()).lgTag).toBe(parked.lgTag)
  // Until the vehicle was locked, the clock had moved by 20 s + 10 min + 20 s, or 10 min 40 s,
  // which rounds to 11 minutes.
  expect(await ridden()).toMatchObject({ subRouteNum: 1, mileageThisMonth: 6.8, driveTimeThisMonth: '11min' })
})

it('carries out a remote task once the vehicle is awake', async () => {
  const { terminalId } = await firstVehicle()
  const state = async () => {
    const { data } = await ask('task/getLaskTask', { terminalId, taskParam: '0xFA09' })
    return asRecord(data).taskState
  }
  await ask('task/saveSendTaskByTer', { terIds: terminalId, businessType: 9, lightTime: 30 })
  // The state is read at once and then after 5 and 10 seconds, which gives the three values
  // expected below.
  const states = [await state()]
  for (let step = 0; step < 2; step++) {
    sandbox.world.advance(5 * SECOND)
    states.push(await state())
  }
  expect(states).toEqual([0, 2, 3])
})

it.each<[Fault['fault'], string | RegExp]>([
  ['refused', /"code":500/],
  ['lost', 'no answer'],
  ['cut', 'no answer'],
  ['malformed', /"data":\d+$/],
])('spoils the next answer only: %s', async (fault, expected) => {
  // The server runs in this process, so errors it logs would otherwise clutter the test's output.
  vi.spyOn(console, 'error').mockReturnValue()
  const path = 'user/getCurrentUserUnreadAlarmState'
  sandbox.next({ path: `/openApi/${path}`, fault })
  // "no answer" comes from the catch: a lost or cut response makes fetch, or the reading of its
  // text, fail.
  expect(await askRaw(path, {}).catch(() => 'no answer')).toMatch(expected)
  // The same path answers normally again, which shows that the fault was used up.
  expect(await ask(path)).toMatchObject({ code: 200 })
})

it('lets a later answer overtake', async () => {
  const path = 'dictionary/selectOptions'
  const arrived: number[] = []
  sandbox.next({ path: `/openApi/${path}`, fault: 'outOfOrder' })
  const first = ask(path).then(() => arrived.push(1))
  // The first request gets time to reach the server and take the fault; sent together, the second
  // might take it instead.
  await new Promise((resolve) => setTimeout(resolve, 50))
  await Promise.all([first, ask(path).then(() => arrived.push(2))])
  expect(arrived).toEqual([2, 1])
})

it('refuses an address that can’t be decoded', async () => {
  // A lone "%" is no complete escape. Decoding it throws a URIError, which the server answers with
  // 400 instead of 500.
  const status = await new Promise((resolve) =>
    get(`${sandbox.url}/%`, ({ statusCode }) => resolve(statusCode)),
  )
  expect(status).toBe(400)
})

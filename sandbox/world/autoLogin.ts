import { createHmac } from 'node:crypto'
import { asNumber, asText, type DataRecord } from '@/kit/data'
import { type Rider, riders } from './riders'
import type { World } from './world'

/** How long a signed login may be used. */
const VALID_FOR = 5 * 60_000

/** The secret that the two back-ends share. */
const SECRET = 'between the two back-ends'

const fieldNames = ['appKey', 'endtimestamp', 'token', 'user_token'] as const
type LoginFields = Record<(typeof fieldNames)[number] | 'sign', string>

/** The signed fields with which the phone's back-end logs a rider in to the community. */
export function signAutoLogin(world: World, rider: Rider): LoginFields {
  const fields = {
    appKey: 'rider-app',
    endtimestamp: String(Math.floor((world.now + VALID_FOR) / 1000)),
    token: crypto.randomUUID(),
    user_token: rider.userId,
  }
  return { ...fields, sign: signatureOf(fields) }
}

/** The rider that these fields log in, or why they are rejected. */
export function checkAutoLogin(world: World, fields: DataRecord): Rider | 'forged' | 'expired' {
  if (fields.sign !== signatureOf(fields)) return 'forged'
  if (asNumber(fields.endtimestamp) * 1000 < world.now) return 'expired'
  return riders(world).byId(asText(fields.user_token)) ?? 'forged'
}

function signatureOf(fields: DataRecord): string {
  const text = fieldNames.map((name) => `${name}=${asText(fields[name])}`).join('&')
  return createHmac('sha256', SECRET).update(text).digest('hex')
}

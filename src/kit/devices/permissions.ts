import type { Failure } from '@/kit/failure'
import { WITH_STAND_INS } from '@/kit/standIns'
import { t } from '@/kit/text'
import { failure } from './callDevice'
import { askForPermission, showSettings } from './screens'
import { isPhone, type Permission, type PermissionState, simulation } from './simulation'

export type { Permission }

export type GuardedOperation =
  'chooseImage' | 'scanCode' | 'getLocation' | 'makePhoneCall' | 'openBluetoothAdapter'

interface Explanation {
  text: () => string
  /** Show the explanation only the first time the permission is requested. */
  once?: boolean
}

const explanations = new Map<string, Explanation>()

/** Registers the explanations shown beside the system's prompt. A caller picks one by `permissionType`. */
export function explainPermission(operation: GuardedOperation, types: Record<string, Explanation>): void {
  for (const [type, explanation] of Object.entries(types)) {
    explanations.set(`${operation}/${type}`, explanation)
  }
}

function explanationOf(operation: GuardedOperation, type: string): string {
  const key = `${operation}/${type}`
  const explanation = explanations.get(key)
  if (!explanation || (explanation.once && simulation.explained.includes(key))) return ''
  if (explanation.once) simulation.explained.push(key)
  return explanation.text()
}

const stateOf = (permission: Permission): PermissionState =>
  WITH_STAND_INS && isPhone.value ? simulation.permissions[permission] : 'granted'

const isOpen = (permission: Permission): boolean => ['ask', 'askAgain'].includes(stateOf(permission))

let lastQuestion: Promise<unknown> = Promise.resolve()

/** Shows one prompt at a time; concurrent requests for the same permission share the result. */
function ask(permission: Permission, explanation = ''): Promise<boolean> {
  const answered = lastQuestion.then(async () => {
    if (WITH_STAND_INS && isOpen(permission)) await putQuestion(permission, explanation)
    return stateOf(permission) === 'granted'
  })
  lastQuestion = answered.catch(() => {})
  return answered
}

async function putQuestion(permission: Permission, explanation: string): Promise<void> {
  const isAllowed = await askForPermission(permission, explanation)
  if (isAllowed === undefined) return
  const isLastRefusal = simulation.os === 'ios' || simulation.permissions[permission] === 'askAgain'
  simulation.permissions[permission] = isAllowed ? 'granted' : isLastRefusal ? 'blocked' : 'denied'
}

/** Requests the operation's undecided permissions. Returns the one that was refused, if any. */
async function refusalOf(
  operation: GuardedOperation,
  needs: Permission[],
  type: string = operation,
): Promise<Permission | undefined> {
  const explanation = WITH_STAND_INS && needs.some(isOpen) ? explanationOf(operation, type) : ''
  for (const permission of needs) {
    if (!(await ask(permission, explanation))) return permission
  }
  return undefined
}

export const refusal = (permission: Permission): Failure =>
  failure(1, t('device.refused', { permission: t(`device.${permission}`) }))

/** Resolves when the operation has its permissions, and rejects when one is refused. */
export async function guard(operation: GuardedOperation, needs: Permission[], type?: string): Promise<void> {
  const refused = await refusalOf(operation, needs, type)
  if (refused) throw refusal(refused)
}

/** What browsers call the permissions for which they prompt by themselves, at the first use. */
const BROWSER_PERMISSIONS: Partial<Record<Permission, PermissionName>> = {
  location: 'geolocation',
  camera: 'camera',
  microphone: 'microphone',
}

async function isGrantedByBrowser(permission: Permission): Promise<boolean> {
  const name = BROWSER_PERMISSIONS[permission]
  if (!name) return true
  const status = await navigator.permissions?.query({ name }).catch(() => undefined)
  return status?.state === 'granted'
}

export const permissions = {
  isGranted: async (permission: Permission): Promise<boolean> =>
    WITH_STAND_INS ? stateOf(permission) === 'granted' : isGrantedByBrowser(permission),
  /** Prompts only when the permission is still undecided. */
  request: (permission: Permission): Promise<boolean> => ask(permission),
  /** The user refused; there is no new prompt until `removeUserAuthorized` clears that. */
  isUserDenied: (permission: Permission): boolean => ['denied', 'blocked'].includes(stateOf(permission)),
  /** The permission can only be granted in the system settings now. */
  isDeniedForGood: (permission: Permission): boolean => stateOf(permission) === 'blocked',
  removeUserAuthorized(permission: Permission): void {
    if (WITH_STAND_INS && stateOf(permission) === 'denied') simulation.permissions[permission] = 'askAgain'
  },
  gotoAppPermissionSetting(): void {
    if (WITH_STAND_INS) void showSettings('app')
  },
}

/** Requests the permission if needed; `data` is 1 when it is granted. */
export async function permissionCheck(permission: 'location' | 'camera'): Promise<{ data: number }> {
  return { data: (await ask(permission)) ? 1 : 0 }
}

/** Whether the camera may be used; rejects when the check itself fails. */
export async function ensureChooseImagePermission(permissionType?: string): Promise<boolean> {
  return !(await refusalOf('chooseImage', ['camera'], permissionType))
}

import { t } from '@/kit/text'
import { failure } from './answer'
import { askForPermission, showSettings } from './screens'
import { isPhone, type Permission, type PermissionState, simulation } from './simulation'

export type { Permission }

export type GuardedOperation =
  'chooseImage' | 'scanCode' | 'getLocation' | 'makePhoneCall' | 'openBluetoothAdapter'

interface Explanation {
  text: () => string
  /** Only with the first question of all. */
  once?: boolean
}

const explanations = new Map<string, Explanation>()

/** What a person reads while the system asks. A caller picks one of the types by `permissionType`. */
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
  isPhone.value ? simulation.permissions[permission] : 'granted'

const isOpen = (permission: Permission): boolean => ['ask', 'askAgain'].includes(stateOf(permission))

let lastQuestion: Promise<unknown> = Promise.resolve()

/** One question at a time; whoever waits for the same permission shares its answer. */
function ask(permission: Permission, explanation = ''): Promise<boolean> {
  const answered = lastQuestion.then(async () => {
    if (isOpen(permission)) await putQuestion(permission, explanation)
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

/** Asks for what an operation needs and was never asked. Answers what is refused, if anything is. */
async function refusalOf(
  operation: GuardedOperation,
  needs: Permission[],
  type: string = operation,
): Promise<Permission | undefined> {
  const explanation = needs.some(isOpen) ? explanationOf(operation, type) : ''
  for (const permission of needs) {
    if (!(await ask(permission, explanation))) return permission
  }
  return undefined
}

/** Goes through once the operation may run, and rejects when it may not. */
export async function guard(operation: GuardedOperation, needs: Permission[], type?: string): Promise<void> {
  const refused = await refusalOf(operation, needs, type)
  if (refused) throw failure(1, t('device.refused', { permission: t(`device.${refused}`) }))
}

export const permissions = {
  isGranted: async (permission: Permission): Promise<boolean> => stateOf(permission) === 'granted',
  /** Asks when it was never asked. */
  request: (permission: Permission): Promise<boolean> => ask(permission),
  /** The person refused; the system isn't asked again until that is forgotten. */
  isUserDenied: (permission: Permission): boolean => ['denied', 'blocked'].includes(stateOf(permission)),
  /** Only the settings help now. */
  isDeniedForGood: (permission: Permission): boolean => stateOf(permission) === 'blocked',
  removeUserAuthorized(permission: Permission): void {
    if (stateOf(permission) === 'denied') simulation.permissions[permission] = 'askAgain'
  },
  gotoAppPermissionSetting: (): void => void showSettings('app'),
}

/** `data` is 1 when the permission is there, after asking for it if need be. */
export async function permissionCheck(permission: 'location' | 'camera'): Promise<{ data: number }> {
  return { data: (await ask(permission)) ? 1 : 0 }
}

/** Whether a picture may be taken; rejects when that can't be found out. */
export async function ensureChooseImagePermission(permissionType?: string): Promise<boolean> {
  return !(await refusalOf('chooseImage', ['camera'], permissionType))
}

import { shallowRef } from 'vue'

const ACTIONS = ['toggleLock', 'findCar', 'projection'] as const
export type WidgetAction = (typeof ACTIONS)[number]

const LINK = /(?:lfmc|orvalridesworld):\/\/widget/
const ACTION_LIFETIME_MS = 300_000

/** Reactive, so that a page can wait for the next action. */
const pending = shallowRef<{ action: WidgetAction; time: number }>()

/** The action that a widget's button put into the app's launch arguments, or "". */
export function parseWidgetActionFromRuntimeArgs(launch: string): WidgetAction | '' {
  const query = LINK.test(launch) ? launch.split('?')[1] : ''
  const wanted = new URLSearchParams(query).get('action')
  return ACTIONS.find((action) => action === wanted) ?? ''
}

/** Keeps the newest action until the vehicle's page is ready for it. */
export function savePendingWidgetAction(action: WidgetAction | ''): void {
  if (action) pending.value = { action, time: Date.now() }
}

export function peekPendingWidgetAction(): WidgetAction | '' {
  const { action, time = 0 } = pending.value ?? {}
  if (action && Date.now() - time <= ACTION_LIFETIME_MS) return action
  clearPendingWidgetAction()
  return ''
}

/** @public */
export function consumePendingWidgetAction(): WidgetAction | '' {
  const action = peekPendingWidgetAction()
  clearPendingWidgetAction()
  return action
}

export function clearPendingWidgetAction(): void {
  pending.value = undefined
}

import { getCurrentInstance, inject, type InjectionKey, watch } from 'vue'

/** Keeps the row around an element rendered until the returned function is called. */
export type HoldRow = (element: Element) => () => void

export const holdRowKey: InjectionKey<HoldRow> = Symbol('holdRow')

/** For a part of a row that must survive being scrolled far out of sight, such as a clip that plays. */
export function useHeldRow(isHeld: () => boolean): void {
  const hold = inject(holdRowKey, undefined)
  const instance = getCurrentInstance()
  if (!hold) return
  watch(isHeld, (isHeld, _, onCleanup) => {
    const element: unknown = instance?.proxy?.$el
    if (isHeld && element instanceof Element) onCleanup(hold(element))
  })
}

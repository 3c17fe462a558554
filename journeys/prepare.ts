import type { BrowserContext, Disposable } from '@playwright/test'

type Phone = NonNullable<Window['__phone']>
type Given<T> = { [Key in keyof T]?: T[Key] extends object ? Given<T[Key]> : T[Key] }
export type PhoneState = Given<Phone['state']>

/** A phone on which all permissions are granted. */
export const trusting: PhoneState = {
  permissions: {
    location: 'granted',
    camera: 'granted',
    album: 'granted',
    microphone: 'granted',
    call: 'granted',
    bluetooth: 'granted',
  },
}

/** Starts every page of the context with this phone state; given a back-end, in "test", which has `__phone`. */
export function preparePhone(
  context: BrowserContext,
  backEnd: string | undefined,
  state = trusting,
): Promise<Disposable> {
  const stored = {
    'phone:ENV': JSON.stringify({ data: 'test' }),
    'phone:DevBaseUrl_test_openApi': JSON.stringify({ data: backEnd }),
  }
  return context.addInitScript(
    ({ stored, simulation }) => {
      if (origin === 'null' || sessionStorage.getItem('simulation')) return
      sessionStorage.setItem('simulation', simulation)
      Object.assign(localStorage, stored)
    },
    { stored: backEnd ? stored : {}, simulation: JSON.stringify(state) },
  )
}

import type { BrowserContext } from '@playwright/test'

type Phone = NonNullable<Window['__phone']>
type Given<T> = { [Key in keyof T]?: T[Key] extends object ? Given<T[Key]> : T[Key] }
export type PhoneState = Given<Phone['state']>

/** A rider who has already allowed what the app asks for. */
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

/** Every page of the context begins on this phone, outside "prod", where the app lets itself be driven. */
export async function preparePhone(
  context: BrowserContext,
  backEnd: string,
  state = trusting,
): Promise<void> {
  const stored = {
    'phone:ENV': JSON.stringify({ data: 'test' }),
    'phone:DevBaseUrl_test_openApi': JSON.stringify({ data: backEnd }),
  }
  await context.addInitScript(
    ({ stored, simulation }) => {
      if (origin === 'null' || sessionStorage.getItem('simulation')) return
      sessionStorage.setItem('simulation', simulation)
      Object.assign(localStorage, stored)
    },
    { stored, simulation: JSON.stringify(state) },
  )
}

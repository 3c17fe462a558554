/*
 * Checks that widget preferences can be read back while their secret part stays unreadable in the
 * browser's storage, and that the iOS module depends on the simulated phone's system and missing
 * modules.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { resetPhone, simulation } from './simulation'
import { androidWidgets, iosModule } from './widget'

const values = { snapshot: '{"state":"READY"}', config: '{"cookieValue":"token-4711"}' }

beforeEach(async () => {
  // Restores the Android default, on which the first expectation of the iOS test relies.
  resetPhone()
  await openProtectedStorage()
})

it('gives widgets what was written, and keeps the secret part unreadable at rest', () => {
  androidWidgets.writePreferences('car', values, { secret: ['config'] })
  expect(androidWidgets.readPreferences('car')).toEqual(values)
  expect(JSON.stringify({ ...localStorage })).toContain('READY')
  expect(JSON.stringify({ ...localStorage })).not.toContain('4711')
})

it('offers the iOS module on iOS only, and not when the phone lacks it', () => {
  expect(iosModule('qv-module')).toBeUndefined()
  simulation.os = 'ios'
  const done = vi.fn()
  iosModule('qv-module')?.updateWidget?.(values, done)
  expect(done).toHaveBeenCalledOnce()

  // The module has no method but updateWidget, so lacking it leaves an empty object, whereas
  // lacking the whole module gives undefined.
  simulation.missingModules = ['qv-module.updateWidget']
  expect(iosModule('qv-module')).toEqual({})
  simulation.missingModules = ['qv-module']
  expect(iosModule('qv-module')).toBeUndefined()
})

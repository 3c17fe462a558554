/*
 * Runs the storages against localStorage, with an in-memory IndexedDB that this import installs
 * globally. The cases write through one storage and look through another, or at the raw items,
 * because several storages share the one localStorage. Where several documents matter, the modules
 * are loaded afresh for each, while what is stored stays in place between them.
 */
import 'fake-indexeddb/auto'
import { beforeEach, expect, it, vi } from 'vitest'
import { reactive } from 'vue'
import { delay } from '@/kit/delay'
import { host } from '@/kit/webview'
import { documentTexts, localTexts, phoneStorage, readPhoneText, webStorage } from '.'
import { keepRecord } from './keepRecord'

beforeEach(() => localStorage.clear())

// Falsy values must not be taken for missing ones, and text that happens to be JSON must stay
// text: "7" may not come back as the number 7.
it.each([[{ list: [1, { deep: null }] }], [[]], [0], [false], [''], ['text'], ['{"data":1}'], ['7']])(
  'gives back %j as it was',
  (value) => {
    phoneStorage.set('home/7/car', value)
    expect(phoneStorage.get('home/7/car')).toStrictEqual(value)
  },
)

it('reads missing and broken items as ""', () => {
  phoneStorage.set('car', 'x')
  // The test was started with empty storage, so the first raw key is the one just written,
  // whatever name it was stored under.
  const item = Object.keys(localStorage)[0] ?? ''
  localStorage.setItem(item, '{"data":')
  expect(phoneStorage.get('car')).toBe('')
  expect(phoneStorage.get('none')).toBe('')
})

it('empties one space and leaves the other whole', () => {
  // A phone key may itself begin with "web:" and still must survive the clearing of the web space.
  phoneStorage.set('web:token', 1)
  phoneStorage.set('APP_ENV', 'test')
  webStorage.set('token', 2)
  documentTexts.set('APP_ENV', 'prod')

  webStorage.clear()
  // Clearing the web space also takes the document's APP_ENV with it, but not the phone's item of
  // the same name.
  expect([webStorage.keys(), documentTexts.get('APP_ENV')]).toEqual([[], null])
  expect(phoneStorage.keys().sort()).toEqual(['APP_ENV', 'web:token'])

  webStorage.set('token', 3)
  phoneStorage.clear()
  expect([phoneStorage.usedBytes(), webStorage.get('token')]).toEqual([0, 3])
})

it('shows web apps the raw text of a phone item, where there is a phone', () => {
  phoneStorage.set('CommunityOptions', { puslishFidConfig: [] })
  // Undefined means that there is no phone, and null further down that the phone has no such item.
  expect(readPhoneText('CommunityOptions')).toBeUndefined()

  vi.spyOn(host, 'isPhone').mockReturnValue(true)
  expect(JSON.parse(readPhoneText('CommunityOptions') ?? '')).toMatchObject({
    data: { puslishFidConfig: [] },
  })
  expect(readPhoneText('none')).toBeNull()
})

/** Each document has a window and modules of its own. */
function newDocument(): void {
  // Resetting modules doesn't touch the window, so a property left there would pass from one
  // document to the next.
  delete window.protectedStorageKey
  vi.resetModules()
}

async function openDocument() {
  newDocument()
  const { openProtectedStorage, protectedStorage } = await import('./protected')
  await openProtectedStorage()
  return protectedStorage
}

it('keeps secrets unreadable at rest, for every document alike', async () => {
  // Both documents are open before the first write, so the second has to see what changes after
  // its start.
  const [phone, community] = [await openDocument(), await openDocument()]
  phone.set('user', { token: 'secret-token' })
  expect(localStorage).toHaveLength(1)
  expect(JSON.stringify({ ...localStorage })).not.toContain('secret')
  expect(community.get('user')).toEqual({ token: 'secret-token' })

  community.remove('user')
  expect(phone.get('user')).toBe('')
})

it('finds the secrets also on a phone that takes a minute to start', async () => {
  const before = await openDocument()
  before.set('user', { token: 'secret-token' })

  newDocument()
  const { fetchKey } = await import('./key')
  const { openProtectedStorage, protectedStorage } = await import('./protected')
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  // The advance below is synchronous: a timeout already set for less than a minute fires before
  // any promise callback can run.
  void fetchKey()
  vi.advanceTimersByTime(60_000)
  await openProtectedStorage()
  vi.useRealTimers()
  expect(protectedStorage.get('user')).toEqual({ token: 'secret-token' })
})

it('holds secrets in memory only where the browser can’t encrypt', async () => {
  vi.stubGlobal('crypto', {})
  const storage = await openDocument()
  storage.set('user', { token: 'secret-token' })
  expect(storage.get('user')).toEqual({ token: 'secret-token' })
  expect(localStorage).toHaveLength(0)
})

it('goes on from memory while storage is full, and saves again once there is room', () => {
  phoneStorage.set('draft', 'old')
  // The stub keeps answering with the old value, so reading "new" shows that memory wins over the
  // stale item.
  vi.stubGlobal('localStorage', {
    getItem: () => '{"data":"old"}',
    setItem() {
      throw new DOMException('full', 'QuotaExceededError')
    },
  })
  expect(phoneStorage.set('draft', 'new')).toBe(false)
  expect([phoneStorage.get('draft'), phoneStorage.keys()]).toEqual(['new', ['draft']])

  vi.unstubAllGlobals()
  expect(phoneStorage.set('draft', 'newer')).toBe(true)
  expect(phoneStorage.get('draft')).toBe('newer')
})

it('brings no earlier session back after a run without IndexedDB', async () => {
  const first = await openDocument()
  first.set('user', 'first rider')
  vi.stubGlobal('indexedDB', undefined)
  const second = await openDocument()
  second.set('user', 'second rider')
  expect(first.get('user')).toBe('')
})

it('keeps what changes in a record, and never undoes what another document has changed', async () => {
  const change = (theme: string) => localStorage.setItem('look', JSON.stringify({ theme }))
  change('light')
  const look = reactive({ theme: 'system' })
  keepRecord(look, localTexts, 'look')
  expect(look.theme).toBe('light')

  change('dark')
  // A write put off by the loading of "light" would happen by now and overwrite "dark".
  await delay(0)
  expect(localTexts.get('look')).toBe('{"theme":"dark"}')
  // Browsers send this event only to other documents, so the test has to dispatch it itself.
  dispatchEvent(new StorageEvent('storage', { key: 'look', newValue: '{"theme":"dark"}' }))
  expect(look.theme).toBe('dark')

  look.theme = 'light'
  expect(localTexts.get('look')).toBe('{"theme":"light"}')
})

it('gives a document that starts right after the first one the same record', () => {
  keepRecord(reactive({ deviceId: 'first' }), localTexts, 'device')
  // Nothing is awaited in between, so the first record must have been saved within the call to
  // keepRecord.
  const next = reactive({ deviceId: 'second' })
  keepRecord(next, localTexts, 'device')
  expect(next.deviceId).toBe('first')
})

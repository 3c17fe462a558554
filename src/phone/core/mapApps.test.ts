/*
 * Plays the rider's way from a destination to an opened map app, with the phone, the dialogs and
 * the current page mocked. The mocks describe the smooth case: all maps installed, a position
 * found, the page still open. Each test overrides just the step that it is about, and the link or
 * message at the end shows the result.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { getPosition, isAppInstalled, openApp } from '@/kit/devices'
import { Cancelled } from '@/kit/failure'
import { alert, choose, toast } from '@/kit/feedback'
import { whileHere } from '@/kit/pages'
import { handleNavigation } from './mapApps'

vi.mock('@/kit/devices', () => ({
  supports: { apps: true },
  getPosition: vi.fn(async () => ({ latitude: 30.1, longitude: 120.1 })),
  isAppInstalled: vi.fn(() => true),
  openApp: vi.fn(async () => {}),
  permissions: { isUserDenied: () => false },
}))
vi.mock('@/kit/feedback')
// `whileHere` hands the request through, as if the rider stayed; the rest of the module stays
// real.
vi.mock('@/kit/pages', async (load) => ({
  ...(await load<object>()),
  whileHere: vi.fn((request) => request),
}))
/**
 * Hoisted because `vi.mock` factories are moved above the imports; the tests change `os` on this
 * shared object.
 */
const phone = vi.hoisted(() => ({ os: 'android' }))
vi.mock('@/kit/system', async (load) => ({ ...(await load<object>()), systemInfo: () => phone }))

/**
 * The title holds characters that would break a link if they weren't encoded: "&", "|" and "#".
 */
const target = { lat: 30.2, lng: 120.2, title: '云顶 A&B|#1' }
const title = '%E4%BA%91%E9%A1%B6%20A%26B%7C%231'

// Clears the recorded calls but keeps the implementations, so a lasting override has to be put
// back by hand.
beforeEach(() => void vi.clearAllMocks())

it.each([
  ['android', 0, `amapuri://route/plan/?sid=&did=&dlat=30.2&dlon=120.2&dname=${title}&dev=0&t=0`],
  [
    'ios',
    0,
    `iosamap://path?sourceApplication=moravine_uni_client&dlat=30.2&dlon=120.2&dname=${title}&dev=0&t=0`,
  ],
  [
    'android',
    1,
    `baidumap://map/direction?origin=30.1,120.1&destination=name:${title}%7Clatlng:30.2,120.2&coord_type=gcj02&mode=driving&src=andr.baidu.openAPIdemo`,
  ],
  [
    'ios',
    1,
    `baidumap://map/direction?origin=30.1,120.1&destination=name:${title}%7Clatlng:30.2,120.2&mode=driving&src=ios.baidu.openAPIdemo`,
  ],
  ['ios', 2, `qqmap://map/routeplan?type=drive&to=${title}&tocoord=30.2,120.2&referer=moravine_uni_client`],
])('plans the way on %s with map %d', async (os, chosen, link) => {
  phone.os = os
  // With all three maps installed, 0 is Amap, 1 Baidu and 2 Tencent.
  vi.mocked(choose).mockResolvedValueOnce(chosen)
  await handleNavigation(target)
  expect(openApp).toHaveBeenCalledWith(expect.objectContaining({ link }))
})

it('offers only the maps that the phone has', async () => {
  phone.os = 'android'
  vi.mocked(isAppInstalled).mockImplementation((app) => app.package === 'com.tencent.map')
  // Here 0 means the third map, since the choice counts within the installed ones.
  vi.mocked(choose).mockResolvedValueOnce(0)
  await handleNavigation(target)
  expect(choose).toHaveBeenCalledWith(expect.objectContaining({ entries: ['app.tengxunMap'] }))
  expect(openApp).toHaveBeenCalledWith(expect.objectContaining({ package: 'com.tencent.map' }))

  vi.mocked(isAppInstalled).mockReturnValue(false)
  await handleNavigation(target)
  expect(toast).toHaveBeenCalledWith('app.appTip66')
  // Undoes the lasting override for the tests that follow.
  vi.mocked(isAppInstalled).mockReturnValue(true)
})

it('opens no map for who has gone back before the phone found its position', async () => {
  vi.mocked(choose).mockResolvedValueOnce(0)
  // Stands for a page that was left during the search for the position.
  vi.mocked(whileHere).mockRejectedValueOnce(new Cancelled())
  await handleNavigation(target)
  expect(openApp).not.toHaveBeenCalled()
})

it('opens only the route that was asked for last', async () => {
  vi.mocked(choose).mockResolvedValueOnce(0).mockResolvedValueOnce(0)
  // While A waits for its position, B runs from start to end. The inner `getPosition` falls back
  // to the usual mock, so A does get a position, but it is no longer the latest and opens nothing.
  vi.mocked(getPosition).mockImplementationOnce(async () => {
    await handleNavigation({ ...target, title: 'B' })
    return getPosition()
  })
  await handleNavigation({ ...target, title: 'A' })
  expect(vi.mocked(openApp).mock.calls).toEqual([
    [expect.objectContaining({ link: expect.stringContaining('dname=B') })],
  ])
})

it('asks for no position without a choice or a name, and says what went wrong', async () => {
  vi.mocked(choose).mockResolvedValueOnce(undefined)
  await handleNavigation(target)
  await handleNavigation({ ...target, title: '' })
  expect(toast).toHaveBeenLastCalledWith('app.appTip83')
  // The one call is from the first attempt; the nameless target is turned down before the
  // question.
  expect(choose).toHaveBeenCalledTimes(1)
  expect(getPosition).not.toHaveBeenCalled()

  vi.mocked(choose).mockResolvedValue(0)
  // A plain object with a message, not an `Error`, must still yield its text.
  vi.mocked(openApp).mockRejectedValueOnce({ code: 1, message: 'no such app' })
  await handleNavigation(target)
  expect(alert).toHaveBeenCalledWith('no such app')
})

/*
 * Checks which records a logout leaves behind, depending on whether the rider chose it or the
 * login merely lapsed. The app is launched once, after the protected storage and the stores are
 * ready, and its bus handlers then serve every case. Each case writes its own records before it
 * emits USER_LOGIN_OUT.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, expect, test } from 'vitest'
import { bus } from '@/kit/bus'
import { showUser } from '@/kit/login'
import { phoneStorage, webStorage } from '@/kit/storage'
import { openProtectedStorage, protectedStorage } from '@/kit/storage/protected'
import { cacheUtil, UserUtil } from '@/phone/core/http'
import { launch } from './launch'

const CAMERA = 'lf_dvr_session'
const CLIPS = 'lf_dvr_local_files'
const RIDER = { userId: '1', nickName: '', telephone: '', email: '', userImg: '' }

beforeAll(async () => {
  await openProtectedStorage()
  setActivePinia(createPinia())
  launch()
})

test.each([
  ['a logout forgets the dash cam, but not its clips', true, ['', '']],
  ['a login that lapses forgets neither', false, [{ ssid: 'DVR' }, 'secret']],
])('%s', (_, isByChoice, known) => {
  phoneStorage.set(CAMERA, { ssid: 'DVR' })
  protectedStorage.set(CAMERA, 'secret')
  phoneStorage.set(CLIPS, { event: [] })
  bus.emit('USER_LOGIN_OUT', RIDER, isByChoice)
  expect([phoneStorage.get(CAMERA), protectedStorage.get(CAMERA)]).toEqual(known)
  expect(phoneStorage.get(CLIPS)).toEqual({ event: [] })
})

test.each([
  ['the same rider finds recommendations still off after a lapsed login', false, '1', false],
  ['another rider does not', false, '2', ''],
  ['nor does anybody after a logout', true, '1', ''],
])('%s', (_, isByChoice, next, kept) => {
  webStorage.set('userRecommendOpen', false)
  showUser('')
  bus.emit('USER_LOGIN_OUT', RIDER, isByChoice)
  // Guests can clear the cache, too.
  cacheUtil.delAll()
  // The next rider must be saved before showUser, because forgetChoiceOfOthers compares the saved
  // userId with lapsedRider: '1' against '1' keeps the switch, '2' against '1' removes it.
  UserUtil.save({ userId: next })
  showUser(next)
  expect(webStorage.get('userRecommendOpen')).toBe(kept)
})

import { createPinia, setActivePinia } from 'pinia'
import { beforeAll, expect, test } from 'vitest'
import { bus } from '@/kit/bus'
import { phoneStorage } from '@/kit/storage'
import { openProtectedStorage, protectedStorage } from '@/kit/storage/protected'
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

/*
 * Runs useProfile against a mocked back-end and checks how queued changes merge, fail and end.
 * onServer plays the back-end's profile: getUserInfo returns it and modifyUserInfo overwrites it
 * whole, so a stale field sent along would show up there.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { toast } from '@/kit/feedback'
import { showUser } from '@/kit/login'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { getUserInfo } from '../api'
import { modifyUserInfo } from './api'
import { readProfile } from './model'
import { useProfile } from './useProfile'

vi.mock('../api')
vi.mock('./api')
vi.mock('@/kit/feedback')

const ORIGINAL = readProfile({
  nickName: '山野的风',
  gender: 'M',
  birthday: '1993-06-18',
  userProvince: '330000',
})
let onServer = ORIGINAL

function start(savedUser: object) {
  UserUtil.save({ userId: '7', ...savedUser })
  // useProfile creates computed state and a bus listener, so it runs in an effect scope, as it
  // would inside a component.
  return effectScope().run(useProfile)!
}

beforeEach(async () => {
  await openProtectedStorage()
  onServer = ORIGINAL
  // Both mocks are reset first, since a rejection set up by one test would otherwise reach the
  // next.
  vi.mocked(getUserInfo)
    .mockReset()
    .mockImplementation(async () => onServer)
  vi.mocked(modifyUserInfo)
    .mockReset()
    .mockImplementation(async (profile) => void (onServer = profile))
})

it('changes one field and keeps what another phone has changed', async () => {
  const { saveUserInfo } = start(ORIGINAL)
  onServer = { ...ORIGINAL, nickName: '晚风', birthday: '1994-01-01' }
  await saveUserInfo({ gender: 'F' })
  expect(onServer).toEqual({ ...ORIGINAL, nickName: '晚风', birthday: '1994-01-01', gender: 'F' })
})

it('sends nothing while the profile fails to load, and says so', async () => {
  vi.mocked(getUserInfo).mockRejectedValue(new Error('offline'))
  expect(await start(ORIGINAL).saveUserInfo({ nickName: '晚风' })).toBe(false)
  expect(modifyUserInfo).not.toHaveBeenCalled()
  expect(toast).toHaveBeenCalledWith(expect.objectContaining({ text: 'offline' }))
})

it("never stores a rider's change in the profile of the next one on this phone", async () => {
  const { saveUserInfo } = start(ORIGINAL)
  // Both saves note the login at once but send in a later microtask, so showUser comes before
  // either request and each ends as cancelled.
  const saves = [{ nickName: '晚风' }, { gender: 'F' }].map(saveUserInfo)
  showUser('8')
  expect(await Promise.all(saves)).toEqual([false, false])
  expect(modifyUserInfo).not.toHaveBeenCalled()
})

it('shows quick changes at once, and takes back only the refused one', async () => {
  const { formData, saveUserInfo } = start(ORIGINAL)
  // Only the first request is refused, which is the nickname's, as changes go out in order. The
  // later ones load the profile afresh, so they don't carry the refused name along.
  vi.mocked(modifyUserInfo).mockRejectedValueOnce(new Error('refused'))
  const saves = [{ nickName: '晚风' }, { gender: 'F' }, { birthday: '1994-01-01' }].map(saveUserInfo)
  expect(formData.value).toMatchObject({ nickName: '晚风', gender: 'F' })

  expect(await Promise.all(saves)).toEqual([false, true, true])
  expect(onServer).toEqual({ ...ORIGINAL, gender: 'F', birthday: '1994-01-01' })
  expect(formData.value).toEqual(onServer)
})

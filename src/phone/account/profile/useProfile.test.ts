import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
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
  return effectScope().run(useProfile)!
}

beforeEach(async () => {
  await openProtectedStorage()
  onServer = ORIGINAL
  vi.mocked(getUserInfo)
    .mockReset()
    .mockImplementation(async () => onServer)
  vi.mocked(modifyUserInfo)
    .mockReset()
    .mockImplementation(async (profile) => void (onServer = profile))
})

it.each([
  ['keeps the other fields of the saved user', ORIGINAL, { ...ORIGINAL, nickName: '晚风' }],
  ['sends nothing when only the name is known', { nickName: '山野的风' }, ORIGINAL],
])('%s while the profile fails to load', async (_, savedUser, expected) => {
  vi.mocked(getUserInfo).mockRejectedValue(new Error('offline'))
  await start(savedUser).saveUserInfo({ nickName: '晚风' })
  expect(onServer).toEqual(expected)
})

it('shows quick changes at once, and takes back only the refused one', async () => {
  const { formData, saveUserInfo } = start(ORIGINAL)
  vi.mocked(modifyUserInfo).mockRejectedValueOnce(new Error('refused'))
  const saves = [{ nickName: '晚风' }, { gender: 'F' }, { birthday: '1994-01-01' }].map(saveUserInfo)
  expect(formData.value).toMatchObject({ nickName: '晚风', gender: 'F' })

  expect(await Promise.all(saves)).toEqual([false, true, true])
  expect(onServer).toEqual({ ...ORIGINAL, gender: 'F', birthday: '1994-01-01' })
  expect(formData.value).toEqual(onServer)
})

/*
 * Lets every avatar upload fail without an answer and checks that saveUserImage reports success
 * only when the back-end's avatar differs from the saved old.png.
 */
import { expect, it, vi } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { getUserInfo } from '../api'
import { saveUserImage } from './api'

const lost = { code: 300, message: 'lost', isUnanswered: true }

vi.mock('../api')
vi.mock('@/phone/core/http', async (load) => ({
  ...(await load<object>()),
  uploadFile: () => Promise.reject(lost),
}))

it('takes an avatar for stored after a lost answer only if there is a new one', async () => {
  await openProtectedStorage()
  UserUtil.save({ userId: '7', userImg: 'old.png' })
  // Neither the unchanged avatar nor a user without one proves the upload, so both tries reject
  // with the original failure.
  vi.mocked(getUserInfo).mockResolvedValueOnce({ userImg: 'old.png' }).mockResolvedValueOnce({})
  await expect(saveUserImage('photo')).rejects.toBe(lost)
  await expect(saveUserImage('photo')).rejects.toBe(lost)
  vi.mocked(getUserInfo).mockResolvedValueOnce({ userImg: 'new.png' })
  await expect(saveUserImage('photo')).resolves.toBe('')
})

import { expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '@/phone/core/http'
import { useSessionUser } from './useSessionUser'

vi.mock('@/phone/core/cachedFile', () => ({ getCachedFile: async () => null }))

it('shows the avatar from its address when the phone gets no copy of it, and keeps it while it tries again', async () => {
  await openProtectedStorage()
  const userImg = 'https://pictures.example.com/7.png'
  UserUtil.save({ userId: '7', userImg })
  const { userData, showSavedUser } = effectScope().run(useSessionUser)!
  await showSavedUser()
  expect(userData.value?.imgSrc).toBe(userImg)
  void showSavedUser()
  expect(userData.value?.imgSrc).toBe(userImg)
})

/*
 * Follows one avatar through saves of the user, as the back-end first reports the old address,
 * then the new one, then a stranger's.
 */
import { expect, it, vi } from 'vitest'
import { openProtectedStorage } from '@/kit/storage/protected'
import { UserUtil } from '.'

vi.mock('@/kit/files', () => ({ files: { keep: async (path: string) => `_doc/${path}` } }))

it('shows a new avatar until the back-end has it, and an old one no longer than that', async () => {
  await openProtectedStorage()
  const report = (userImg: string) => {
    UserUtil.save({ ...UserUtil.get(), userId: '7', userImg })
    return UserUtil.get()?.userImgLocal
  }
  report('first.png')
  expect(await UserUtil.setPendingAvatarLocal('cropped.png', '7')).toBe('_doc/cropped.png')
  expect(report('first.png')).toBe('_doc/cropped.png')
  // The first changed address is taken for the upload's own: the copy stays, but the next change
  // drops it.
  expect(report('second.png')).toBe('_doc/cropped.png')
  expect(report('changed-elsewhere.png')).toBeUndefined()
})

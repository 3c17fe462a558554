/*
 * Checks how `saveCarNames` settles a request that got no answer: it compares the stored names
 * with those sent. Here `fetch` always fails and the stored nickname is fixed, so just the second
 * save can count as done.
 */
import { expect, it, vi } from 'vitest'
import { showLoading } from '@/kit/feedback'
import { openProtectedStorage } from '@/kit/storage/protected'
import { t } from '@/kit/text'
import { getCarDetailInfo } from '@/phone/store/api'
import { saveCarNames } from './api'

vi.mock('@/kit/feedback')
vi.mock('@/phone/store/api')

it('takes names for saved after a lost answer only if they are stored, and never covers the lock', async () => {
  await openProtectedStorage()
  vi.spyOn(console, 'error').mockReturnValue()
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')))
  const car = { carVin: 'red', carUuid: 'r' }
  // There is no plate in these details, which must equal the empty `carNo` that is sent.
  vi.mocked(getCarDetailInfo).mockResolvedValue({ carUuid: 'r', nickName: '小橙' })
  await expect(saveCarNames(car, { carNo: '', nickName: '大橙' })).rejects.toMatchObject({
    isUnanswered: true,
  })
  await expect(saveCarNames(car, { carNo: '', nickName: '小橙' })).resolves.toBe(t('tip.save_success'))
  expect(showLoading).not.toHaveBeenCalled()
})

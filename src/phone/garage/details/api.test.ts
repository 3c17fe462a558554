import { expect, it, vi } from 'vitest'
import { t } from '@/kit/text'
import { requestSave } from '@/phone/core/api'
import { getCarDetailInfo } from '@/phone/store/api'
import { saveCarNames } from './api'

vi.mock('@/phone/core/api')
vi.mock('@/phone/store/api')

it('takes names for saved after a lost answer only if they are stored', async () => {
  const car = { carVin: 'red', carUuid: 'r' }
  vi.mocked(requestSave).mockRejectedValue({ code: 300, message: 'lost', isUnanswered: true })
  vi.mocked(getCarDetailInfo).mockResolvedValue({ carUuid: 'r', nickName: '小橙' })
  await expect(saveCarNames(car, { carNo: '', nickName: '大橙' })).rejects.toMatchObject({ message: 'lost' })
  await expect(saveCarNames(car, { carNo: '', nickName: '小橙' })).resolves.toBe(t('tip.save_success'))
})

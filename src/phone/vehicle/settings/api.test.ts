import { expect, it, vi } from 'vitest'
import { showLoading } from '@/kit/feedback'
import { openProtectedStorage } from '@/kit/storage/protected'
import { saveAlarmPushes } from './api'
import { ALARM_PUSHES } from './model'

vi.mock('@/kit/feedback')

it('never covers the lock of a rider who has gone back while an alarm’s switch is being saved', async () => {
  await openProtectedStorage()
  vi.stubGlobal('fetch', async () => Response.json({ code: 200, message: '保存成功' }))
  expect(await saveAlarmPushes({ terminalId: 't1' }, ALARM_PUSHES[0])).toBe('保存成功')
  expect(showLoading).not.toHaveBeenCalled()
})

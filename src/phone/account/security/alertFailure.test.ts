import { expect, it, vi } from 'vitest'
import { alert } from '@/kit/feedback'
import { setRemedies } from '@/kit/state'
import { alertFailure } from './alertFailure'

vi.mock('@/kit/feedback')

it('leaves the login free once the session has lapsed', () => {
  const lapsed = { code: 401, message: '当前账号已退出，请重新登录' }
  setRemedies((reason) => (reason === lapsed ? { text: '登录', run() {} } : undefined))
  alertFailure(lapsed)
  expect(alert).not.toHaveBeenCalled()
  alertFailure({ code: 300, message: '验证码错误' })
  expect(alert).toHaveBeenCalledExactlyOnceWith('验证码错误')
})

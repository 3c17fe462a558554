/*
 * Drives the circle form without a page: the API and the toast are mocks, so each test scripts
 * what the back-end answers and reads the outcome from the recorded calls. The delay is replaced
 * by a function that does nothing, so a success locks the form but never navigates. `readForm` and
 * `readCircle` build the input, which gives missing fields the same defaults as in use.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { getSubareaForum } from '@/community/api/boards'
import { abandonCircle, createCircle, editCircle, myCircles } from '@/community/api/circles'
import { readCircle } from '@/community/api/records/forum'
import '@/community/ui/texts'
import { CircleStatus, readForm } from './model'
import './texts'
import { useCircleForm } from './useCircleForm'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/boards')
vi.mock('@/community/api/circles')
vi.mock('@/community/ui/page/delay', () => ({ useDelay: () => () => {} }))

const filled = { title: '慢慢骑', pid: 1, summary: '周末见' }

beforeEach(() => {
  // Also drops answers that an earlier test has queued and not used up.
  vi.resetAllMocks()
  setActivePinia(createPinia())
})

it.each([
  [{}, '请输入版块标语'],
  [{ title: '慢慢骑' }, '请选择版块分区'],
  [{ ...filled, summary: ' ' }, '请输入版块简介'],
  [filled, '请先阅读并同意相关协议'],
])('names the first thing that %o lacks', async (fields, message) => {
  const { form, confirm } = useCircleForm('')
  form.value = readForm(fields)
  await confirm()

  expect(vi.mocked(toast).mock.calls).toEqual([[message]])
  expect(createCircle).not.toHaveBeenCalled()
})

it('can be sent again after a lost request, but not after a success', async () => {
  const { form, confirm, agreeArticle } = useCircleForm('')
  form.value = readForm(filled)
  agreeArticle.value = true
  vi.mocked(createCircle)
    .mockRejectedValueOnce({ code: 0, message: '网络繁忙' })
    .mockResolvedValue('创建成功')

  // The first tap fails and leaves the form open, the second succeeds and locks it, and the third
  // returns before sending: three taps, two requests.
  for (let tap = 0; tap < 3; tap++) await confirm()

  expect(createCircle).toHaveBeenCalledTimes(2)
  expect(createCircle).toHaveBeenLastCalledWith(expect.objectContaining({ property: '0' }))
})

// The status comes from the list fetched by `abandon` itself. The form is never loaded here, so a
// check against the loaded status couldn't pass both rows.
it.each([
  ['refused', 1],
  ['open', 0],
] as const)(
  'gives a circle up only while it has no members: one that is %s by now',
  async (status, times) => {
    vi.mocked(myCircles).mockResolvedValue([readCircle({ id: 906, status: CircleStatus[status] })])
    await useCircleForm('906').abandon()
    expect(abandonCircle).toHaveBeenCalledTimes(times)
  },
)

it('says why there are no partitions to choose from', async () => {
  vi.mocked(getSubareaForum).mockRejectedValue({ code: 400, message: '系统繁忙' })
  await useCircleForm('').loadPartitions()
  expect(toast).toHaveBeenCalledWith('系统繁忙')
})

it('changes a circle that was stored without an answer, instead of finding its name taken', async () => {
  const { form, confirm, agreeArticle } = useCircleForm('')
  form.value = readForm({ ...filled, name: '周三夜骑' })
  agreeArticle.value = true
  vi.mocked(createCircle).mockRejectedValueOnce({ code: 0, message: '网络繁忙', isUnanswered: true })
  await confirm()

  vi.mocked(myCircles).mockResolvedValue([readCircle({ id: 906, name: '周三夜骑' })])
  form.value.title = '下班就走'
  await confirm()
  // The repeated request has to equal the lost one, old title included. The new title travels in
  // the edit, under the id 906 that only the list of managed circles supplies.
  const [lost, repeated] = vi.mocked(createCircle).mock.calls
  expect(repeated).toEqual(lost)
  expect(editCircle).toHaveBeenCalledWith(expect.objectContaining({ id: '906', title: '下班就走' }))
})

/*
 * Checks signing in, the member's standing and the task tabs against mocked requests, with the
 * real stores and web storage in between. `become` changes the member in the middle of a test, and
 * computed values have to follow without another load.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { nextTick } from 'vue'
import { webStorage } from '@/kit/storage'
import { readCommunityUser } from '@/community/api/records/session'
import { jftype, renWu, signnow, type TaskRecord, userGrade, weekSign } from '@/community/api/signIn'
import { useSession } from '@/community/store'
import { routeOf } from './tasks/model'
import { useTasks } from './tasks/useTasks'
import { useSignIn } from './useSignIn'
import { useStanding } from './useStanding'

vi.mock('@/kit/feedback')
// Only the five requests are replaced. The rest of the module stays real, since `useStanding`
// builds a reader from its `gradeFields`.
vi.mock('@/community/api/signIn', async (original) => ({
  ...(await original<object>()),
  ...Object.fromEntries(
    ['jftype', 'renWu', 'signnow', 'userGrade', 'weekSign'].map((name) => [name, vi.fn()]),
  ),
}))

const DAY_SECONDS = 86_400

const task = (fields: Partial<TaskRecord>): TaskRecord => ({
  name: '',
  explain: '',
  icon: '',
  require: 1,
  url: '',
  jifenflag: 'post',
  done: 0,
  ...fields,
})

function become(user: object): void {
  useSession().userInfo = readCommunityUser(user)
  webStorage.set('token', 'token')
  webStorage.set('userInfo', user)
}

// Storage is emptied along with the stores, or a member written by `become` would still be there
// in the next test. The reset also drops mocked answers, so each test prepares those it needs.
beforeEach(() => {
  localStorage.clear()
  setActivePinia(createPinia())
  vi.resetAllMocks()
})

// The first two calls overlap, while the third comes after success and stops at `isSigned`. Of 5,
// 0, 4, 3, 2, 1 the zero is dropped before the cut to four, which leaves 5, 4, 3, 2.
it('signs in once however often it is tapped, and names the first four rewards that are not zero', async () => {
  vi.mocked(signnow).mockResolvedValue([5, 0, 4, 3, 2, 1].map((one) => ({ name: '积分', one })))
  const today = useSignIn(() => {})
  await Promise.all([today.sign(), today.sign()])
  await today.sign()

  expect(signnow).toHaveBeenCalledOnce()
  expect(today.rewards.map(({ one }) => one)).toEqual([5, 4, 3, 2])
  expect(today).toMatchObject({ isSigned: true, isRewardShown: true })
})

it.each([
  ['今日已签到', true],
  ['系统繁忙', false],
])('after the refusal %s counts as signed in: %s', async (message, isSigned) => {
  vi.mocked(signnow).mockRejectedValue({ code: 400, message })
  const today = useSignIn(() => {})
  await today.sign()
  expect(today).toMatchObject({ isSigned, isRewardShown: false })
})

// The request fails, but the refreshed record has `qiandao` set, so the attempt counts as done.
it('shows no failure when only the answer was lost', async () => {
  vi.mocked(signnow).mockRejectedValue({ code: 0, message: '网络繁忙', isUnanswered: true })
  vi.spyOn(useSession(), 'updateUserInfo').mockImplementation(async () => become({ uid: 1, qiandao: 1 }))
  const today = useSignIn(() => {})
  expect(await today.sign()).toBe(true)
  expect(today.isSigned).toBe(true)
})

it('lets a member sign in again on the next day, though the page stayed open', async () => {
  // Only `Date` is faked, so promises and timers run as usual. Month 4 is May: the 3rd is a
  // Sunday, hence weekday 7.
  vi.useFakeTimers({ now: new Date(2026, 4, 3, 21), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  vi.mocked(signnow).mockResolvedValue(undefined)
  const today = useSignIn(() => {})
  await today.sign()
  expect(today).toMatchObject({ isSigned: true, weekday: 7 })

  vi.setSystemTime(new Date(2026, 4, 4, 8))
  today.checkDate()
  expect(today).toMatchObject({ isSigned: false, weekday: 1 })

  // No `checkDate` comes before this `sign`, which has to notice the new day itself. Otherwise it
  // would record Monday, and the check after it would undo the sign-in.
  vi.setSystemTime(new Date(2026, 4, 5, 0, 1))
  await today.sign()
  today.checkDate()
  expect(today).toMatchObject({ isSigned: true, weekday: 2 })
})

it("follows the member's balances, and shows the last ones to nobody else", async () => {
  vi.mocked(weekSign).mockResolvedValue({ sign_list: [{ sign: true }], sign_count: 4 })
  vi.mocked(userGrade).mockRejectedValue({ code: 400, message: '' })
  vi.mocked(jftype).mockResolvedValue([
    { name: '积分', flag: 'score', status: true },
    { name: '油滴', flag: 'fuel', status: false },
  ])
  become({ uid: 1, score: 10 })
  await useStanding().reload()
  // The balance goes from 10 to 15 without a reload, because it is computed from the session's
  // record. The kind whose status is false is left out.
  become({ uid: 1, score: 15 })
  await nextTick()
  expect(useStanding()).toMatchObject({
    signday: 4,
    userjifen: [{ name: '积分', number: 15 }],
    grade: undefined,
  })

  become({ uid: 2 })
  expect(useStanding().isKnown).toBe(false)
})

// Whole days are compared: 15.9 counts as 15 and is still within the limit, 16 is not. The weekly
// list holds just an advert task, so it ends up empty and loses its tab, while the empty daily
// list keeps its own.
it.each([
  [15.9, [1, 3, 4]],
  [16, [1, 4]],
])('drops empty tabs, and keeps the selected one, %d days after registering', async (days, ids) => {
  become({ uid: 1, add_time: Math.floor(Date.now() / 1000 - days * DAY_SECONDS) })
  const lists = [[], [task({ jifenflag: 'guankanguanggao' })], [], [task({})]]
  vi.mocked(renWu).mockImplementation(async (kind) => lists[kind - 1] ?? [])
  const tasks = useTasks()
  // Nothing has loaded yet, so the last tab is the advanced one, with id 4.
  tasks.tabs.slice(-1).forEach(tasks.select)
  await tasks.reload()

  expect(tasks.tabs.map(({ id }) => id)).toEqual(ids)
  expect(tasks.current.id).toBe(4)
})

it.each([
  ['/pages/user/index', '/pages/user/index'],
  ['/a|/b|/packageC/message-page/index', '/pages/message-page/index'],
])('opens the task at %s as %s', (url, route) => {
  expect(routeOf(task({ url }))).toBe(route)
})

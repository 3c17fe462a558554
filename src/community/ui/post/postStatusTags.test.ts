/*
 * Pins down the status titles and the choice of a header's mark at a fixed moment. Each test gets
 * a frozen clock and an empty store, because both functions read the present time or the site's
 * settings by themselves. Titles are compared in Chinese, which needs the imported texts.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { readCommunityUser } from '@/community/api/records/session'
import '@/community/core/texts'
import { useInit, useSession } from '@/community/store'
import { getStatus, markOf } from './postStatusTags'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-06-10T12:00:00') })
  setActivePinia(createPinia())
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * The frozen noon of 10 June lies a day inside the first span and a day behind the second.
 */
const enrolment = { enroll_start_time: '2025-06-09 12:00:00', enroll_end_time: '2025-06-11 12:00:00' }
const over = { enroll_start_time: '2025-06-01 12:00:00', enroll_end_time: '2025-06-09 12:00:00' }

// In the third case enrolment is still open although the activity began at 08:00, so enrolment
// wins. The last one has no `end_time` and therefore counts as over once it has started.
it.each([
  [{ ...enrolment, enroll_start_time: '2025-06-10 12:00:01' }, '报名未开始'],
  [{ ...enrolment, start_time: '2025-06-17 08:00:00' }, '报名进行中'],
  [{ ...enrolment, start_time: '2025-06-10 08:00:00' }, '报名进行中'],
  [{ ...over, start_time: '2025-06-17 08:00:00' }, '报名已截止'],
  [{ ...over, start_time: '2025-06-10 08:00:00', end_time: '2025-06-10 18:00:00' }, '活动进行中'],
  [{ ...over, start_time: '2025-06-10 08:00:00', end_time: '2025-06-10 11:00:00' }, '活动已结束'],
  [{ start_time: '2025-06-11 08:00:00' }, '活动未开始'],
  [{ start_time: '2025-06-09 08:00:00' }, '活动已结束'],
])('tells how far an activity is: %o', (event, title) => {
  expect(getStatus({ type: 13, event })?.title).toBe(title)
})

it.each([
  [{ type: 11, question: { end_time_show: '无限制' } }, '问卷进行中'],
  [{ type: 11, question: { end_time_show: '2025-06-10 11:59:59' } }, '问卷已结束'],
  [{ type: 12, answer: { show_answer_input: true } }, '问题待回答'],
  [{ type: 12 }, '问题已解决'],
  [{ type: 1 }, undefined],
])('tells how far a post is: %o', (post, title) => {
  expect(getStatus(post)?.title).toBe(title)
})

const all = { index_top: true, detail_top: true, is_essence: true, reply_count: 30, is_new: true }

// Each case drops what won before it, which shows the order of precedence. The pin doesn't count
// in the first two, where `isIndex` is false.
it.each([
  [{ ...all, status: 2, qid: '', user: { uid: '7' } }, false, 'audit'],
  [{ ...all, status: 2, qid: '', user: { uid: '8' } }, false, 'recommend'],
  [all, true, 'top'],
  [{ ...all, index_top: false }, true, 'essence'],
  [{ reply_count: 30, is_new: true }, false, 'hot'],
  [{ reply_count: 29, is_new: true }, false, undefined],
])('picks one mark for %o', (post, isIndex, mark) => {
  Object.assign(useSession(), { hasLogin: true, userInfo: readCommunityUser({ uid: 7 }) })
  // With `new_icon` at '0', 29 replies miss the threshold and the new post gets no mark at all.
  const on = { recommend_icon: '1', essence_icon: '1', hot_icon: '1', new_icon: '0', threshold: 30 }
  useInit().setInitConfig({ community: on })
  expect(markOf(post, isIndex)).toBe(mark)
})

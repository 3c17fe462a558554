/*
 * Checks what `PostArticle` passes on for paid texts and questionnaires. Shallow mounting leaves
 * the children as stubs, so the tests read the props of `ButtonPay` and look for `DetailQuestion`
 * without rendering either.
 */
import { shallowMount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { systemInfo } from '@/kit/system'
import { texts } from '@/kit/text'
import { host } from '@/kit/webview'
import { readPostDetail } from '@/community/api/records/post'
import ButtonPay from '../pay/ButtonPay.vue'
import DetailQuestion from './DetailQuestion.vue'
import PostArticle from './PostArticle.vue'
import '../pay/texts'

// Spying keeps the real functions working until a test gives one of them another result.
vi.mock('@/kit/system', { spy: true })

const [money, points, tokens] = [0, 1, 2]

const article = (post: object) =>
  shallowMount(PostArticle, {
    props: { post: readPostDetail(post), isWhole: true, time: 0 },
    global: { plugins: [texts] },
  })

/**
 * `post` is spread last and replaces `pay_set` as a whole, not field by field, so a case that
 * changes it has to repeat each field it still needs.
 */
function buttonOf(post: object) {
  const pay_set = { pay_type: money, pay_amount: 6, content_pay: 1, content_rate: 30 }
  return article({ type: 1, need_pay: 1, content_pay: 1, content: '一共花了', pay_set, ...post })
    .getComponent(ButtonPay)
    .props()
}

beforeEach(() => setActivePinia(createPinia()))

// In the phone app on iOS only tokens can buy the text. Money is accepted in a browser on iOS and
// in the app on Android.
it.each([
  { where: 'the phone app on iOS', isPhone: true, os: 'ios', pay_type: money, isSold: false },
  { where: 'the phone app on iOS', isPhone: true, os: 'ios', pay_type: points, isSold: false },
  { where: 'the phone app on iOS', isPhone: true, os: 'ios', pay_type: tokens, isSold: true },
  { where: 'a browser on iOS', isPhone: false, os: 'ios', pay_type: money, isSold: true },
  { where: 'the phone app on Android', isPhone: true, os: 'android', pay_type: money, isSold: true },
] as const)(
  'a paid text fades out in $where, $pay_type, and is sold there: $isSold',
  ({ isPhone, os, pay_type, isSold }) => {
    vi.spyOn(host, 'isPhone').mockReturnValue(isPhone)
    // The argument is evaluated before the new result applies, so the spread keeps the present
    // values and only `os` changes.
    vi.mocked(systemInfo).mockReturnValue({ ...systemInfo(), os })
    const { mask, text } = buttonOf({
      pay_set: { pay_type, pay_amount: 6, content_pay: 1, content_rate: 30 },
    })
    // An undefined `text` means that nothing is sold here. The text is expected to fade out either
    // way.
    expect([mask, text !== undefined]).toEqual([true, isSold])
  },
)

// With empty content there is no free part above the button that could fade.
it('fades out nothing above the button when no text is free', () => {
  expect(buttonOf({ is_weibo: 1, content: '' }).mask).toBe(false)
})

// This `pay_set` lacks both the type and the amount, so there is no price to offer.
it('sells nothing while a list has told no price', () => {
  expect(buttonOf({ pay_set: { content_pay: 1, content_rate: 30 } }).text).toBeUndefined()
})

// The facts show in review as well as after publication. A record from a list lacks `status` and
// `problem_count`, and a questionnaire that is gone is null; both stay hidden.
it.each([
  ['published', true, { title: '去哪儿', status: 1, problem_count: 4 }],
  ['in review', true, { title: '去哪儿', status: 0, problem_count: 4 }],
  ['known only from a list', false, { title: '去哪儿', end_time_show: '无限制' }],
  ['gone', false, null],
])('a questionnaire that is %s shows its facts: %s', (_, isShown, question) => {
  const survey = article({ type: 11, qid: 40, question }).findComponent(DetailQuestion)
  expect(survey.exists()).toBe(isShown)
})

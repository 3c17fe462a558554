import { shallowMount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { systemInfo } from '@/kit/system'
import { texts } from '@/kit/text'
import { host } from '@/kit/webview'
import { readPostDetail } from '@/community/api/records/post'
import ButtonPay from '../pay/ButtonPay.vue'
import PostArticle from './PostArticle.vue'
import '../pay/texts'

vi.mock('@/kit/system', { spy: true })

const [money, points, tokens] = [0, 1, 2]

it.each([
  { where: 'the phone app on iOS', isPhone: true, os: 'ios', pay_type: money, isSold: false },
  { where: 'the phone app on iOS', isPhone: true, os: 'ios', pay_type: points, isSold: false },
  { where: 'the phone app on iOS', isPhone: true, os: 'ios', pay_type: tokens, isSold: true },
  { where: 'a browser on iOS', isPhone: false, os: 'ios', pay_type: money, isSold: true },
  { where: 'the phone app on Android', isPhone: true, os: 'android', pay_type: money, isSold: true },
] as const)(
  'a paid text fades out in $where, $pay_type, and is sold there: $isSold',
  ({ isPhone, os, pay_type, isSold }) => {
    setActivePinia(createPinia())
    vi.spyOn(host, 'isPhone').mockReturnValue(isPhone)
    vi.mocked(systemInfo).mockReturnValue({ ...systemInfo(), os })
    const pay_set = { pay_type, content_pay: 1, content_rate: 30 }
    const post = readPostDetail({ type: 1, need_pay: 1, content_pay: 1, pay_set })
    const article = shallowMount(PostArticle, {
      props: { post, isWhole: true, time: 0 },
      global: { plugins: [texts] },
    })
    const { mask, text } = article.getComponent(ButtonPay).props()
    expect([mask, text !== undefined]).toEqual([true, isSold])
  },
)

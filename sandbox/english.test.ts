/*
 * Checks `inLanguage` on one nested response that mixes markup, a record and plain text.
 */
import { expect, it } from 'vitest'
import { inLanguage } from './english'
import { reply } from './frame'

it('translates the back-end’s own words, also between tags, and nothing that people wrote', () => {
  const vehicle = { nickName: '追风 500', carModelName: '追风 500' }
  const data = [{ msgContent: '<p>您的爱车车联网服务还有 <b>12 天</b></p>' }, vehicle, '飞云路 5 号']
  const spoken = (locale: string) => inLanguage(reply({ code: 200, data }), locale).body

  expect(spoken('zh-CN')).toEqual({ code: 200, data })
  // Both vehicle fields start with the same text, so the field name alone decides that `nickName`
  // stays Chinese.
  expect(spoken('en-US')).toEqual({
    code: 200,
    data: [
      { msgContent: "<p>Your vehicle's connected services end in <b>12 days</b></p>" },
      { nickName: '追风 500', carModelName: 'Gale 500' },
      '飞云路 5 号',
    ],
  })
})

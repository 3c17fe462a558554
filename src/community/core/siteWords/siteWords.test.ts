/*
 * Checks that `siteWord` leaves a word as sent for a Chinese reader and gives an English reader
 * its translation, with names, numbers and free text inside it carried over. A text that the table
 * doesn't know, such as "山野的风", comes back unchanged.
 */
import { expect, it, onTestFinished } from 'vitest'
import { setLanguage } from '@/kit/text'
import { loadEnglishWords, siteWord } from '.'

it.each([
  ['刚刚', 'Just now'],
  ['35分钟前', '35 min ago'],
  ['2 小时前', '2 h ago'],
  ['12-18', '12-18'],
  ['1 天', '1 day'],
  ['30天', '30 days'],
  ['密码错误次数过多，请找回密码或3小时后再试', 'Too many tries. Reset your password, or wait 3 hours.'],
  ['打赏：雨天骑行的五个细节', 'Tip: 雨天骑行的五个细节'],
  ['阿橘 提到了你', '阿橘 mentioned you'],
  ['你在“夜骑 3 群”被禁言 1 天：广告', 'You can\'t post in "夜骑 3 群" for 1 day: 广告'],
  ['防雨骑行套装 2 代每人限购3件', '防雨骑行套装 2 代: up to 3 per person'],
  ['兑换成功，已获得500 积分', 'Redeemed: 500 points'],
  ['山野的风', '山野的风'],
])('shows "%s" to an English reader as "%s"', async (sent, shown) => {
  await loadEnglishWords()
  // The table is loaded by now, so only the language keeps the word Chinese.
  expect(siteWord(sent)).toBe(sent)
  setLanguage('en-US')
  onTestFinished(() => setLanguage('zh-CN'))
  expect(siteWord(sent)).toBe(shown)
})

/*
 * Registers the texts for guests and for the ride report, each in Chinese first and then in
 * English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'community.guest': ['登录后进入社区', 'Log in to see the community'],
  'community.guestNote': [
    '和骑士们分享路线、改装和见闻。',
    'Share routes, builds and stories with other riders.',
  ],
  'community.logIn': ['去登录', 'Log in'],
  'community.rideReport': ['骑行报告', 'Ride report'],
  'community.reportGuide': ['骑行报告个人信息保护指引', 'Ride report privacy'],
})

/*
 * Adds the texts for redeeming cards, Chinese first and English second, with `{goods}` as a
 * placeholder.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'card.heading': ['请输入6位卡号', 'Enter your card number'],
  'card.exchange': ['立即兑换', 'Redeem'],
  'card.records': ['兑换记录', 'Redeemed cards'],
  'card.redeemed': ['兑换成功，已获得{goods}', 'Redeemed: {goods}'],
  'card.ok': ['好的', 'OK'],
})

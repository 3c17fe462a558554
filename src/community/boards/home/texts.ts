/*
 * Registers the wording of a board's home page, its bottom bar and the paying steps when imported,
 * Chinese first and English second. The placeholders in braces are filled in by the caller and
 * must keep their names in both languages. Some entries are fragments: the consent lines end where
 * the name of the agreement can follow, and the note on opening times starts with the punctuation
 * that joins it to the sentence before.
 */
import { addTexts } from '@/kit/text'

// The tests of joinBar compare the Chinese expires, validUntil and opens texts word for word, so a
// change to one of these must be made there as well.
addTexts({
  'boardHome.about': ['{board}介绍', 'About this {board}'],
  'boardHome.rules': ['{board}规约', 'Rules of this {board}'],
  'boardHome.expand': ['点击展开', 'Show more'],
  'boardHome.collapse': ['点击收起', 'Show less'],
  'boardHome.more': ['更多', 'More'],
  'boardHome.terms': ['付费须知', 'Before you pay'],
  'boardHome.subscription': [
    '1. 本{board}为订阅制，加入后有效期为{period}；',
    '1. This {board} is a subscription. Joining lasts {period}.',
  ],
  'boardHome.subscriptionConsent': ['2. 加入{board}即同意', '2. By joining this {board} you accept '],
  'boardHome.buyOut': ['1. 本圈子为买断制，加入后可永久浏览', '1. Pay once, and read this circle for good'],
  'boardHome.buyOutConsent': ['2. 加入圈子即同意', '2. By joining this circle you accept '],
  'boardHome.opensNote': ['，加入入口开放时间：', '. Open for joining: '],
  'boardHome.essence': ['精华内容', 'Highlights'],
  'boardHome.noEssence': ['暂无热帖', 'No highlights yet'],
  'boardHome.enterForMore': ['进入圈子查看更多内容', 'Enter the circle for more'],
  'boardHome.joinForMore': ['加入圈子可以查看更多内容', 'Join the circle to see more'],
  'boardHome.joinToRead': ['加入后即可浏览内容', 'Join to read its posts'],
  'boardHome.restricted': ['该版块为受限版块，仅成员可以浏览', 'This board is restricted to its members.'],

  'boardHome.expires': ['将于 {date} 到期', 'Ends on {date}'],
  'boardHome.validUntil': ['有效期至：{date}', 'Valid until {date}'],
  'boardHome.opens': ['入口开放时间：{period}', 'Open for joining: {period}'],
  'boardHome.renew': ['立即续费', 'Renew'],
  'boardHome.manage': ['管理{board}', 'Manage {board}'],
  'boardHome.join': ['加入', 'Join'],
  'boardHome.enter': ['进入{board}', 'Enter {board}'],
  'boardHome.pay': ['付费加入', 'Pay to join'],
  'boardHome.askPay': ['是否确定付费', 'Pay now?'],
  'boardHome.noOrder': ['订单获取失败', "The order couldn't be created"],
  'boardHome.order': ['{name}版块{period}订阅', '{name} board subscription {period}'],

  'boardHome.gate': [
    '当前内容来源付费圈子，加入圈子后即可查看',
    'This is a paid circle. Join it to read on.',
  ],
  'boardHome.viewCircle': ['查看圈子', 'View the circle'],
})

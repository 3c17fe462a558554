/*
 * Registers the Chinese and English wordings for bounties and for the fee to read an accepted
 * answer. It exports nothing, so it has to be imported for its effect before these keys are looked
 * up.
 */
import { addTexts } from '@/kit/text'

// Chinese stands first in each pair, and slots such as {name} must match in both. The refund and
// topUp texts begin with punctuation because they continue bounty.available, which has no full
// stop of its own: "You have 40 Points" and ". You get 60 Points back." make one line. The numbers
// of the three bounty rules are part of their wording, so they have to be shown in this order. The
// lookFee.hint keys end in the PayKind values points and token; there is none for free.
addTexts({
  'questions.points': ['积分', 'Points'],
  'questions.free': ['免费', 'Free'],
  'questions.pointType': ['积分类型', 'Type of points'],
  'questions.confirm': ['确 定', 'OK'],

  'bounty.kind': ['悬赏奖励类型', 'Offer it in'],
  'bounty.enter': ['请输入', 'Amount'],
  'bounty.available': ['可使用{name}：{balance}', 'You have {balance} {name}'],
  'bounty.refund': ['，发布后将退还您{name}：{amount}', '. You get {amount} {name} back.'],
  'bounty.topUp': ['，本次调整需补足{name}：{amount}', '. This change costs {amount} {name} more.'],
  'bounty.unavailable': ['暂不支持悬赏设置', "Bounties aren't available"],
  'bounty.walletClosed': ['钱包未激活，无法使用{name}设置悬赏', 'Activate your wallet to offer {name}'],
  'bounty.activate': ['去激活', 'Activate'],
  'bounty.tokensShort': ['{name}不足，请先充值', 'Not enough {name}. Top up first.'],
  'bounty.recharge': ['去充值', 'Top up'],
  'bounty.pointsShort': ['{name}不足！', 'Not enough {name}'],
  'bounty.noAmount': ['{name}不足，请先前往钱包充值', 'Enter an amount, or top up {name} in your wallet'],
  'bounty.rules': ['设置悬赏奖励后删除问题注意事项：', 'If you delete a question with a bounty'],
  'bounty.rule.unanswered': [
    '1.此问题下未产生回答，支持删除问题，悬赏的奖励将原路退回发布人的账户；',
    '1. Without answers it can be deleted, and the bounty returns to you.',
  ],
  'bounty.rule.accepted': [
    '2.此问题下已采纳回答，支持删除问题，悬赏奖励已结算至被采纳人账户，不退回发布人账户；',
    '2. With an accepted answer it can be deleted, and the bounty stays with whoever answered.',
  ],
  'bounty.rule.open': [
    '3.此问题已经产生回答，但发布人未采纳任何回答，不支持删除此问题。',
    "3. With answers but none accepted, it can't be deleted.",
  ],

  'lookFee.open': ['开启围观', 'Let others read the answer'],
  'lookFee.openNote': ['其他车友可以查看你采纳的回答', 'They see the answer you accepted'],
  'lookFee.kind': ['选择围观费用', 'Price in'],
  'lookFee.amount': ['分值', 'Price'],
  'lookFee.hint.points': ['请输入{min}~{max}之间的整数', 'A whole number from {min} to {max}'],
  'lookFee.hint.token': ['请输入{min}~{max}之间的数值', 'From {min} to {max}'],
  'lookFee.walletsClosed': [
    '您和已采纳的回答用户都激活钱包后，才能设置围观费用为{name}',
    'To charge {name}, you and the member whose answer you accepted both need an active wallet',
  ],
  'lookFee.understood': ['我知道了', 'Got it'],
  'lookFee.noFee': ['请输入围观费用', 'Enter a price'],
  'lookFee.noType': ['请选择积分类型', 'Choose a type of points'],
  'lookFee.saved': ['设置成功!', 'Saved'],
  'lookFee.closed': ['关闭成功!', 'Turned off'],
  'lookFee.notAllowed': ['非法操作', "You can't set this"],
})

/*
 * Registers the wording of the blessing pages in Chinese and English when the module is imported.
 * Some keys are put together at run time, such as `bless.${occasion}` in `headlineOf`, so a search
 * for the full key may not find where it is used.
 */
import { addTexts } from '@/kit/text'

// Names in braces are filled in by the caller: 'bless.birthday' with the name Ann and the date Aug
// 3 reads "Ann · birthday, Aug 3". A festival has no such headline, because `headlineOf` returns
// the bare nickname for it. 'bless.today' holds date patterns, not words.
addTexts({
  'bless.collect': ['收集祝福', 'Write a card'],
  'bless.collect.birthday': ['收集生日祝福', 'Birthday card'],
  'bless.collect.anniversary': ['收集入职祝福', 'Anniversary card'],
  'bless.receive.birthday': ['生日祝福', 'Birthday wishes'],
  'bless.receive.anniversary': ['入职祝福', 'Anniversary wishes'],
  'bless.receive.festival': ['节日祝福', "Season's greetings"],
  'bless.birthday': ['{name} {date} 生日', '{name} · birthday, {date}'],
  'bless.anniversary': ['{name} {date} 入职周年', '{name} · work anniversary, {date}'],

  'bless.photo': ['贺卡照片', "The card's photo"],
  'bless.addPhoto': ['上传一张与TA相关的照片，贺卡更精美哦!', 'Add a photo that will make them smile'],
  'bless.photoLimits': ['（图片宽高比2:1，最大可上传{size}MB）', '(2:1, up to {size} MB)'],
  'bless.hint': ['送上美好的祝福:', 'Write your wishes'],
  'bless.emoji': ['表情', 'Emoji'],
  'bless.another': ['换一换', 'Another'],
  'bless.needIdeas': ['不知道写些什么?', "Lost for words? Say who it's for."],
  'bless.to.1': ['写给领导', 'Manager'],
  'bless.to.2': ['写给同事', 'Colleague'],
  'bless.to.3': ['写给下属', 'Team'],
  'bless.noWords': ['管理员未配置祝福语', 'There are no suggestions'],
  'bless.tooLate': ['已过祝福收集时间，无法发送祝福', 'Cards are no longer being collected'],
  'bless.needsText': ['请先填写祝福语', 'Write your wishes first'],
  'bless.save': ['保存祝福', 'Save the card'],
  'bless.submit': ['提交祝福', 'Send the card'],
  'bless.saved': ['保存成功', 'Saved'],
  'bless.submitted': ['提交成功', 'Sent'],

  'bless.today': ['M月D日', 'MMM D'],
  'bless.count': ['收到 {count} 张贺卡，左滑翻阅', 'Your cards: {count}. Swipe to read.'],
  'bless.none': ['贺卡还在路上', 'The cards are on their way'],
})

/*
 * Registers the Chinese and English texts of the chat pages when the module is imported. A new
 * entry needs both languages in this order, and a placeholder such as `{count}` has to be the same
 * in both.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'im.title': ['私信', 'Chats'],
  'im.none': ['没有收到私信', 'No chats yet'],
  'im.howToStart': ['在车友的主页可以给 TA 发私信', "You can start one from a rider's profile."],
  'im.picture': ['[图片]', '[Photo]'],
  'im.readAll': ['全部已读', 'Mark all as read'],
  'im.delete': ['删除', 'Delete'],
  'im.askDelete': ['删除这个会话和其中的聊天记录？', 'Delete this chat and its messages?'],
  'im.more': ['更多', 'More'],
  'im.report': ['举报', 'Report'],
  'im.placeholder': ['发消息...', 'Message...'],
  'im.tooLong': ['消息最多输入{count}字', 'A message can have {count} characters at most'],
  'im.send': ['发送', 'Send'],
  'im.emoji': ['表情', 'Emoji'],
  'im.addPicture': ['发送图片', 'Send a photo'],
  'im.messages': ['聊天记录', 'Messages'],
  'im.sending': ['发送中', 'Sending'],
  'im.failed': ['发送失败', 'Not sent'],
  'im.resend': ['重新发送', 'Send again'],
})

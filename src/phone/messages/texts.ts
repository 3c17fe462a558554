/*
 * Registers the wording for messages and renewals, Chinese first and English second, including
 * what is shown when nothing is found.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'app.immediatelyRenewTheFee': ['立即续费', 'Renew now'],
  'app.messageDetail.tip.bind': [
    '要续费的车辆不存在，请确认车辆是否已绑定！',
    "The vehicle to renew wasn't found. Check that it's in your garage.",
  ],
  'messages.detail': ['消息详情', 'Message'],
  'messages.none': ['还没有消息', 'No messages yet'],
  'messages.missing': ['没有找到这条消息', 'Message not found'],
  'messages.unread': ['未读', 'Unread'],
})

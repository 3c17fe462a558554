/*
 * Registers two login messages, each with a Chinese and an English wording.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'session.expired': ['登录态过期，请重新登录', 'Your login has expired. Please log in again.'],
  'session.missing': ['请先登录~', 'Please log in first'],
})

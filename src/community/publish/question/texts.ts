/*
 * Registers the question editor's texts, Chinese first and English second; named placeholders let
 * each language put reward and score in its own order.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'questionEditor.ask': ['提问题', 'Ask'],
  'questionEditor.edit': ['编辑问题', 'Edit'],
  'questionEditor.details': ['具体描述', 'Describe it in detail'],
  'questionEditor.bounty': ['悬赏设置', 'Bounty'],
  'questionEditor.reward': ['{name}+{score}', '{score} {name}'],
})

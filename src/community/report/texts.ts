/*
 * Adds the Chinese and English wording for reports as soon as the module is imported. Chinese
 * comes first in each pair, and a `{name}` in one text must stand in the other too. The endings of
 * the `report.of` keys match the types that `useReport` can send.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'report.title': ['举报', 'Report'],
  'report.of.forum': ['举报@{name}的内容', 'Report a post by @{name}'],
  'report.of.comment': ['举报@{name}的评论', 'Report a comment by @{name}'],
  'report.of.user': ['举报@{name}的用户', 'Report @{name}'],
  'report.writer': ['@{name}：', '@{name}: '],
  'report.choose': ['请选择你要举报的类型', "What's wrong?"],
  'report.other': ['其他原因', 'Other'],
  'report.describe': ['请备注具体原因（必填）', 'Tell us more (required)'],
  'report.hint': ['请具体说明问题，建议20字以内', 'Describe the problem in a few words'],
  'report.needsReason': ['请选择举报类型', 'Please choose a reason'],
  'report.unknown': ['无法举报该内容', "This can't be reported"],
  'report.submit': ['提交', 'Submit'],

  'report.complaint': ['投诉@用户名的微博：', 'Report a post by @username:'],
  'report.sampleName': ['用户名', 'username'],
  'report.sampleText': ['这里显示被投诉的内容。', 'The post in question shows here.'],
})

/*
 * Registers the texts of the channel pages, each as a pair of Chinese and English under one key.
 * It exports nothing: importing the module is what adds them, and that has to happen before a text
 * is looked up.
 */
import { addTexts } from '@/kit/text'

// Names in braces, such as `{name}` and `{count}`, are filled in by the caller, so both languages
// must spell them alike.
addTexts({
  'channels.title': ['所有频道', 'All channels'],
  'channels.mine': ['我的频道', 'My channels'],
  'channels.dragHint': ['长按排列频道', 'Hold to drag'],
  'channels.edit': ['编辑', 'Edit'],
  'channels.done': ['完成', 'Done'],
  'channels.remove': ['移除{name}', 'Remove {name}'],
  'channels.more': ['更多频道', 'More channels'],
  'channels.addHint': ['点击添加频道', 'Tap to add'],
  'channels.allAdded': ['频道已全部添加', 'You have added every channel'],
  'channels.loadMore': ['点击或上拉加载更多...', 'Tap or scroll for more...'],
  'channels.end': ['没有更多了', "That's all"],

  'channels.guide': ['为你推荐以下频道', 'Channels for you'],
  'channels.all': ['全选', 'Select all'],
  'channels.none': ['取消', 'Clear'],
  'channels.confirm': ['(已 选 {count} 个 ) 选 好 了', 'Done ({count} selected)'],

  'channels.channel': ['频道', 'Channel'],
  'channels.noTarget': ['暂无可推送的频道', "There's no channel to add it to"],
  'channels.isAdmin': [
    '您是该频道管理员，推送内容免审',
    'You manage this channel, so what you add skips review.',
  ],
  'channels.notes': ['投稿说明', 'Submission notes'],
  'channels.pushed': ['推送成功', 'Added'],
  'channels.submitted': ['提交成功', 'Submitted'],
  'channels.inReview': [
    '当前频道开启了审核功能，请耐心等待审核结果',
    'This channel reviews posts before they appear.',
  ],
  'channels.okay': ['好的', 'OK'],
})

/*
 * Registers the video player's wording on import, Chinese before English, including the messages
 * for a failed, missing or last video.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'immersive.play': ['播放', 'Play'],
  'immersive.pause': ['暂停', 'Pause'],
  'immersive.progress': ['播放进度', 'Position'],
  'immersive.share': ['分享', 'Share'],
  'immersive.comments': ['评论', 'Comments'],
  'immersive.failed': ['视频加载失败，点击重试', "The video didn't load. Tap to retry."],
  'immersive.gone': ['视频不存在或已被删除', 'This video is no longer available'],
  'immersive.last': ['已经是最后一个视频了', "That's the last video"],
})

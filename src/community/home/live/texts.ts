/*
 * Registers the words for livestreams on the home tab: the labels of a room's state, its buttons,
 * and what to say when a stream can't be watched here, hasn't begun, or has no replay that plays.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'home.live.running': ['开播中', 'Live'],
  'home.live.coming': ['未开始', 'Upcoming'],
  'home.live.over': ['已结束', 'Ended'],
  'home.live.replay': ['观看回放', 'Watch replay'],
  'home.live.more': ['更多', 'More'],
  'home.live.share': ['分享', 'Share'],
  'home.live.none': ['暂时没有直播', 'No livestreams right now'],
  'home.live.notHere': [
    '这里暂时无法观看直播，结束后可以看回放',
    "You can't watch livestreams here. A replay will follow.",
  ],
  'home.live.notYet': ['直播还没有开始', "The livestream hasn't started yet"],
  'home.live.noReplay': ['这场直播没有回放', 'This livestream has no replay'],
  'home.live.failed': ['回放加载失败', "The replay couldn't be played"],
})

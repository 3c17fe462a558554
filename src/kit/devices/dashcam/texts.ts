/*
 * Registers the wordings of the dash cam screens and failures, in Chinese first and then in
 * English. It exports nothing, so it must be imported for its effect before these keys are looked
 * up.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'dashcam.unreachable': ['无法访问记录仪', "Can't reach the dash cam"],
  'dashcam.noLocalNetwork': ['本地网络权限未开启', 'Local network access is off'],
  'dashcam.noCamera': ['请在系统设置中允许使用相机', 'Allow the camera in the system settings'],
  'dashcam.notPlaying': ['没有正在播放的视频', 'No video is playing'],
  'dashcam.player': ['播放器', 'Player'],
  'dashcam.play': ['播放', 'Play'],
  'dashcam.pause': ['暂停', 'Pause'],
  'dashcam.position': ['播放进度', 'Playback position'],
  'dashcam.capture': ['截图', 'Take a snapshot'],
  'dashcam.record': ['录屏', 'Record the screen'],
  'dashcam.fullscreen': ['全屏', 'Full screen'],
  'dashcam.exitFullscreen': ['退出全屏', 'Exit full screen'],
})

/*
 * Sets up the examples of the popup pages: some come up when the car page starts in a certain
 * situation, the others get their content in a message.
 */
import type { Examples } from '../examples'

/** The app opens these by itself, after its start. */
const afterStart = (situation: string) => ({ from: 'pages/home/userCar/userCar', situations: [situation] })

export const examples: Examples = {
  'pages/popup/noticePopup': afterStart('notice waiting'),
  'pages/popup/activityPopup': afterStart('activity running'),
  'pages/popup/upgradePopup': afterStart('new app version'),
  'pages/popup/pagePopup': {
    messages: { setData: { show: true, title: '解绑这辆车？', content: '解绑后将无法查看它的位置和行程。' } },
  },
  'pages/popup/videoPlayer': {
    // A function, because the origin is known only from the scene.
    messages: ({ origin }) => ({ data: { videoInfo: { url: `${origin}/sandbox/videos/ride-0.webm` } } }),
  },
}

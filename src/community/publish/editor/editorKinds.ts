import { kinds } from '../kinds'

/** What tells the four editors apart. */
export const editorKinds = {
  post: {
    ...kinds.post,
    t_type: 1,
    sends: { type: 1 },
    settings: {
      route: '/user/publish/publish-setting',
      given: 'publishConfig',
      returned: 'newPublishConfig',
    },
    tipType: 'publish',
    hasGrid: false,
    /** The extensions that can be attached; an empty list allows all. */
    attachments: [],
    /** Where publishing leads: to the board or this tab of the member's card, or back to the first page. */
    cardTab: 1,
  },
  weibo: {
    ...kinds.weibo,
    t_type: 2,
    sends: { type: 1, is_weibo: 1 },
    settings: { route: '/user/publish/weibo-setting', given: 'weiboConfig', returned: 'newWeiboConfig' },
    tipType: 'weibo',
    hasGrid: true,
    attachments: ['.txt', '.doc', '.pdf', '.ppt', '.xls', '.zip'],
    cardTab: undefined,
  },
  video: {
    ...kinds.video,
    t_type: 3,
    sends: { type: 6 },
    settings: { route: '/user/publish/video-setting', given: 'videoConfig', returned: 'newVideoConfig' },
    tipType: 'video',
    hasGrid: false,
    attachments: undefined,
    cardTab: undefined,
  },
  answer: {
    ...kinds.answer,
    t_type: 12,
    sends: { type: 12, is_weibo: 1 },
    settings: { route: '/user/publish/quiz-setting', given: 'quizConfig', returned: 'newQuizConfig' },
    tipType: '',
    hasGrid: true,
    attachments: undefined,
    cardTab: 12,
  },
} as const

export type EditorKind = (typeof editorKinds)[keyof typeof editorKinds]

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
    /** Publishing leads to the board or the member's card, not back to the first page. */
    endsInList: true,
  },
  weibo: {
    ...kinds.weibo,
    t_type: 2,
    sends: { type: 1, is_weibo: 1 },
    settings: { route: '/user/publish/weibo-setting', given: 'weiboConfig', returned: 'newWeiboConfig' },
    tipType: 'weibo',
    hasGrid: true,
    attachments: ['.txt', '.doc', '.pdf', '.ppt', '.xls', '.zip'],
    endsInList: false,
  },
  video: {
    ...kinds.video,
    t_type: 3,
    sends: { type: 6 },
    settings: { route: '/user/publish/video-setting', given: 'videoConfig', returned: 'newVideoConfig' },
    tipType: 'video',
    hasGrid: false,
    attachments: undefined,
    endsInList: false,
  },
  answer: {
    ...kinds.answer,
    t_type: 12,
    sends: { type: 12, is_weibo: 1 },
    settings: { route: '/user/publish/quiz-setting', given: 'quizConfig', returned: 'newQuizConfig' },
    tipType: '',
    hasGrid: true,
    attachments: undefined,
    endsInList: true,
  },
} as const

export type EditorKind = (typeof editorKinds)[keyof typeof editorKinds]

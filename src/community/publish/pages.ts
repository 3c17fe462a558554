/*
 * Binds the paths of the publishing pages to their components, each through a function whose
 * import() runs only when it is called, so the code of a page isn't fetched by reading this map.
 * The keys lack the leading slash that callers of `open` write: `kinds.post.route` is
 * '/user/publish/publish', and its key is 'user/publish/publish'. The map leaves as the default
 * export, and its type is merged into `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

/**
 * A key must change together with the code that opens it: the routes in `kinds`, the menu's
 * '/user/publish/classify', and the '/user/publish/user-select' and '/user/publish/area-select' of
 * the people pickers. Several paths share a component, such as the five that lead to
 * `SettingsPage`, so a change to that component shows under each of them.
 */
const pages = definePages({
  'user/publish/publish': () => import('./post/PostEditorPage.vue'),
  'user/publish/publish-full': () => import('./post/FullTextPage.vue'),
  'user/publish/weibo': () => import('./short/ShortPostEditorPage.vue'),
  'user/publish/video': () => import('./video/VideoEditorPage.vue'),
  'user/publish/quiz': () => import('./question/QuestionEditorPage.vue'),
  'packageB/publish/quiz': () => import('./question/QuestionEditorPage.vue'),
  'packageB/publish/quiz-more-setting': () => import('./settings/SettingsPage.vue'),
  'packageB/publish/post-invite': () => import('./people/InvitePage.vue'),
  'user/publish/questionnaire/questionnaire': () => import('./questionnaire/TitleStepPage.vue'),
  'user/publish/questionnaire/questionnaire-content': () =>
    import('./questionnaire/problems/ProblemListPage.vue'),
  'user/publish/questionnaire/questionnaire-type': () =>
    import('./questionnaire/problems/ProblemEditorPage.vue'),
  'user/publish/questionnaire/questionnaire-set': () =>
    import('./questionnaire/settings/SettingsStepPage.vue'),
  'packageB/publish/questionnaire/questionnaire': () => import('./questionnaire/TitleStepPage.vue'),
  'packageB/publish/questionnaire/questionnaire-content': () =>
    import('./questionnaire/problems/ProblemListPage.vue'),
  'packageB/publish/questionnaire/questionnaire-type': () =>
    import('./questionnaire/problems/ProblemEditorPage.vue'),
  'packageB/publish/questionnaire/questionnaire-set': () =>
    import('./questionnaire/settings/SettingsStepPage.vue'),
  'user/publish/publish-setting': () => import('./settings/SettingsPage.vue'),
  'user/publish/weibo-setting': () => import('./settings/SettingsPage.vue'),
  'user/publish/video-setting': () => import('./settings/SettingsPage.vue'),
  'user/publish/quiz-setting': () => import('./settings/SettingsPage.vue'),
  'packageB/tip-set/index': () => import('./pay/TipSetPage.vue'),
  'user/publish/select-third': () => import('./pickers/BoardPickerPage.vue'),
  'packageA/publish/select-third': () => import('./pickers/BoardPickerPage.vue'),
  'user/publish/classify': () => import('./pickers/ClassPickerPage.vue'),
  'packageA/publish/classify': () => import('./pickers/ClassPickerPage.vue'),
  'user/publish/select-topic': () => import('./pickers/TopicPickerPage.vue'),
  'packageA/publish/select-topic': () => import('./pickers/TopicPickerPage.vue'),
  'user/publish/user-select': () => import('./people/MemberPickerPage.vue'),
  'packageA/publish/user-select': () => import('./people/MemberPickerPage.vue'),
  'user/publish/area-select': () => import('./people/AreaPickerPage.vue'),
  'packageA/publish/area-select': () => import('./people/AreaPickerPage.vue'),
  'packageB/publish/publish-select': () => import('./menu/PublishSelectPage.vue'),
  'packageB/draft/draft': () => import('./drafts/DraftBoxPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  // Merging works on types alone and adds nothing at run time; `typeof pages` follows the map, so
  // a new path needs no second entry here.
  interface FeaturePages {
    publish: typeof pages
  }
}

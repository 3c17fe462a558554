/*
 * Maps the routes of logging in, binding, registering, resetting a password, completing a profile
 * and getting help to their components. Each component sits behind a dynamic import, so it is
 * fetched when its loader is called. The type of the map is also added to `FeaturePages`.
 */
import { definePages } from '@/community/core/definePages'

/**
 * Three routes share this loader, so they open the same component.
 */
const phoneRegistration = () => import('./register/PhoneRegisterPage.vue')

/**
 * The keys are also written out elsewhere: `usePendingLogin` compares
 * `user/login-reg/wechat-bind`, `logInByCarrier` compares `user/login-reg/login-reg`, and
 * `useProfile` opens `user/login-reg/recommend-user-guide`. A renamed route has to be changed
 * there too, or those checks stop matching.
 */
const pages = definePages({
  'user/login-reg/ophonelogin': () => import('./SmsLoginPage.vue'),
  'user/login-reg/adminlogin': () => import('./PasswordLoginPage.vue'),
  'user/login-reg/login-reg': () => import('./OneClickPage.vue'),
  'user/login-reg/thirdlogin': () => import('./providers/ProvidersPage.vue'),
  'user/login-reg/logging': () => import('./providers/WeChatReturnPage.vue'),
  'user/login-reg/wechat-bind': () => import('./binding/BindPage.vue'),
  'user/login-reg/wechat-input-verify': () => import('./binding/BindCodePage.vue'),
  'user/login-reg/wechat-input-code': () => import('./binding/BindInvitePage.vue'),
  'user/login-reg/input-code': () => import('./register/InviteCodePage.vue'),
  'user/login-reg/input-reg-code': () => import('./register/InviteFirstPage.vue'),
  'user/login-reg/adminreg': () => import('./register/AccountRegisterPage.vue'),
  'user/login-reg/input-verify': () => import('./register/VerifyPage.vue'),
  'user/login-reg/set-password': () => import('./register/SetPasswordPage.vue'),
  'user/login-reg/registe': phoneRegistration,
  'packageC/backstage/backstage': phoneRegistration,
  'pages/backstage/backstage': phoneRegistration,
  'user/login-reg/forgetpass': () => import('./reset/ResetPage.vue'),
  'user/login-reg/forget-password': () => import('./reset/PlainResetPage.vue'),
  'user/login-reg/perfect-userinfo': () => import('./profile/ProfilePage.vue'),
  'user/login-reg/recommend-user-guide': () => import('./profile/RecommendedUsersPage.vue'),
  'user/login-reg/encounter-problems': () => import('./help/ProblemsPage.vue'),
  'user/login-reg/problems-detail': () => import('./help/ProblemPage.vue'),
  'user/login-reg/user-protocol': () => import('./help/ProtocolPage.vue'),
})
export default pages

declare module '@/community/core/definePages' {
  interface FeaturePages {
    login: typeof pages
  }
}

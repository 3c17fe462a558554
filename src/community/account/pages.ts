/*
 * Maps the account feature's routes to their page components. Each is a dynamic import, so a
 * component is loaded when its route asks for it, and two routes can share one, as `checkphone`
 * and `checkemail` do.
 */
import { definePages } from '@/community/core/definePages'

/**
 * `STEPS` in `contacts/newContact.ts` recognises the check, bindinfo, unbind, rebind and verify
 * routes by these paths. A renamed step that it no longer matches would count as the page where
 * the change began.
 */
const pages = definePages({
  'packageA/adminsafe/index': () => import('./security/SecurityPage.vue'),
  'packageA/account/account': () => import('./security/OverviewPage.vue'),

  'packageA/adminsafe/checkphone': () => import('./contacts/CheckPage.vue'),
  'packageA/adminsafe/checkemail': () => import('./contacts/CheckPage.vue'),
  'packageA/adminsafe/bindinfo': () => import('./contacts/BindPage.vue'),
  'packageA/account/phone': () => import('./contacts/ContactPage.vue'),
  'packageA/account/email': () => import('./contacts/ContactPage.vue'),
  'packageA/account/unbind': () => import('./contacts/UnbindPage.vue'),
  'packageA/account/rebind': () => import('./contacts/RebindPage.vue'),
  'packageA/account/verify': () => import('./contacts/VerifyPage.vue'),

  'packageA/adminsafe/editpass': () => import('./password/PasswordCheckPage.vue'),
  'packageA/adminsafe/edit': () => import('./password/NewPasswordPage.vue'),
  'packageA/account/change-password': () => import('./password/ChangePasswordPage.vue'),

  'packageA/account/cancellation': () => import('./cancellation/NoticePage.vue'),
  'packageA/account/confirm-cancellation': () => import('./cancellation/ConfirmPage.vue'),
})
export default pages

/**
 * Merges this feature's routes into the shared interface, for the type checker only; nothing of it
 * runs.
 */
declare module '@/community/core/definePages' {
  interface FeaturePages {
    account: typeof pages
  }
}

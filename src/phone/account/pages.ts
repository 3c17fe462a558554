/*
 * Maps the account pages' paths to their titles and components, and types the messages that travel
 * between some of these pages and whoever opens them. Each component sits behind an import
 * function, so its code is requested when that function is called rather than along with this
 * table. The augmentations add the table to PageTables and the channels to PageChannels; the type
 * checker merges them and they leave nothing at run time. A path in PageChannels is the table's
 * key with a leading slash.
 */
import type { DataRecord } from '@/kit/data'
import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/login/enterLogin': { title: '', bar: 'transparent', page: () => import('./LoginPage.vue') },
  'pages/login/index': { title: '', bar: 'transparent', page: () => import('./QuickLoginPage.vue') },
  'pages/login/thirdPartyLogin': { title: 'account.bindPhone', page: () => import('./BindPhonePage.vue') },

  'pages/baseInfo/firstSetPwd/firstSetPwd': {
    title: '',
    page: () => import('./passwords/FirstPasswordPage.vue'),
  },
  'pages/baseInfo/setPwd/setPwd': {
    title: 'btn.change_password',
    page: () => import('./passwords/ChangePasswordPage.vue'),
  },
  'pages/baseInfo/forgotPassword/forgotPassword': {
    title: 'app.forgotPassword',
    page: () => import('./passwords/ForgottenPasswordPage.vue'),
  },

  'pages/baseInfo/accountSecurity/accountSecurity': {
    title: 'app.accountSecurity',
    page: () => import('./security/SecurityPage.vue'),
  },
  'pages/baseInfo/setUserAccountName/setUserPhone': {
    title: 'app.changePhoneNumber',
    // The phone and e-mail paths share one component; in this table only the path and the title
    // differ.
    page: () => import('./security/ChangeContactPage.vue'),
  },
  'pages/baseInfo/setUserAccountName/setUserEmail': {
    title: 'app.modifyMailbox',
    page: () => import('./security/ChangeContactPage.vue'),
  },
  'pages/baseInfo/cancelAccount/cancelAccount': {
    title: 'app.cancelTheAccount',
    page: () => import('./security/CancellationNoticePage.vue'),
  },
  'pages/baseInfo/cancelAccount/confirmCancellation': {
    title: 'app.confirmCancellation',
    page: () => import('./security/ConfirmCancellationPage.vue'),
  },

  'pages/home/userPage/userPage': { title: 'tab.me', bar: 'none', page: () => import('./UserPage.vue') },
  'pages/baseInfo/setValuePage/setValuePage': {
    title: 'btn.edit',
    page: () => import('./FieldEditorPage.vue'),
  },
  'pages/baseInfo/personalInformation/personalInformation': {
    title: 'app.personalInformation',
    page: () => import('./profile/ProfilePage.vue'),
  },
  'pages/baseInfo/systemSettings/systemSettings': {
    title: 'app.systemSettings',
    page: () => import('./settings/SettingsPage.vue'),
  },
  'pages/baseInfo/explanatoryText/explanatoryText': {
    title: '',
    // The title comes with the transmitData message, for which agreementDetail has already
    // translated fieldName.
    page: () => import('./settings/AgreementPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    account: typeof pages
  }
}

/**
 * Describes the one field that the editor page is opened for. useNickName passes both texts
 * already translated, not as text keys.
 */
export interface EditedField {
  fieldName: string
  /** The input's placeholder. */
  fieldTip?: string
  maxLength?: number
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/login/thirdPartyLogin': { receives: { transmitData: [account: DataRecord] } }
    '/pages/baseInfo/forgotPassword/forgotPassword': {
      /** The phone number or e-mail address that was typed at the login. */
      receives: { setAccount: [address: string] }
    }
    '/pages/baseInfo/explanatoryText/explanatoryText': {
      /** The page's title and the number of the document's catalogue. */
      receives: { transmitData: [row: { fieldName: string; fieldCode?: string }] }
    }
    '/pages/baseInfo/setValuePage/setValuePage': {
      /**
       * defaultValue is the text to start from: useNickName passes a nickname left unsaved, or
       * else the current one. It saves on saveEvent, and on interrupted keeps the text for the
       * next opening.
       */
      receives: { getFieldData: [{ fieldData: EditedField; defaultValue?: string }] }
      /** The session may expire while the text is typed. */
      sends: { saveEvent: [text: string]; interrupted: [text: string] }
    }
  }
}

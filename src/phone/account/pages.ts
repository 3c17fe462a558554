import { definePages } from '@/kit/pages'

const pages = definePages({
  'pages/login/enterLogin': { title: '', bar: 'transparent', page: () => import('./LoginPage.vue') },
  'pages/home/userPage/userPage': { title: 'tab.me', bar: 'none', page: () => import('./UserPage.vue') },
  'pages/baseInfo/setValuePage/setValuePage': {
    title: 'btn.edit',
    page: () => import('./FieldEditorPage.vue'),
  },
})
export default pages

declare module '@/phone/core/routes' {
  interface PageTables {
    account: typeof pages
  }
}

export interface EditedField {
  fieldName: string
  /** The input's placeholder. */
  fieldTip?: string
  maxLength?: number
}

declare module '@/kit/pages/messages' {
  interface PageChannels {
    '/pages/baseInfo/setValuePage/setValuePage': {
      receives: { getFieldData: [{ fieldData: EditedField; defaultValue?: string }] }
      sends: { saveEvent: [text: string] }
    }
  }
}

export { default as AccountField } from './frame/AccountField.vue'
export { default as LinkRow } from './frame/LinkRow.vue'
export { default as LoginFrame } from './frame/LoginFrame.vue'

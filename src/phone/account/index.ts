export { sendCode, type CodeTemplate } from './api'
export { default as CodeField } from './CodeField.vue'
export { useVerificationCode } from './useVerificationCode'

export { default as ChooseBox } from './guide/ChooseBox.vue'

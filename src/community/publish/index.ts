export { default as PublishSelect } from './menu/PublishSelect.vue'

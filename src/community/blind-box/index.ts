export { default as LuckTabs } from './prizes/LuckTabs.vue'

export { useBlue, type LockState } from './useBlue'
export { default as SlideUnlock } from './SlideUnlock.vue'

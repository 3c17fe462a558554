export { useBlue, type LockState } from './blue'
export { default as SlideUnlock } from './SlideUnlock.vue'

export { default as BoardRow } from './join/BoardRow.vue'
export { default as JoinBlock } from './join/JoinBlock.vue'
export { hasJoined, useBoardList } from './join/useBoardList'
export { mayCreateCircle } from './rights'

export { changeCol, changeLike } from './actions/reactions'
export { default as EnrolButton } from './body/EnrolButton.vue'
export { default as EnrolledPeople } from './body/EnrolledPeople.vue'

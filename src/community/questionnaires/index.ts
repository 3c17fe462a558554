export { ProblemType } from './model'
export { default as ProblemCard } from './ProblemCard.vue'

export { TOKEN } from './model'
export { usePickedReward } from './store'

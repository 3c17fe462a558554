export { usePickedReward } from './store'

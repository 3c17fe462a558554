export { getCommunityOptions, showCommunity } from './options'

export { getCommunityOptions, showCommunity } from './options'
export { prepareCommunityTab } from './tab'

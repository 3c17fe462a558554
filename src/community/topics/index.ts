export { default as TopicItem } from './TopicItem.vue'
export { openTopic, toggleFollow, useTopicFollows } from './topicActions'

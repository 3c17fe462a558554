/*
 * Registers the words of the home tab's followed users: the invitation for those who follow
 * nobody, the notes on new posts, and the heading that takes a {name}.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'home.follow.invite': ['还没有关注的车友', "You don't follow anyone yet"],
  'home.follow.inviteNote': ['关注以后，他们的新动态都在这里', 'Their new posts will show up here'],
  'home.follow.find': ['去发现', 'Find riders'],
  'home.follow.hasNew': ['有新动态', 'New posts'],
  'home.follow.latest': ['{name}的最新动态', 'Latest from {name}'],
  'home.follow.none': ['暂无数据', 'Nothing here yet'],
  'home.follow.noSummary': ['无简介', 'No description'],
})

/*
 * Registers the words of the home tab's boards. English appends "s" to {board}, so its value must
 * be a singular noun.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'home.boards.joined': ['我加入的{board}', 'My {board}s'],
  'home.boards.recommended': ['推荐{board}', 'Find a {board}'],
  'home.boards.all': ['全部', 'All'],
  'home.boards.none': [
    '还没有加入任何{board}，从下面挑一个吧',
    "You haven't joined a {board} yet. Pick one below.",
  ],
  'home.boards.noPosts': ['加入的{board}还没有内容', 'No posts in your {board}s yet'],
})

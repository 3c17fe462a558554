/*
 * Registers the texts about follows, followers, suggestions and followed boards when the module is
 * imported; it exports nothing. Each key holds the Chinese wording first and the English second.
 */
import { addTexts } from '@/kit/text'

// The keys askUnfollow and askLeave share their Chinese text but differ in English, so they can't
// be merged. The {count} placeholder must stay in both wordings.
addTexts({
  'people.noSignature': ['这家伙什么也没留下', 'No bio yet'],
  'people.askUnfollow': ['确定不再关注？', 'Stop following?'],
  'people.askLeave': ['确定不再关注？', 'Leave this board?'],

  'people.myFollows': ['我的关注', 'Following'],
  'people.theirFollows': ['Ta的关注', 'Following'],
  'people.noFollows': ['还没有关注的用户', 'Not following anyone yet'],
  'people.searchFollows': ['搜索已关注的人', 'Search by name'],
  'people.noMatches': ['未搜索到用户', 'No matches'],
  'people.suggested': ['你可能感兴趣的人', 'You might like'],
  'people.more': ['查看更多', 'See more'],

  'people.myFans': ['我的粉丝', 'My followers'],
  'people.theirFans': ['Ta的粉丝', 'Followers'],
  'people.noFans': ['还没有粉丝，快去发布一些内容吧', 'No followers yet. Time to post something.'],

  'people.recommended': ['推荐关注', 'Riders to follow'],
  'people.searchHint': ['搜索关注的人', 'Search by name'],
  'people.notFound': ['没有找到相关用户', 'No matches'],

  'people.users': ['用户', 'People'],
  'people.boards': ['版块', 'Boards'],
  'people.userFans': ['粉丝数：{count}', 'Followers: {count}'],
  'people.boardPosts': ['帖数：{count}', 'Posts: {count}'],
  'people.unfollow': ['取消关注', 'Unfollow'],
  'people.leave': ['退出', 'Leave'],
})

/*
 * Builds the topics from a fixed table of classes and draws a starter, views and followers for
 * each from the members. Class ids follow the order of the table's keys, in `topicClasses` and
 * `topics` alike, so reordering the keys renumbers both.
 */
import { part } from '../world'
import { type Member, members } from './members'

const classes: Record<string, [title: string, picture: string, summary: string][]> = {
  上路: [
    ['日出骑行', 'dawn', '天亮之前出发，把第一缕光带回来。\n记得写上地点和出发时间，方便后来的人。'],
    ['下班绕一圈', 'night', '不用请假，不用早起。\n把今天的风分给大家一点。'],
    ['周末去哪儿', 'lake', '周五晚上来这里找答案。'],
    ['远方的路', 'snow', '正在路上，或者刚刚回来。'],
    ['海边公路', 'coast', '右手边是海。'],
  ],
  爱车: [
    ['改装日记', 'garage', '改了什么，花了多少，后悔没有。'],
    ['保养小课', 'still:wrench', '每次五分钟，学会一样。'],
    ['摩旅清单', 'still:backpack', '带对一样，少带三样。'],
  ],
  生活: [
    ['新手必看', 'still:open-book', '第一次的事，都在这里慢慢说。'],
    ['安全第一', 'still:rescue-workers-helmet', '摔过的跤，写下来，别人就不用再摔。'],
    ['随手拍', 'still:camera', '不用好相机，停下来就行。'],
    ['后视镜里的世界', 'dusk', '正在离开的风景，往往最好看。'],
    ['路上的动物', 'grassland', '牛、羊、猫，和占了你坐垫的那一位。'],
    ['车友故事', 'still:hot-beverage', '每台车后面都有一个人。'],
  ],
}

export interface Topic {
  id: number
  classId: number
  title: string
  summary: string
  picture: string
  starter: Member
  views: number
  followers: Set<string>
}

export const topicClasses = Object.keys(classes).map((name, place) => ({ id: place + 1, name }))

export const topics = part((world) => {
  const random = world.random('topics')
  const everybody = members(world).all
  // The second `place` runs on through all classes. 保养小课 is at place 6, so it gets id 67, class 2
  // and the picture `scene-still:wrench-46.svg`. An entry inserted in the middle shifts the ids,
  // the pictures and the random draws of those after it.
  return Object.values(classes)
    .flatMap((entries, place) => entries.map((entry) => ({ classId: place + 1, entry })))
    .map(({ classId, entry: [title, picture, summary] }, place): Topic => ({
      id: 61 + place,
      classId,
      title,
      summary,
      picture: `/sandbox/pictures/scene-${picture}-${place + 40}.svg`,
      starter: random.pick(everybody),
      views: random.whole(1800, 46_000),
      followers: new Set(everybody.filter(() => random.chance(0.3)).map(({ uid }) => uid)),
    }))
})

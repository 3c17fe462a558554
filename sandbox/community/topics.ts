/*
 * Answers the requests about topics: lists by class, popularity, follower or starter, a topic's
 * page with its posts, and following. Most lists filter the world's topics, cut out the requested
 * page and turn the rest into records for the current viewer. Opening a topic raises its views,
 * and these decide which topics are hot.
 */
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { postRecord } from '../world/community/postRecords'
import { topicRecord, viewOf } from '../world/community/records'
import { visiblePosts } from '../world/community/rights'
import { type Topic, topicClasses, topics } from '../world/community/topics'

const listed = (call: Call, found: Topic[]) =>
  rowsOfPage(found, call.data).map((topic) => topicRecord(topic, viewOf(call)))

/**
 * Without a `class_id` the topics of all classes pass.
 */
const topicsOfClass = ({ world, data }: Call) =>
  topics(world).filter(({ classId }) => !data.class_id || classId === Number(data.class_id))

/**
 * `filter` has made a new array, so sorting it leaves the world's own order alone.
 */
const hotTopics = (call: Call) =>
  topicsOfClass(call)
    .sort((one, other) => other.views - one.views)
    .slice(0, call.data.class_id ? 3 : 10)

/**
 * A missing field becomes NaN, which equals no id, so it is refused like an unknown topic.
 */
function topicOf({ world, data }: Call, field: string): Topic {
  return topics(world).find(({ id }) => id === Number(data[field])) ?? refuse(400, '话题不存在')
}

const follow = (is: boolean) => (call: RiderCall) => {
  const { followers } = topicOf(call, 'oid')
  // The followers are a set, so a repeated request changes nothing more.
  if (is) followers.add(call.rider.userId)
  else followers.delete(call.rider.userId)
  return is ? '关注成功' : '已取消关注'
}

export default answers({
  'POST /agapi/com/topicClassList': open(() => topicClasses),
  /** A class's page shows both lists, so the hot topics aren't in this one. */
  'POST /agapi/com/topicList': open((call) => {
    // In a class with three topics or fewer all of them are hot, and this list is empty.
    const hot = hotTopics(call)
    return listed(
      call,
      topicsOfClass(call).filter((topic) => !hot.includes(topic)),
    )
  }),
  'POST /agapi/com/hotTopicList': open((call) =>
    hotTopics(call).map((topic) => topicRecord(topic, viewOf(call))),
  ),
  'POST /agapi/com/sendTopic': open((call) =>
    topicClasses.map(({ id, name }) => ({
      name,
      topic: topics(call.world)
        .filter(({ classId }) => classId === id)
        .map((topic) => topicRecord(topic, viewOf(call))),
    })),
  ),
  'POST /agapi/com/myFollowTopic': open((call) =>
    listed(
      call,
      topics(call.world).filter(({ followers }) => followers.has(String(call.data.uid))),
    ),
  ),
  'POST /agapi/com/mySendTopic': open((call) =>
    listed(
      call,
      topics(call.world).filter(({ starter }) => starter.uid === String(call.data.uid)),
    ),
  ),
  'POST /agapi/com/topicDetail': open((call) => {
    const topic = topicOf(call, 'id')
    // The view is counted before the record is built, so the answer includes this visit.
    topic.views++
    return topicRecord(topic, viewOf(call))
  }),
  'POST /agapi/com/topicDetailList': open((call) => {
    const topic = topicOf(call, 'id')
    const found = visiblePosts(viewOf(call)).filter((post) => post.topic === topic)
    if (call.data.type === 'hot') found.sort((one, other) => other.likes.count - one.likes.count)
    return rowsOfPage(found, call.data).map((post) => [postRecord(post, viewOf(call))])
  }),
  'POST /agapi/com/followTopic': follow(true),
  'POST /agapi/com/followTopicDel': follow(false),
})

export const examples: Examples = {
  'packageA/topic/topic-detail': { query: { id: 61 } },
}

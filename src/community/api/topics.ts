/*
 * Lists topics, opens a single one with its posts, and follows or unfollows it. Lists yield the
 * short entry; only `topicDetilInfo` reads the full record with its summary and follower count.
 * Following also goes through `announced`, which receives the request's promise together with the
 * topic's id and its new state.
 */
import { asList } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { type CommunityHttpReply, dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { announced } from './changes'
import { readPost } from './records/post'
import { readTopic, readTopicDetail } from './records/topic'

/**
 * Shared by the plain topic lists, so a change to `readTopic` reaches them all. `getSendTopic`
 * applies `readTopic` itself, because its topics are nested in classes.
 */
const topics = rowsOf(readTopic)

export const getTopicClassList = () =>
  http.post('/agapi/com/topicClassList').then(rowsOf(record({ id: text, name: siteWord })))

export const getTopicList = ({ class_id, page, row }: PageQuery & { class_id: Id }) =>
  http.post('/agapi/com/topicList', { class_id, page, row }).then(topics)

/** The hot topics of a class, or of all. */
export const getHotTopicList = ({ class_id }: { class_id?: Id } = {}) =>
  http.post('/agapi/com/hotTopicList', { class_id }).then(topics)

/** Topics to choose from when publishing, by their classes. */
export const getSendTopic = () =>
  http
    .post('/agapi/com/sendTopic')
    .then(rowsOf(({ name, topic }) => ({ name: siteWord(name), topic: asList(topic).map(readTopic) })))

/**
 * Sends the given `uid`, so the list belongs to that member.
 */
export const getMyFollowTopic = ({ uid, page, row }: PageQuery & { uid: Id }) =>
  http.post('/agapi/com/myFollowTopic', { uid, page, row }).then(topics)

/** The topics that a member has started. */
export const getMySendTopic = ({ uid, page, row }: PageQuery & { uid: Id }) =>
  http.post('/agapi/com/mySendTopic', { uid, page, row }).then(topics)

export const topicDetilInfo = ({ id }: { id: Id }) =>
  http.post('/agapi/com/topicDetail', { id }).then(dataOf(readTopicDetail))

/** Each entry is a one-element list that holds the post. */
const postsWithin = (reply: CommunityHttpReply) => {
  // Called for its check alone: it throws if the back-end refused, before the data is read as
  // posts.
  infoOf(reply)
  // Data of [[a], [b]] becomes the posts a and b.
  return asList(reply.data.data).map((entry) => readPost(asList(entry)[0]))
}

export const getTopicDetailList = ({ id, type, page, row }: PageQuery & { id: Id; type: 'hot' | 'new' }) =>
  http.post('/agapi/com/topicDetailList', { id, type, page, row }).then(postsWithin)

/**
 * The path carries the direction: true posts to `followTopic`, false to `followTopicDel`, both
 * with the same `oid`.
 */
export const followTopic = (oid: string, isOn: boolean) =>
  announced(
    http.change(`/agapi/com/followTopic${isOn ? '' : 'Del'}`, { oid }, 'harmless').then(infoOf),
    'topicFollowChanged',
    oid,
    isOn,
  )

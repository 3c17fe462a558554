/*
 * Turns a comment into the record that the pages show, calling itself for the first two replies.
 * `comment_count` still counts them all: with five replies it says 5 while two are sent along.
 */
import { timeText } from '../time'
import { userRecord } from './members'
import type { Comment } from './post'
import { escaped } from './postDetails'
import { anonymousUser } from './postRecords'
import { bit, pictureAddress, sinceText, type View } from './records'

/** A comment with the first replies below it. */
export function commentRecord(comment: Comment, view: View): Record<string, unknown> {
  const { origin, now, viewer } = view
  const { author, post, replies, to, mentions = [] } = comment
  // Someone adding to their own question. Such a comment gets escaped text and the `commentType`
  // "author".
  const isSupplement = author === post.author && post.kind === 'question'
  // A nameless comment hides its author twice, in `user` and in `author_uid`, and carries its own
  // id as `nameless_id`. `is_postReply_author` still compares the real author, so writers can
  // recognise their own.
  return {
    id: comment.id,
    tid: post.id,
    post_id: comment.id,
    user: comment.isNameless
      ? { ...anonymousUser, avatar: `${origin}/sandbox/pictures/portrait-ninja.svg` }
      : userRecord(author, origin, viewer),
    author_uid: comment.isNameless ? '' : author.uid,
    nameless_id: comment.isNameless ? comment.id : 0,
    is_postReply_author: bit(author === viewer),
    content: isSupplement ? escaped(comment.text) : comment.text,
    image_artwork_master: comment.pictures.map((picture) => pictureAddress(picture, origin)),
    image: comment.pictures.map((picture) => pictureAddress(picture, origin)),
    time: sinceText(comment.time, now),
    detail_time: timeText(comment.time),
    is_support: bit(comment.likes.has(viewer)),
    support_count: comment.likes.count,
    comment_count: replies.length,
    comment: replies.slice(0, 2).map((reply) => ({
      ...commentRecord(reply, view),
      content: reply.text + (reply.pictures.length ? '[图片]' : ''),
    })),
    to_user: to ? userRecord(to, origin, viewer) : null,
    is_at: bit(mentions.length),
    at_user: mentions.map((member) => userRecord(member, origin)),
    at_department: [],
    is_accept: bit(post.acceptedAnswer === comment.id),
    is_top: bit(comment.isPinned),
    commentType: isSupplement ? 'author' : '',
  }
}

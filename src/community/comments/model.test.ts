/*
 * Pins down the rules of the comment model in tables: shortened counts, the rows a viewer sees,
 * the author's mark, the actions on offer and the reason for an empty list. Records are built by
 * the readers of the API, so a case names little more than the fields it is about.
 */
import { expect, it } from 'vitest'
import { readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { delEmoji } from '@/community/ui/richText/emoji'
import { commentActions, formaNum, isByPostAuthor, listState, shownComments } from './model'

/**
 * 1 means open here: `listState` answers 'closed' when the field is falsy.
 */
const article = readPostDetail({ type: 1, is_close_comment: 1 })
/**
 * `fields` comes last and replaces `answer_user` as a whole, so `{ answer_user: {} }` takes away
 * both rights.
 */
const question = (fields: object = {}) =>
  readPostDetail({ type: 12, is_close_comment: 1, answer_user: { can_look: 1, can_answer: 1 }, ...fields })
/**
 * One number serves as comment id and writer, so `by(2)` is comment '2' by member '2'.
 */
const by = (uid: number, fields: object = {}) =>
  readComment({ id: uid, author_uid: uid, user: { uid }, ...fields })

// 1.15 is stored slightly below its value and rounds down, while 1.25 is exact and rounds up. 9999
// stays under the limit of 10,000, hence '10.0K'.
it.each([
  [999, '999'],
  [1150, '1.1K'],
  [1250, '1.3K'],
  [9999, '10.0K'],
  [1_234_567, '123.5W'],
])('shortens %i to %s', (count, text) => expect(formaNum(count)).toBe(text))

it.each([
  ['a[Ok]', 'a'],
  ['[Kiss]', '[Kiss'],
  ['ab]', 'ab'],
  ['a😀', 'a'],
])('deletes from %s to %s', (text, rest) => expect(delEmoji(text)).toBe(rest))

it('shows each comment once, no supplements, and to a guest only the first of a plain post', () => {
  // Comment 1 is a supplement and the second 2 a repeat. Both go before the guest's list is cut to
  // one.
  const rows = [by(1, { commentType: 'author' }), by(2), by(3), by(2)]
  const ids = (...viewer: [typeof article, boolean]) => shownComments(rows, ...viewer).map(({ id }) => id)
  expect([ids(article, true), ids(article, false), ids(question(), false)]).toEqual([
    ['2', '3'],
    ['2'],
    ['2', '3'],
  ])
})

it.each([
  [by(1), {}, true],
  [by(1, { nameless_id: 5 }), { nameless_id: 9 }, true],
  [by(1), { nameless_id: 9 }, false],
  [by(1, { nameless_id: 5 }), {}, false],
  [by(2), {}, false],
])('marks the author of the post unless that names an anonymous one (%#)', (comment, fields, isMarked) => {
  expect(isByPostAuthor(comment, readPostDetail({ user: { uid: 1 }, ...fields }))).toBe(isMarked)
})

it.each([
  ['a reader', by(2), article, {}, 'reply report'],
  ['the anonymous writer', by(0, { nameless_id: 5, is_postReply_author: 1 }), article, {}, 'reply delete'],
  ['a guest, on a comment without a writer', by(0), article, { viewerUid: '' }, 'reply report'],
  ['a moderator', by(2, { is_top: 1 }), article, { isAdmin: true }, 'unpin reply report'],
  [
    'a moderator in the popup',
    by(2),
    article,
    { isAdmin: true, mayDelete: true, isInFloor: true },
    'reply report delete',
  ],
  ['the asker', by(2), question({ is_me: 1 }), {}, 'accept askMore report'],
  ['the asker in the popup', by(2), question({ is_me: 1 }), { isInFloor: true }, 'askMore report'],
  ['an answerer', by(1), question(), {}, 'answerMore delete'],
  ['the asker, once solved', by(2), question({ is_me: 1, accept_answer_id: 2 }), {}, 'report'],
])('offers %s the right actions', (_, comment, post, context, actions) => {
  // Member '1' is the viewer unless a case says otherwise, so `by(2)` can be reported and `by(1)`
  // deleted.
  const viewer = { viewerUid: '1', isAdmin: false, mayDelete: false, isInFloor: false, ...context }
  expect(commentActions(comment, post, viewer).join(' ')).toBe(actions)
})

it.each([
  ['closed', { ...article, is_close_comment: false }, {}],
  [undefined, { ...article, is_close_comment: false }, { comments: [by(2)] }],
  ['authorSilent', article, { isAuthorOnly: true }],
  ['unanswered', question(), {}],
  ['awaited', question({ is_me: 1 }), {}],
  ['private', question({ answer_user: {} }), { answerNum: 2 }],
  [undefined, question({ answer_user: {} }), { answerNum: 2, comments: [by(1)] }],
  [undefined, question({ answer_user: { look: { pay_type: 2 } } }), { answerNum: 2 }],
])('explains a list as %s (%#)', (state, post, facts) => {
  // 'private' needs a `pay_type` of 0 and no answer by the viewer: the comment by '1' lifts it,
  // and so does a `pay_type` of 2.
  expect(listState(post, { comments: [], isAuthorOnly: false, answerNum: 0, viewerUid: '1', ...facts })).toBe(
    state,
  )
})

/*
 * Reads stored posts and drafts, turns them into an editor's form and back into a request, and
 * checks that nothing changes on the way except where it should. The records go through the same
 * readers as answers of the back-end, so the inputs are raw, with numbers for ids and fields left
 * out. A few tests stop at the form to check the names of members.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, onTestFinished } from 'vitest'
import { setLanguage } from '@/kit/text'
import { readDraft, readPostDetail } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { editorKinds } from './editorKinds'
import { boardOf, formOf, type Source } from './form'
import { payloadOf, withoutVainPrices } from './payload'
import '../texts'

/**
 * Opens a source and sends it again untouched, so a difference between input and request comes
 * from the conversion alone.
 */
const resend = (source: Source, kind: keyof typeof editorKinds = 'post', isOrganisation = false) =>
  payloadOf(
    {
      form: formOf(source, editorKinds[kind]),
      board: boardOf(source),
      goods: source.product_id,
      columns: source.column_id,
    },
    editorKinds[kind],
    isOrganisation,
  )

it('sends an opened draft with its price, pictures, columns and switches', () => {
  const draft = readDraft({
    id: 4,
    image: ['a.png', 'b.png'],
    forum: { id: 345, name: '骑行' },
    class_id: 2,
    column_id: [[{ id: 8 }]],
    pay_set: { picture_pay: 1, content_rate: 30, pay_type: 1, pay_amount: '20.00' },
    is_close_comment: 0,
    is_anonymity: 1,
  })
  // `is_close_comment` is turned round twice: 0 becomes `isCloseComment: true` in the form and 0
  // again in the request. `id` stays undefined because a draft only fills `draftId`, so the
  // request doesn't claim to edit a published post.
  expect(resend(draft, 'weibo')).toMatchObject({
    id: undefined,
    draft_id: '4',
    is_weibo: 1,
    image: '["a.png","b.png"]',
    fid: '345',
    class_id: '2',
    product_id: 0,
    column_id: '8',
    picture_pay: 1,
    content_pay: 0,
    content_rate: 30,
    pay_type: 1,
    pay_amount: '20',
    is_close_comment: 0,
    is_nameless: 1,
  })
})

it('sends the goods of a draft also where it names them only by their ids', () => {
  const draft = readDraft({ id: 4, product_id: [['12'], [{ id: 13, store_name: '头盔' }]] })
  expect(resend(draft, 'video')).toMatchObject({ product_id: '12,13' })
})

// A stored `oid` of "0" has to be read as empty. Otherwise the form would take the topic for a
// known one and send no name for it. Readers limited to a board (3) fall back to everybody (0)
// once there is no board to limit them to.
it.each([
  ['its author hidden', { nameless_id: 9 }, { is_nameless: 1, is_anonymity: 1 }],
  ['its fans as readers', { look_jurisdiction: 1 }, { is_see: 1, look_jurisdiction: 1, see_user: '' }],
  ['its board as readers', { look_jurisdiction: 3, forum: { id: 345 } }, { is_see: 1, look_jurisdiction: 3 }],
  ['everybody as readers in place of its lost board', { look_jurisdiction: 3 }, { look_jurisdiction: 0 }],
  [
    'its departments as readers',
    { see_department: [{ id: 3, dep_name: '车队' }], see_user: '' },
    { is_see: 1, see_department: '3', send_department: '3', see_user: '' },
  ],
  ['a topic that has no id', { topic: ['夜骑'], oid: '0' }, { topic: '夜骑', oid: '0' }],
  ['a known topic', { topic: ['夜骑'], oid: 61 }, { topic: '', oid: '61' }],
  ['no board', { forum: null }, { fid: '', class_id: '' }],
])('keeps an edited post with %s', (_, stored, sent) => {
  // The record has a `user`, which makes `formOf` treat it as published and fill `id` and `uid`
  // instead of `draft_id`.
  expect(resend(readPostDetail({ id: 7, user: { uid: 5 }, ...stored }))).toMatchObject({
    id: '7',
    uid: '5',
    ...sent,
  })
})

// Only a weibo that mentions nobody but the whole board (uid -1) uses `at_user` outside an
// organisation. Within one, members go there for a post too, beside the departments. The member
// without a uid is dropped.
it.each([
  ['post', false, [{ uid: -1 }], { is_attention_at: 1, at_attention_user: '-1' }],
  ['weibo', false, [{ uid: -1 }], { is_at: 1, at_user: '-1' }],
  ['weibo', false, [{ uid: 2 }, { uid: 3 }], { is_attention_at: 1, at_attention_user: '2,3' }],
  ['post', true, [{ uid: 2 }, { nickname: '注销' }], { is_at: 1, at_user: '2', at_department: '' }],
] as const)('names the mentions of a %s (organisation: %s)', (kind, isOrganisation, at_user, sent) => {
  expect(resend(readDraft({ at_user }), kind, isOrganisation)).toMatchObject(sent)
})

it("names a draft's mention of its whole board in the reader's language", () => {
  setLanguage('en-US')
  // The language is shared by the whole module, so it is set back even if the expectation fails.
  onTestFinished(() => setLanguage('zh-CN'))
  const draft = readDraft({
    forum: { id: 345, name: '骑行' },
    at_user: [{ uid: -1, nickname: '骑行全体成员' }],
  })
  // The stored nickname is replaced, and only the board's own name is kept from the source.
  expect(formOf(draft, editorKinds.post).atUserList).toEqual([{ uid: '-1', nickname: 'Everyone in 骑行' }])
})

it('names the chosen colleagues of an edited post as their organisation does', () => {
  setActivePinia(createPinia())
  // With nicknames switched off, the real name has to appear both among the mentions and among the
  // readers.
  useInit().setInitConfig({ organization_set_data: { organization_show_nickname: 0 } })
  const colleagues = [{ uid: 2, nickname: '山野骑士', real_name: '张野' }]
  const edited = readPostDetail({ at_user: colleagues, see_user: colleagues })
  const named = [{ uid: '2', nickname: '张野' }]
  expect(formOf(edited, editorKinds.post)).toMatchObject({ atUserList: named, seeUserList: named })
})

it.each([
  ['nothing but text', {}, { picture_pay: 0, file_pay: 0 }],
  ['a picture', { image: ['a.png'] }, { picture_pay: 1, file_pay: 0 }],
  ['a file', { file: [{ id: 4, name: '路书.pdf' }] }, { picture_pay: 0, file_pay: 1 }],
])('asks readers to pay for no more than %s', (_, parts, price) => {
  // A weibo is used because it has a picture grid. The form of a post holds no pictures, so its
  // `picture_pay` would be 0 in the second row as well.
  const pay_set = { picture_pay: 1, file_pay: 1, pay_type: 2, pay_amount: 5 }
  expect(withoutVainPrices(resend(readDraft({ pay_set, ...parts }), 'weibo'))).toMatchObject(price)
})

it('keeps the indent of the first line, but no blank lines around the text', () => {
  // The ideographic spaces count as white space too, so the pattern has to stop at the last line
  // break before them. The blank line in the middle stays.
  expect(resend(readDraft({ content: '\n　　五点出发\n\n山顶见 \n' }), 'weibo').content).toBe(
    '　　五点出发\n\n山顶见',
  )
})

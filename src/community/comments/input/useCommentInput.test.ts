/*
 * Checks the life of a draft in the comment input: opened for a target, written, sent, kept or
 * emptied. The tests share a fixed viewer and a login check that passes, and use posts with
 * different ids. A new `useCommentInput` stands for a reloaded page, so what it shows must have
 * been kept outside the input.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { postAdd } from '@/community/api/forumPosts'
import { readPostDetail } from '@/community/api/records/post'
import { useInit } from '@/community/store'
import { showFailure } from '@/community/ui/failure'
import { useCommentInput } from './useCommentInput'
import '../texts'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/forumPosts')
vi.mock('@/community/ui/failure')
// Just `viewerId` is replaced; the rest of the module stays real.
vi.mock('@/community/ui/viewer', async (original) => ({ ...(await original<object>()), viewerId: () => '7' }))
vi.mock('@/community/ui/login/session', () => ({ judgeLoginRedirect: () => true }))

it('says why a reply has to wait for the comment before it, whose text stays', () => {
  setActivePinia(createPinia())
  // This promise never settles, so the first comment is still being sent when the second is
  // opened.
  vi.mocked(postAdd).mockReturnValue(new Promise(() => {}))
  const input = useCommentInput({ onSent: () => {} })
  const post = readPostDetail({ id: 7 })
  input.open({ post, uid: '2', nickname: '' })
  input.draft.value = '下次一起'
  void input.send()

  input.open({ post, uid: '3', nickname: '老周', floorId: '9' })
  expect(toast).toHaveBeenCalledWith(expect.stringMatching('正在发送'))
  // The input hasn't moved on to the other target, so the text under way isn't lost.
  expect(input.draft.value).toBe('下次一起')
})

it('brings a comment back after a reload with its pictures, and still anonymous', () => {
  setActivePinia(createPinia())
  const open = () => {
    // Each call makes a new input for the same post, so the second `open()` in the loop can't find
    // the draft in the first one's memory.
    const input = useCommentInput({ onSent: () => {} })
    input.open({ post: readPostDetail({ id: 8 }), uid: '2', nickname: '' })
    return input.draft
  }
  // Of a picture the stored path is kept, so `filePath` equals it here for the restored item to
  // match.
  const imgList = [{ filePath: 'bill.png', src: { id: '', path: 'bill.png' } }]
  // The empty text stands for a comment of pictures alone, which has to come back too.
  for (const value of ['别去那家店', '']) {
    Object.assign(open(), { value, nameLess: true, imgList })
    expect(open()).toMatchObject({ value, nameLess: true, imgList })
  }
})

it('empties the input once a comment is in review, unless another has been begun', async () => {
  setActivePinia(createPinia())
  // The back-end refuses the comment, so `send` hands it over to `showFailure`.
  vi.mocked(postAdd).mockRejectedValue({ code: 400, message: '内容违规' })
  const input = useCommentInput({ onSent: () => {} })
  const post = readPostDetail({ id: 9 })
  const write = (text: string, uid: string, floorId?: string) => {
    input.open({ post, uid, nickname: '', floorId })
    input.draft.value = text
  }
  write('加微信', '2')
  await input.send()
  // The second argument carries `onSent`. The test calls it by hand to play the moment when the
  // comment arrives after all.
  const sent = vi.mocked(showFailure).mock.lastCall?.[1]
  const arrive = () => sent?.is_comment && sent.onSent?.()

  // A reply on floor 9 has been begun meanwhile, so the late arrival must leave its text and the
  // open input alone.
  write('一路平安', '3', '9')
  arrive()
  expect([input.draft.value, input.isOpen]).toEqual(['一路平安', true])
  // Now the input holds the sent comment again, so the arrival empties and closes it.
  write('加微信', '2')
  arrive()
  expect([input.draft.value, input.isOpen]).toEqual(['', false])
})

it('leaves the keyboard to the next field if it was closed before its comment arrived', async () => {
  setActivePinia(createPinia())
  let arrive = (_info: string): void => {}
  // The function given to the promise runs at once, so `arrive` is the real `resolve` before
  // anything is sent.
  vi.mocked(postAdd).mockReturnValue(new Promise((resolve) => (arrive = resolve)))
  const input = useCommentInput({ onSent: () => {} })
  input.open({ post: readPostDetail({ id: 10 }), uid: '2', nickname: '' })
  input.draft.value = '山顶见'
  const sending = input.send()
  // The viewer closes the input while the request is still open.
  input.isOpen = false

  // An element must be in the document to take the focus.
  const next = document.body.appendChild(document.createElement('textarea'))
  next.focus()
  arrive('评论成功')
  await sending
  // The draft is emptied all the same, but the focus stays where the viewer has put it.
  expect([input.draft.value, document.activeElement]).toEqual(['', next])
})

it('keeps the next comments on an anonymous post anonymous, but minds who has chosen otherwise', async () => {
  setActivePinia(createPinia())
  vi.mocked(postAdd).mockResolvedValue('评论成功')
  const input = useCommentInput({ onSent: () => {} })
  const open = () => {
    // `nameless_id` makes the post anonymous, and a new comment on it starts out that way.
    input.open({ post: readPostDetail({ id: 12, nameless_id: 5 }), uid: '2', nickname: '' })
    return input.draft
  }
  open().value = '是我'
  await input.send()
  expect(open().nameLess).toBe(true)
  input.draft.nameLess = false
  // Opening the same target again must not put the post's default over the viewer's own choice.
  expect(open().nameLess).toBe(false)
})

// The last two columns are the floor that is answered and the expected `is_nameless`. It is 1 just
// where the asker (`is_me: 1`) writes on a floor.
it.each([
  ['sends the follow-up of an anonymous asker without a name', { is_me: 1 }, '9', 1],
  ['signs what that asker adds to the question, which shows no names', { is_me: 1 }, undefined, 0],
  ['signs what others say under the question', { is_me: 0 }, '9', 0],
])('%s', async (_, fields, floorId, is_nameless) => {
  setActivePinia(createPinia())
  // Set before the input is opened, since the anonymous names depend on this setting.
  useInit().setInitConfig({ open_list: ['nameless_name'] })
  vi.mocked(postAdd).mockResolvedValue('评论成功')
  const input = useCommentInput({ onSent: () => {} })
  const question = { id: 14, type: 12, nameless_id: 5, is_support_reply_nameless: 1, ...fields }
  input.open({ post: readPostDetail(question), uid: '2', nickname: '', floorId })
  input.draft.value = '骑了多久？'
  await input.send()
  expect(postAdd).toHaveBeenLastCalledWith(expect.objectContaining({ is_nameless }))
})

it('keeps a half-written reply with the comment that it belongs to, and begins each as anonymous as the post', () => {
  setActivePinia(createPinia())
  const input = useCommentInput({ onSent: () => {}, isInFloor: true })
  // `uid` is the member who is answered. It changes between the calls to show that a draft belongs
  // to the floor and not to that member.
  const open = (floorId: string, uid: string) => {
    input.open({ post: readPostDetail({ id: 11, nameless_id: 5 }), uid, nickname: '', floorId })
    return input.draft
  }
  open('1', '2').value = '我也去'
  expect(open('1', '3').value).toBe('我也去')
  // Floor 2 has no draft yet, so it begins empty and takes its anonymity from the post.
  expect(open('2', '3')).toMatchObject({ value: '', nameLess: true })
  // The visit to floor 2 hasn't overwritten what was begun on floor 1.
  expect(open('1', '2').value).toBe('我也去')
})

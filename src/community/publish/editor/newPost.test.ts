/*
 * Runs the sender of new posts against a small back-end in memory that loses requests or answers
 * on cue. The tests let a first attempt end without an answer, send again, and then check what was
 * stored or what the last request held. One attempt record has to serve all tries of a test, since
 * it carries what was sent and the id that came back.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import type { PublishPayload } from '@/community/api/publishing'
import { Refused } from '@/community/core/http'
import { readAttempts } from './attempts'
import { newPostSender, type Send, type Sent } from './newPost'

const refusal = new Refused({
  statusCode: 200,
  data: { code: 400, msg: 'error', data: '' },
  header: {},
  config: { url: '' },
})
const unanswered = { code: 0, message: '', isUnanswered: true }

/**
 * The default attempt is made once per sender, so its later calls share it. Handing in the same
 * attempts lets a second sender take over from the first, as after a reload.
 */
function senderOf(send: Send, { posts } = readAttempts({})): Send {
  return newPostSender(
    send,
    (id) => ({ id }),
    () => posts,
  )
}

/** Carries out one of the requests that count as the same. `faults` names what happens to each in turn. */
function backEnd(faults: string[]) {
  // Keyed by the identity of the first request, not by its content. A later request with the same
  // `first` gets the old outcome, and its own content isn't stored.
  const outcomes = new Map<unknown, Sent | Refused>()
  // One list of versions per post: id "1" is the list at 0. A request without an id gives the
  // index NaN, finds no list and starts a new post.
  const stored: string[][] = []

  function carryOut({ id, content = '', artificial }: PublishPayload): Sent | Refused {
    if (content.includes('!') && !artificial) return refusal
    const versions = stored[Number(id) - 1]
    if (versions) versions.push(content)
    else stored.push([content])
    return { info: '', id: String(id ?? stored.length) }
  }

  // Without `first` a request counts on its own, so a change to a known post is carried out
  // although the creation already has an outcome.
  async function send(post: PublishPayload, first: object = post): Promise<Sent> {
    const fault = faults.shift()
    if (fault === 'never arrives') throw unanswered
    const outcome = outcomes.get(first) ?? carryOut(post)
    outcomes.set(first, outcome)
    // Thrown only after the outcome is noted, so the post exists but the sender can't know. "never
    // arrives" is thrown earlier and leaves nothing behind.
    if (fault === 'answer lost') throw unanswered
    if (outcome instanceof Refused) throw outcome
    return outcome
  }
  return { stored, send }
}

// In the first row nothing was stored, so the second request creates "早上好". The sender can't tell
// which of its two contents that was and sends a change as well, hence the same version twice. In
// the last row both contents are equal, so no change follows. In the third row the old refusal
// comes back, and the new content starts afresh.
it.each([
  [['早安'], ['never arrives'], ['早上好', '早上好']],
  [['早安'], ['answer lost'], ['早安', '早上好']],
  [['早安!'], ['answer lost'], ['早上好']],
  [
    ['早安', '早'],
    ['never arrives', 'answer lost'],
    ['早', '早上好'],
  ],
  [
    ['早安', '早'],
    ['answer lost', '', 'answer lost'],
    ['早安', '早', '早上好'],
  ],
  [['早安', '早!'], ['answer lost'], ['早安', '早上好']],
  [['早上好'], ['answer lost'], ['早上好']],
])('stores one post, in its latest version: %s, %s', async (earlier, faults, versions) => {
  setActivePinia(createPinia())
  const { stored, send } = backEnd(faults)
  const sendNew = senderOf(send)
  for (const content of earlier) await expect(sendNew({ type: 1, content })).rejects.toBeDefined()
  await sendNew({ type: 1, content: '早上好' })
  expect(stored).toEqual([versions])
})

it('goes on with the post that is there after a second lost answer and a reload', async () => {
  setActivePinia(createPinia())
  const { stored, send } = backEnd(['answer lost', '', 'never arrives'])
  const attempts = readAttempts({})
  const sendNew = senderOf(send, attempts)
  await expect(sendNew({ type: 1, content: '早安' })).rejects.toBe(unanswered)
  await expect(sendNew({ type: 1, content: '早上好' })).rejects.toBe(unanswered)
  // The copy through JSON loses object identity, as storage would. That does no harm here: the
  // second try has already noted id "1", so the next request is a change and needs no `first`.
  const kept = readAttempts(JSON.parse(JSON.stringify(attempts)))
  await senderOf(send, kept)({ type: 1, content: '早上好' })
  expect(stored).toEqual([['早安', '早上好']])
})

// The number is how many posts exist at the end: 1 if the second request changed the first post, 2
// if it was taken for another one. An equal title doesn't make two videos the same post, while an
// equal text does.
it.each<[string, Partial<PublishPayload>, Partial<PublishPayload>, number]>([
  ['another text', { content: '周六环湖，还缺两个人' }, { content: '出一顶头盔，九成新' }, 2],
  ['another video', { title: '视频', video_id: 'a' }, { title: '视频', video_id: 'b' }, 2],
  [
    'a text with another video',
    { title: '视频', content: '云顶山日出', video_id: 'a' },
    { title: '视频', content: '云顶山日出', video_id: 'b' },
    1,
  ],
  ['the same pictures', { image: '["a","b"]' }, { image: '["b"]', content: '日出' }, 1],
  ['what had only a topic', { topic: '环湖' }, { topic: '环湖', content: '周六出发' }, 1],
  [
    'a text with many slips',
    { content: '周六环湖骑行七点在东门集合，路上休息两次，中午在湖边吃饭，下午四点回程，请带水和雨衣。' },
    { content: '周日环湖骑行七点在东门集合，途中休息两次，中午在湖边用饭，下午四点返程，请带水和雨具。' },
    1,
  ],
  ['a corrected article', { content: '<p>周六环湖</p>' }, { content: '<h2>周日环湖</h2>' }, 1],
])('lets only a correction take the place of what was sent: %s', async (_, first, next, count) => {
  setActivePinia(createPinia())
  const { stored, send } = backEnd(['answer lost'])
  const sendNew = senderOf(send)
  await expect(sendNew({ type: 1, ...first })).rejects.toBe(unanswered)
  await sendNew({ type: 1, ...next })
  expect(stored).toHaveLength(count)
})

it('asks for a manual review of the post that is there', async () => {
  setActivePinia(createPinia())
  const { stored, send } = backEnd(['answer lost'])
  const sendNew = senderOf(send)
  await expect(sendNew({ type: 1, content: '早安' })).rejects.toBeDefined()
  const refused: PublishPayload = { type: 1, content: '早上好!' }
  await expect(sendNew(refused)).rejects.toBe(refusal)
  // The sender has written id "1" into `refused` itself, so this copy changes the stored post.
  // Without that id it would become a second post.
  await send({ ...refused, artificial: 1 })
  expect(stored).toEqual([['早安', '早上好!']])
})

it('names the draft that was saved after the first attempt', async () => {
  setActivePinia(createPinia())
  const send = vi.fn(backEnd(['answer lost']).send)
  const sendNew = senderOf(send)
  await expect(sendNew({ type: 1, content: '早安', draft_id: 0 })).rejects.toBeDefined()
  await sendNew({ type: 1, content: '早安', draft_id: '3' })
  // The text is equal and only `draft_id` differs, which is enough for a change to be sent. That
  // request has no second argument.
  expect(send).toHaveBeenLastCalledWith({ type: 1, content: '早安', draft_id: '3', id: '1' })
})

it.each([
  ['changes the question that is there', { info: '', id: '1' }, { content: '早上好', id: '1' }],
  ['orders its latest version', { info: '', next: async () => {} }, { content: '早上好' }],
])('%s when a corrected one has to be paid first', async (_, first, latest) => {
  setActivePinia(createPinia())
  const send = vi.fn<Send>().mockResolvedValue({ info: '', next: async () => {} })
  // The calls end in turn: no answer, then `first`, and from the third on a payment that has to
  // come first.
  send.mockRejectedValueOnce(unanswered).mockResolvedValueOnce(first)
  const sendNew = senderOf(send)
  await expect(sendNew({ type: 12, content: '早安' })).rejects.toBe(unanswered)
  // The first payment is given up.
  for (const count of [3, 4]) {
    await sendNew({ type: 12, content: '早上好' })
    expect(send).toHaveBeenCalledTimes(count)
    // With an id the change is the last call and holds that id. Without one, the last argument is
    // the copy noted as the first attempt, which has the same content as the post.
    expect(send.mock.lastCall?.at(-1)).toEqual({ type: 12, ...latest })
  }
})

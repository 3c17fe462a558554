/*
 * Runs the card form against a stubbed back-end. `visit` creates the writer, loads the occasion
 * and waits a tick, as a rider's visit would. Web storage is not mocked and outlives a visit, so a
 * test can visit again and find what was left unsent; it is cleared before each test.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { asRecord } from '@/kit/data'
import { webStorage } from '@/kit/storage'
import { http } from '@/community/core/http'
import { useCardWriter } from './useCardWriter'

vi.mock('@/kit/feedback')
// With the page's load hook mocked, the tests load the occasion themselves through `reload()`.
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/page/delay')
vi.mock('@/community/ui/share/pageShare')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7' }))

const reply = (data: object) => ({
  statusCode: 200,
  data: { code: 200, msg: 'ok', data },
  header: {},
  config: { url: '' },
})

/**
 * One reply serves both requests of a load: the occasion takes `day` from it and the stored card
 * takes `content`. The default day is far ahead, so writing is open.
 */
async function visit(content: string, day = '2999-12-31') {
  vi.spyOn(http, 'post').mockResolvedValue(reply({ day, content }))
  const writer = useCardWriter('1')
  await writer.occasion.reload()
  await nextTick()
  return writer
}

beforeEach(() => webStorage.clear())

it('shows the card as it was sent last, and a change to it only until writing closes', async () => {
  expect((await visit('一路平安')).content.value).toBe('一路平安')
  // The first visit changed nothing and so left no draft that could hide the newer card.
  const writer = await visit('一路顺风')
  expect(writer.content.value).toBe('一路顺风')

  writer.content.value = '一路顺风，早点回来'
  // The draft must be stored before the next visit looks for it.
  await nextTick()
  expect((await visit('一路顺风')).content.value).toBe('一路顺风，早点回来')
  // The same draft is still there, but a day in 2000 is over, so the card shows as sent.
  expect((await visit('一路顺风', '2000-01-01')).content.value).toBe('一路顺风')
})

it.each([
  ['no form while the stored card is unknown, since sending would replace it', undefined, undefined],
  ['a new card to whom the back-end gives none', { code: 400, msg: 'fail' }, { isAgain: false }],
])('offers %s', async (_, refusal, expected) => {
  // Only the request for the stored card goes wrong. The thrown object is no `Refused`, so the
  // whole load fails and the data stays undefined. Code 400 is a refusal, so the form is offered
  // for a new card.
  vi.spyOn(http, 'post').mockImplementation(async (url) => {
    const answer = reply({ day: '2999-12-31' })
    if (!url.includes('own_card')) return answer
    if (!refusal) throw { code: 0, message: 'offline' }
    return { ...answer, data: { ...refusal, data: '' } }
  })
  const { occasion } = useCardWriter('1')
  await occasion.reload()
  expect(occasion.data).toEqual(expected && expect.objectContaining(expected))
})

it('keeps what is written or sent while a suggestion is on its way', async () => {
  const { content, send, suggest } = await visit('')
  vi.spyOn(http, 'change').mockResolvedValue(reply({}))

  // In the second round the text is the same before and after the request, so comparing it would
  // let the suggestion in. Only the state of the sending holds it back.
  for (const meanwhile of [async () => (content.value = '一路平安'), send]) {
    vi.mocked(http.post).mockImplementation(async () => {
      await meanwhile()
      return reply({ content: '万事如意' })
    })
    await suggest(2)
    expect(content.value).toBe('一路平安')
  }
})

it('suggests words for the last of two quick choices, whichever answer comes first', async () => {
  const { content, relation, suggest } = await visit('')
  const answers: (() => void)[] = []
  vi.mocked(http.post).mockImplementation(
    (_, data) => new Promise((resolve) => answers.push(() => resolve(reply({ content: asRecord(data).to })))),
  )
  // Both answers are held back, then released as 2, 1. Each echoes the `to` it was asked for, so a
  // '1' in the form would mean that the outdated answer had won.
  const both = Promise.all([suggest(1), suggest(2)])
  for (const answer of answers.toReversed()) answer()
  await both
  expect([relation.value, content.value]).toEqual([2, '2'])
})

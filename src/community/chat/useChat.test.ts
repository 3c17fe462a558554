/*
 * Tests that a chat neither loses, repeats nor misdirects a message when responses fail or the
 * page is left. `stored` plays the back-end: sending adds to it, while history and polling read
 * from it. `openChat` opens the chat as a page would, and its `shown` lists what the member sees.
 * Opening it twice in a test plays a second visit, as web storage is cleared only between tests.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope } from 'vue'
import { choose } from '@/kit/feedback'
import { showUser } from '@/kit/login'
import { usePolling } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { type ChatMessage, getChatHistory, getNewChatMessages, sendChatMessage } from '@/community/api/chat'
import { forgetPrivateTexts } from '@/community/ui/inputs/unsentText'
import { useChat } from './useChat'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/community/api/chat')
vi.mock('@/community/ui/failure')
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/viewer', () => ({ viewerId: () => '7', isMember: () => true }))

let stored: ChatMessage[] = []

/**
 * Puts the newest message first, with ids that count up from 1. A message without a key is the
 * partner's; an own one carries the key that it was sent under.
 */
function store(content: string, key = ''): ChatMessage {
  const card = { bind_thread: '', title: '', image: [], summary: '' }
  const rest = { avatar: '', create_time: 0, is_show_time: false, contentType: 'text', card }
  const message = { ...rest, id: String(stored.length + 1), key, self: key !== '', content }
  stored.unshift(message)
  return message
}

async function openChat(page = effectScope()) {
  const chat = page.run(() => useChat('im9', false))
  if (!chat) throw new Error('The chat did not open')
  await chat.history.reload()
  // Arrived messages come as plain text, unsent ones with their status behind it, so one
  // comparison covers both lists and their order.
  const shown = () => [
    ...chat.chatList.value.map(({ content }) => content),
    ...chat.unsent.value.map(({ content, status }) => `${content} ${status}`),
  ]
  // Polling is mocked and never runs by itself. This is the callback that the chat has just
  // registered, for a test to call when it wants a poll.
  return { ...chat, shown, poll: vi.mocked(usePolling).mock.lastCall?.[1] }
}

beforeEach(() => {
  vi.resetAllMocks()
  webStorage.clear()
  stored = []
  vi.mocked(getChatHistory).mockImplementation(async () => [...stored])
  // Ids are compared as numbers, because as strings '10' would come before '9'.
  vi.mocked(getNewChatMessages).mockImplementation(async ({ after }) =>
    stored.filter(({ id }) => Number(id) > Number(after)),
  )
  vi.mocked(sendChatMessage).mockImplementation(async ({ content, key }) => store(content, key))
})

it("doesn't miss what the partner wrote just before an own message", async () => {
  const { sendMessage, shown, poll } = await openChat()
  store('在吗')
  sendMessage('出发了')
  await vi.waitFor(() => expect(shown()).toEqual(['出发了']))

  // The partner's message has id 1 and the own one id 2. Polling from the own id would skip the
  // first, so the chat has to ask from before it and still show its own message once.
  await poll?.()
  expect(shown()).toEqual(['在吗', '出发了'])
})

it('keeps a message that is sent while the history loads', async () => {
  const { history, sendMessage, shown } = await openChat()
  let arrive = () => {}
  // This answer is empty, as if it had been read before the message was sent. It must not wipe the
  // message when it arrives late.
  vi.mocked(getChatHistory).mockReturnValueOnce(new Promise((resolve) => (arrive = () => resolve([]))))
  const loading = history.restart()
  sendMessage('出发了')
  await vi.waitFor(() => expect(shown()).toEqual(['出发了']))
  arrive()
  await loading
  expect(shown()).toEqual(['出发了'])
})

it('shows a message once when only its response was lost', async () => {
  // The back-end keeps the message, but the sender sees an error. The key lets the next poll match
  // the stored message with the one marked as failed.
  vi.mocked(sendChatMessage).mockImplementationOnce(async ({ content, key }) => {
    store(content, key)
    throw new Error('lost')
  })
  const { sendMessage, shown, poll } = await openChat()
  sendMessage('出发了')
  await vi.waitFor(() => expect(shown()).toEqual(['出发了 failed']))

  await poll?.()
  expect(shown()).toEqual(['出发了'])
})

it('keeps a failed message over a reload, and sends it again once under the same key', async () => {
  vi.mocked(sendChatMessage).mockRejectedValueOnce(new Error('offline'))
  const before = await openChat()
  before.sendMessage('出发了')
  await vi.waitFor(() => expect(before.shown()).toEqual(['出发了 failed']))

  const { resendOrDiscard, shown } = await openChat()
  expect(shown()).toEqual(['出发了 failed'])
  const key = before.unsent.value[0]?.key ?? ''
  // Index 0 of the choice sends again, index 1 discards.
  vi.mocked(choose).mockResolvedValue(0)
  await resendOrDiscard(key)
  // The second call stands for a double tap. The message must be stored once, under its first key.
  await resendOrDiscard(key)
  await vi.waitFor(() => expect(shown()).toEqual(['出发了']))
  expect(stored).toMatchObject([{ key }])
})

it('sends what waits from an earlier visit first, and forgets it once it has arrived', async () => {
  let arrive = () => {}
  vi.mocked(sendChatMessage).mockImplementationOnce(
    ({ content, key }) => new Promise((resolve) => (arrive = () => resolve(store(content, key)))),
  )
  const page = effectScope()
  const before = await openChat(page)
  before.sendMessage('到哪了')
  before.sendMessage('出发了')
  // Ends the page's scope while the first message is still on its way and the second waits.
  page.stop()

  const { sendMessage, unsent } = await openChat()
  sendMessage('在路上')
  // Nothing else may go out until the first request has been answered, not even from the new
  // visit.
  await vi.waitFor(() => expect(sendChatMessage).toHaveBeenCalledOnce())
  arrive()
  await vi.waitFor(() => expect(unsent.value).toEqual([]))
  // Newest first, so this reads backwards: the two earlier messages were sent before the new one.
  expect(stored.map(({ content }) => content)).toEqual(['在路上', '出发了', '到哪了'])
})

it("doesn't show a message as failed that arrived after its chat was left", async () => {
  const page = effectScope()
  const { sendMessage } = await openChat(page)
  sendMessage('出发了')
  page.stop()
  await vi.waitFor(() => expect(stored).toHaveLength(1))

  // The partner has written more than a screen since.
  vi.mocked(getChatHistory).mockResolvedValue([])
  // The history is empty here, so anything shown would be a leftover in the list of unsent
  // messages.
  expect((await openChat()).shown()).toEqual([])
})

it("never sends waiting messages from the next member's account", async () => {
  const { sendMessage, shown } = await openChat()
  let arrive = () => {}
  vi.mocked(sendChatMessage).mockImplementationOnce(
    ({ content, key }) => new Promise((resolve) => (arrive = () => resolve(store(content, key)))),
  )
  sendMessage('到哪了')
  sendMessage('出发了')
  await vi.waitFor(() => expect(sendChatMessage).toHaveBeenCalledOnce())
  // The member changes while the first message is on its way. The second must stay behind as
  // failed.
  showUser('8')
  arrive()
  await vi.waitFor(() => expect(shown()).toContain('出发了 failed'))
  expect(stored.map(({ content }) => content)).toEqual(['到哪了'])
})

it('leaves no unsent message to read once the member has chosen to log out', async () => {
  vi.mocked(sendChatMessage).mockRejectedValue(new Error('offline'))
  const { sendMessage, shown } = await openChat()
  sendMessage('门锁密码是 2580')
  await vi.waitFor(() => expect(shown()).toEqual(['门锁密码是 2580 failed']))
  // Only the texts kept on the device are dropped here. The message never reached the back-end, so
  // nothing can bring it back.
  forgetPrivateTexts()
  expect((await openChat()).shown()).toEqual([])
})

it('discards a refused message for good', async () => {
  vi.mocked(sendChatMessage).mockRejectedValue(new Error('blocked'))
  vi.mocked(choose).mockResolvedValue(1)
  const { sendMessage, resendOrDiscard, unsent, shown } = await openChat()
  sendMessage('在吗')
  await vi.waitFor(() => expect(shown()).toEqual(['在吗 failed']))

  await resendOrDiscard(unsent.value[0]?.key ?? '')
  // Opening the chat again shows that the message has left storage as well as the screen.
  expect((await openChat()).shown()).toEqual([])
})

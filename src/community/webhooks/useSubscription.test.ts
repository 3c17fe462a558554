/*
 * Checks how a subscription is loaded, saved, and brought back when it wasn't sent. The page hooks
 * are mocked, so the tests call the back handler themselves and run each page in an effect scope
 * that they stop to close it. The API module is only spied on, which keeps `readSubscription`
 * real, while its requests get prepared answers. After a reload the tests wait a tick, so that the
 * watcher has filled the form before they change it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { onBackRequest } from '@/kit/pages'
import { readCommunityUser } from '@/community/api/records/session'
import { editWebhookMessage, getWebhookMessage, getWebhookMessageDetail } from '@/community/api/webhooks'
import { useSession } from '@/community/store'
import { useSubscription } from './useSubscription'

vi.mock('@/kit/pages')
vi.mock('@/kit/feedback')
vi.mock('@/community/api/webhooks', { spy: true })
vi.mock('@/community/ui/login/memberPage')
vi.mock('@/community/ui/page/delay', () => ({ useDelay: () => vi.fn() }))

const robots = { name: '车友群', wechat: 'https://a', wechat_sign: 'kept', ding: '', ding_sign: '' }

/**
 * Stopping the scope ends the watchers, as leaving the page would, but runs no unload handler.
 */
function openPage(id = '4') {
  const scope = effectScope()
  const page = scope.run(() => useSubscription(id))
  if (!page) throw new Error('The page did not open')
  return { ...page, close: () => scope.stop() }
}

beforeEach(() => {
  vi.resetAllMocks()
  setActivePinia(createPinia())
  vi.mocked(editWebhookMessage).mockResolvedValue('')
  vi.mocked(getWebhookMessageDetail).mockResolvedValue({
    ...robots,
    flying_book: 'https://b',
    flying_book_sign: 'sign',
    channel_name: [],
    forum_name: [{ id: '12', name: '骑行' }],
  })
})

// The first save returns early because nothing has loaded, and the reload then overwrites the name
// typed too soon. The last save finds the subscription already saved. One request remains, with
// both boards in it as "12,13".
it('saves only what it has loaded, once, and tells boards of one name apart', async () => {
  const { stored, form, choice, save } = openPage()
  form.name = '太早了'
  await save()
  await stored.reload()
  choice.chooseForum({ id: '13', name: '骑行' })
  await save()
  await save()

  expect(vi.mocked(editWebhookMessage).mock.calls).toEqual([
    [{ ...robots, id: '4', fly_book: 'https://b', fly_book_sign: 'sign', channel: '', fid: '12,13' }],
  ])
})

it('changes a new subscription that was stored although its answer got lost', async () => {
  const { stored, form, save } = openPage('')
  await stored.reload()
  form.name = '车友群'
  vi.mocked(editWebhookMessage).mockRejectedValueOnce({ code: 0, message: '', isUnanswered: true })
  await save()
  vi.mocked(getWebhookMessage).mockResolvedValue({ rows: [{ id: '5', name: '车友群' }], total: 1 })
  form.wechat = 'https://a'
  await save()
  // The new subscription goes out twice without an id, and the later change then goes to id 5
  // instead of creating another one.
  expect(vi.mocked(editWebhookMessage).mock.calls.map(([{ id, wechat }]) => [id, wechat])).toEqual([
    ['', ''],
    ['', ''],
    ['5', 'https://a'],
  ])
})

// The prepared details contain board 12, so the list would not be empty if the stopped watcher
// still ran.
it('drops details that come after the page was left', async () => {
  const { stored, choice, close } = openPage()
  const loading = stored.reload()
  close()
  await loading
  expect(choice.boards).toEqual([])
})

it('brings changes back after a lapsed session, but not after the member has left them', async () => {
  useSession().userInfo = readCommunityUser({ uid: 7 })
  const first = openPage()
  await first.stored.reload()
  await nextTick()
  first.form.name = '摩旅群'
  first.choice.chooseForum({ id: '13', name: '改装' })
  // Gives the watchers a tick to see the changes before closing stops them.
  await nextTick()
  first.close()

  const second = openPage()
  await second.stored.reload()
  await nextTick()
  expect(second.form.name).toBe('摩旅群')
  expect(second.choice.boards.map(({ id }) => id)).toEqual(['12', '13'])
  // Calls the handler of the page opened last. Nothing is being saved, so it drops the unsent
  // changes, and the third page shows the stored name.
  vi.mocked(onBackRequest).mock.lastCall?.[0]('person')
  second.close()

  const third = openPage()
  await third.stored.reload()
  await nextTick()
  expect(third.form.name).toBe('车友群')
})

it('brings back what is refused only after the member has left', async () => {
  useSession().userInfo = readCommunityUser({ uid: 7 })
  const first = openPage()
  await first.stored.reload()
  await nextTick()
  first.form.name = '摩旅群'
  await nextTick()
  vi.mocked(editWebhookMessage).mockRejectedValueOnce('名称重复')
  const saving = first.save()
  // The member goes back while the request is still running. For a subscription with an id the
  // handler then keeps the changes, as a refusal may follow.
  vi.mocked(onBackRequest).mock.lastCall?.[0]('person')
  first.close()
  await saving

  const second = openPage()
  await second.stored.reload()
  await nextTick()
  expect(second.form.name).toBe('摩旅群')
})

it('starts a new subscription without the one that is being saved, which comes back if it is refused', async () => {
  useSession().userInfo = readCommunityUser({ uid: 7 })
  let refuse = () => {}
  // The promise runs its callback at once, so `refuse` is in place before the first save, and the
  // test decides when the answer arrives.
  const answer = new Promise<string>((_, reject) => (refuse = () => reject('名称重复')))
  vi.mocked(editWebhookMessage).mockReturnValue(answer)
  async function openNew() {
    const page = openPage('')
    await page.stored.reload()
    await nextTick()
    return page
  }

  const first = await openNew()
  first.form.name = '摩旅群'
  await nextTick()
  const saving = first.save()
  vi.mocked(onBackRequest).mock.lastCall?.[0]('person')
  first.close()
  // Without an id the back handler clears the changes even during a save, so this form starts
  // empty. The refusal afterwards brings the name back for the next one.
  expect((await openNew()).form.name).toBe('')
  refuse()
  await saving
  expect((await openNew()).form.name).toBe('摩旅群')
})

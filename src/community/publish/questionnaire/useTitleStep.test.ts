/*
 * Checks when the title step saves over its last draft and when it starts a new one. Each test
 * opens the step with its surroundings mocked, writes texts, saves, and looks at the `id` of the
 * last request: "7" means the same draft, undefined a new one.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { getCurrentPages } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { addQuestionnaire } from '@/community/api/questionnaires'
import { useTitleStep } from './useTitleStep'

// Lets `send` finish at once instead of waiting for the busy ring.
vi.mock('@/kit/delay', async (original) => ({ ...(await original<object>()), delay: async () => {} }))
vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ route: 'user/publish/questionnaire/questionnaire', query: {} }),
  getCurrentPages: vi.fn(),
  onBackRequest: vi.fn(),
  onUnload: vi.fn(),
}))
vi.mock('@/community/api/questionnaires')
vi.mock('@/community/core/routes')
vi.mock('@/community/ui/login/memberPage', () => ({ onMemberLoad: (load: () => unknown) => load() }))
vi.mock('@/community/ui/viewer', async (original) => ({
  ...(await original<object>()),
  viewerId: () => '3',
}))

async function open() {
  // Gives the step's watchers a scope to live in, since no component is mounted here.
  const { form, send, stored } = effectScope().run(useTitleStep)!
  // `send` does nothing before the form has loaded.
  await vi.waitUntil(() => stored.data)
  // Awaiting each write lets the watchers run in between; written in one go, the emptied texts
  // would never be seen.
  const write = (title: string, content: string) =>
    nextTick(() => void Object.assign(form, { title, content }))
  return { form, write, save: () => send('save') }
}

beforeEach(() => {
  // The tests share one backup key, so a leftover would come back in the next test.
  webStorage.clear()
  setActivePinia(createPinia())
  vi.mocked(addQuestionnaire).mockResolvedValue({ id: '7', info: '' })
})

// Emptying both texts drops the id, and writing the saved texts again restores it. With only the
// title emptied, the id is never dropped.
it.each([
  [
    'a new one after its texts were emptied',
    [
      ['', ''],
      ['手套', '哪种好'],
    ],
    undefined,
  ],
  [
    'the same one after that was undone',
    [
      ['', ''],
      ['春骑', '三月出发'],
      ['春骑', '四月出发'],
    ],
    '7',
  ],
  [
    'the same one after its title was emptied',
    [
      ['', '三月出发'],
      ['夏骑', '三月出发'],
    ],
    '7',
  ],
])('saves the next draft as %s', async (_, texts, id) => {
  const { write, save } = await open()
  await write('春骑', '三月出发')
  await save()
  for (const [title = '', content = ''] of texts) await write(title, content)
  await save()
  expect(addQuestionnaire).toHaveBeenLastCalledWith(expect.objectContaining({ id }))
})

it.each([
  ['a killed editor has left as a new draft: its own may have been revised since', 2, [], undefined],
  ['has come back after a reload as the same draft', 1, [], '7'],
  ['was written after the draft, and has come back, as a new one', 1, [['', '']], undefined],
])('saves what %s', async (_, pages, texts, id) => {
  const before = await open()
  await before.write('春骑', '三月出发')
  await before.save()
  for (const [title = '', content = ''] of texts) await before.write(title, content)
  await before.write('春骑', '四月出发')
  // Only the length counts: with 2, a page lies below and the restored id is dropped; with 1, as
  // after a reload, it is kept.
  vi.mocked(getCurrentPages).mockReturnValue(Array(pages))
  const { form, save } = await open()
  expect(form.content).toBe('四月出发')
  await save()
  expect(addQuestionnaire).toHaveBeenLastCalledWith(expect.objectContaining({ id }))
})

/*
 * Runs the form against settings left in `tabStorage`, with the pickers answering from mocks. It
 * guards one rule: an author-only post changes its audience only if somebody was really picked.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { choose } from '@/kit/feedback'
import { tabStorage } from '@/kit/storage'
import { editorKinds } from '../editor/editorKinds'
import { pickInOrganisation } from '../people/pick'
import { AUDIENCES } from './model'
import { useSettingsForm } from './useSettingsForm'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages', async (original) => ({
  ...(await original<object>()),
  usePage: () => ({ route: 'user/publish/weibo-setting', query: {}, hasOpener: true }),
  useChannel: () => ({ emit: vi.fn(), on: vi.fn() }),
  onLoad: vi.fn(),
  onShow: vi.fn(),
}))
vi.mock('../people/pick')

const member = { uid: '200002', nickname: '山野骑士' }

it.each([
  ['nobody', [], 'author'],
  ['a colleague', [member], 'everybody'],
])('keeps a private post private until others are chosen: %s', async (_, users, audience) => {
  setActivePinia(createPinia())
  const look_jurisdiction = AUDIENCES.indexOf('author')
  // Must be stored before `useSettingsForm()` runs, because the form reads it once, on creation.
  tabStorage.set(editorKinds.weibo.settings.given, { is_show_dep: true, look_jurisdiction })
  // With `is_show_dep`, the list is everybody, fans, author, chosen, so index 3 is "chosen" and
  // leads on to the organisation picker.
  vi.mocked(choose).mockResolvedValue(3)
  vi.mocked(pickInOrganisation).mockResolvedValue({ users, departments: [] })

  const { settings, chooseAudience } = useSettingsForm()
  await chooseAudience()
  // With a colleague picked, the level drops from 2 to 0 and the list alone restricts the post.
  expect(settings).toMatchObject({
    look_jurisdiction: AUDIENCES.findIndex((name) => name === audience),
    seeUserList: users,
  })
})

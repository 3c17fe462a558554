/*
 * Drives a mounted weibo editor through typing, emptying, saving, leaving and reopening, with the
 * publishing calls and the feedback mocked. A test then checks the `draft_id` of the last send or
 * what the form holds. Opening the editor's route reassigns the shared `editor`, so the helpers
 * act on the instance that was opened last. The clock is fake, so delayed work only happens when a
 * test advances it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp } from 'vue'
import { delay } from '@/kit/delay'
import { back, byAddress, createPages } from '@/kit/pages'
import { webStorage } from '@/kit/storage'
import { getTypeDraftList, sendNormalPost } from '@/community/api/publishing'
import { readDraft } from '@/community/api/records/post'
import { readCommunityUser } from '@/community/api/records/session'
import { isResolve } from '@/community/core/launched'
import { HOME } from '@/community/core/navigation'
import { useAccount, useDraft, useSession } from '@/community/store'
import { editorKinds } from './editorKinds'
import { type Editor, useEditor } from './useEditor'

vi.mock('@/kit/feedback')
vi.mock('@/community/api/publishing')

let editor: Editor
let unmount = () => {}

const page = (setup: () => unknown) => ({
  title: '',
  // `void` keeps the editor out of the component's setup state, and nothing is rendered: the tests
  // work on the object itself.
  page: async () => ({ default: { setup: () => void setup(), render: () => null } }),
})

/**
 * The step isn't awaited, since one that waits for a timer can't end before the clock moves. One
 * second covers the 400 ms that saving a draft waits.
 */
async function settle(step: unknown): Promise<void> {
  void step
  await vi.advanceTimersByTimeAsync(1000)
}

const open = (address: string) => settle(byAddress.open(address))
const write = (content: string) => settle((editor.form.content = content))
const saveDraft = () => settle(editor.saveInDraft())

const logIn = (token: string) =>
  useSession().loginAction({ user: readCommunityUser({ uid: 3 }), token, token_time: '' })

beforeEach(async () => {
  vi.useFakeTimers()
  vi.stubGlobal('fetch', async () => Response.json({ code: 200, msg: 'ok', data: {} }))
  webStorage.clear()
  setActivePinia(createPinia())
  isResolve()
  // A saved draft gets the id '7', so the next save sends '7' while the form keeps it, and the
  // number 0 once it is cleared.
  vi.mocked(sendNormalPost).mockResolvedValue({ info: '', id: '7' })
  const routes = {
    'pages/index/index': page(() => {}),
    editor: page(() => (editor = useEditor(editorKinds.weibo))),
  }
  const app = createApp(createPages({ entry: HOME, topLevel: [], routes }))
  app.mount(document.createElement('div'))
  unmount = () => app.unmount()
  await settle(logIn('first'))
})
afterEach(() => {
  unmount()
  vi.useRealTimers()
})

// Emptying a new post clears its draft id. Typing the saved text again matches what was saved last
// and restores '7', which further typing keeps. An opened draft never loses its id this way.
it.each([
  ['a new one after its text was emptied', 'editor', ['', '出一顶头盔'], 0],
  ['the same one after that was undone', 'editor', ['', '五点出发', '五点出发，不等人'], '7'],
  ['the same one after its text was written over', 'editor', ['出一顶头盔'], '7'],
  ['the one that was opened, also after it was emptied', 'editor?draft=2&id=7', ['', '出一顶头盔'], '7'],
])('saves the next draft as %s', async (_, address, texts, draft_id) => {
  // Set for all cases, but only the address with `draft` makes `fill` take it.
  useDraft().setReEditMyPost(readDraft({ id: 7 }))
  await open(address)
  editor.selectTopic({ id: '3', title: '环湖' })
  await write('五点出发')
  await saveDraft()
  for (const text of texts) await write(text)
  await saveDraft()
  expect(sendNormalPost).toHaveBeenLastCalledWith(expect.objectContaining({ draft_id }), expect.anything())
})

it('saves pictures as a new draft once the first ones were removed', async () => {
  await open('editor')
  for (const filePath of ['a.png', 'b.png']) {
    await settle((editor.form.imgList = [{ filePath, progress: 100 }]))
    await saveDraft()
    await settle((editor.form.imgList = []))
  }
  expect(sendNormalPost).toHaveBeenLastCalledWith(expect.objectContaining({ draft_id: 0 }), expect.anything())
})

it.each([
  ['a new draft: its own may have been revised since', false, 0],
  ['its own draft if the post may be published already', true, '7'],
])('saves what a killed editor has left as %s', async (_, isSent, draft_id) => {
  await open('editor')
  useAccount().userPower.edit_my_thread = true
  await write('五点出发')
  await saveDraft()
  vi.mocked(sendNormalPost).mockRejectedValueOnce({ code: 0, message: '', isUnanswered: true })
  if (isSent) await settle(editor.confirm())
  // Copied before going back, because closing an editor whose draft is saved drops the backup.
  // Putting it back imitates a killed editor.
  const left = webStorage.get('unsentTexts')
  await settle(back())
  webStorage.set('unsentTexts', left)

  // Without the reset, the rejection queued above would still be waiting when nothing was
  // published, and would fail the next save.
  vi.mocked(sendNormalPost).mockReset().mockResolvedValue({ info: '', id: '7' })
  await open('editor')
  expect(editor.form.content).toBe('五点出发')
  await saveDraft()
  expect(sendNormalPost).toHaveBeenLastCalledWith(expect.objectContaining({ draft_id }), expect.anything())
})

it('leaves a draft alone whose id is only found once the next post is being written', async () => {
  const newest = readDraft({ id: 7, content: '五点出发' })
  vi.mocked(sendNormalPost).mockResolvedValue({ info: '', id: '' })
  // The empty id starts this search about 400 ms after saving. It ends at about 5400 ms, while the
  // new text is in place by 3000 ms.
  vi.mocked(getTypeDraftList).mockImplementation(() => delay(5000).then(() => [newest]))
  await open('editor')
  await write('五点出发')
  await saveDraft()
  await write('')
  await write('出一顶头盔')
  await vi.advanceTimersByTimeAsync(5000)
  expect(editor.form).toMatchObject({ content: '出一顶头盔', draftId: '' })
})

// Closing finds the content saved and drops its backup. A change of login resets what counts as
// saved, so the backup stays.
it.each([
  ['starts the next post empty', 'the editor was closed', () => back(), ''],
  ['comes back', 'a new login', () => logIn('second'), '五点出发'],
  ['comes back', 'an expired session', () => (useSession().logout(), byAddress.relaunch(HOME)), '五点出发'],
])('a saved draft %s after %s', async (_, __, leave, content) => {
  await open('editor')
  await write('五点出发')
  await saveDraft()
  await settle(leave())
  await settle(logIn('third'))
  await open('editor')
  expect(editor.form.content).toBe(content)
})

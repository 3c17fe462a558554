/*
 * Runs the upload field from the tap on its add button to the list that its parent gets. The
 * picker and the upload are faked, and a file's name decides how its upload ends. What the member
 * sees is checked through `showList`, what a form receives through `returnPath` and
 * `returnPathByKey`, and the reasons for failures through the mocked toast.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { chooseImages } from '@/kit/devices'
import { confirm, toast } from '@/kit/feedback'
import { sendPicture } from '@/community/api/uploads'
import { Refused } from '@/community/core/http'
import type { UploadItem } from './pictureUploads'
import UploadImages from './UploadImages.vue'

vi.mock('@/kit/feedback')
// With `spy` the real functions stay in place until a test gives them a reply, whereas the
// feedback module above is replaced altogether.
vi.mock('@/kit/devices', { spy: true })
vi.mock('@/community/api/uploads', { spy: true })

/**
 * The reason for the member is in `info`; the toast is expected to show that and not `msg`.
 */
const refusal = new Refused({
  statusCode: 200,
  data: { code: 400, msg: 'error', data: { info: '图片不能超过20M' } },
  header: {},
  config: { url: '' },
})

const picked = (name: string) => ({ path: name, name, size: 1 })
const stored = (name: string): UploadItem => ({ filePath: name, src: { id: name, path: `/stored/${name}` } })

/** Mounts it in a parent that owns the list. */
function show(showList: UploadItem[], props = {}) {
  // Every new list has to come back as a prop, or the next step would work on the old one. The
  // handler can use `view` although it is defined inside its initializer, as it runs only after
  // the mount.
  const view = mount(UploadImages, {
    props: {
      showList,
      count: 9,
      'onUpdate:showList': (list: UploadItem[]) => view.setProps({ showList: list }),
      ...props,
    },
  })
  return view
}

beforeEach(() => {
  vi.clearAllMocks()
  setActivePinia(createPinia())
  // Set anew for each test, because some replace it and `clearAllMocks` forgets calls but not
  // necessarily implementations.
  vi.mocked(sendPicture).mockImplementation(async (file) => {
    if (file === 'large') throw refusal
    if (file === 'lost') throw { code: -1, reason: 'network' }
    if (file === 'nowhere') throw { code: 200, statusCode: 200 }
    return { id: String(file), path: `/stored/${String(file)}` }
  })
})

it('goes on after a failure, says why, and sends again what the network lost', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['a', 'large', 'lost', 'b'].map(picked))
  const view = show([])
  await view.get('.add').trigger('click')
  await flushPromises()
  expect(view.emitted('returnPath')?.at(-1)).toEqual([['/stored/a', '/stored/b']])
  expect(vi.mocked(toast).mock.calls.flat()).toEqual(['图片不能超过20M', 'upload.offline'])

  // From here on each upload succeeds, so the retry can bring back "lost". It lands behind "b",
  // although it was picked before it.
  vi.mocked(sendPicture).mockResolvedValue({ id: '7', path: '/stored/found' })
  await view.get('[aria-label="upload.retry"]').trigger('click')
  await flushPromises()
  expect(view.emitted('returnPath')?.at(-1)).toEqual([['/stored/a', '/stored/b', '/stored/found']])
  expect(view.find('[aria-label="upload.retry"]').exists()).toBe(false)
})

it('takes no picture for stored that came back without an address', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['nowhere', 'b'].map(picked))
  const view = show([])
  await view.get('.add').trigger('click')
  await flushPromises()
  // A single event, with "b" alone, shows that the picture without an address was never passed on.
  expect(view.emitted('returnPath')).toEqual([[['/stored/b']]])
  expect(toast).toHaveBeenCalledWith('upload.unreadable')
})

it('keeps a picture whose second upload fails', async () => {
  // Both entries have the same `filePath`, so the failed one can't be told from the stored one by
  // its path; removing by path would take both.
  vi.mocked(chooseImages).mockResolvedValue(['twice', 'twice'].map(picked))
  vi.mocked(sendPicture).mockResolvedValueOnce({ id: '1', path: '/stored/1' }).mockRejectedValueOnce(refusal)
  const view = show([])
  await view.get('.add').trigger('click')
  await flushPromises()
  expect(view.props('showList')).toMatchObject([{ src: { path: '/stored/1' } }])
})

it('asks for as many as there is room for, takes no more, and says so', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['x', 'y', 'z'].map(picked))
  // `length` prevails over the `count` of 9: 5 places less 3 pictures leaves 2. The fake picker
  // returns three all the same, so "z" has to be dropped.
  const view = show(['1', '2', '3'].map(stored), { length: 5 })
  await view.get('.add').trigger('click')
  await flushPromises()
  expect(chooseImages).toHaveBeenCalledWith({ count: 2 })
  expect(view.props('showList')?.map(({ filePath }) => filePath)).toEqual(['1', '2', '3', 'x', 'y'])
  expect(toast).toHaveBeenCalledWith('upload.most')
  expect(view.find('.add').exists()).toBe(false)
})

// The second picture has no `src`, so its `filePath` is what the form is told. Without a yes there
// is no event at all.
it.each([
  [true, [{ key: 'licence', val: ['/stored/2'], type: 'delete' }]],
  [false, undefined],
])('removes a picture once that is confirmed: %s', async (isSure, told) => {
  vi.mocked(confirm).mockResolvedValue(isSure)
  const view = show([stored('1'), { filePath: '/stored/2' }], { formKey: 'licence' })
  await view.get('[aria-label="移除图片"]').trigger('click')
  await flushPromises()
  expect(view.emitted('returnPathByKey')?.[0]).toEqual(told)
})

it('leaves no picture behind whose upload was under way when it closed', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['a', 'slow'].map(picked))
  // The promise for "slow" never settles, which keeps that upload under way until the unmount.
  vi.mocked(sendPicture).mockImplementation((file) =>
    file === 'slow' ? new Promise(() => {}) : Promise.resolve({ id: 'a', path: '/stored/a' }),
  )
  let names: string[] = []
  const keep = (list: UploadItem[]) => {
    // Keeps the parent's latest list outside the component, so that it can still be read after the
    // unmount.
    names = list.map(({ filePath }) => filePath)
    void view.setProps({ showList: list })
  }
  const view = show([], { 'onUpdate:showList': keep })
  await view.get('.add').trigger('click')
  await flushPromises()
  expect(names).toEqual(['a', 'slow'])
  view.unmount()
  expect(names).toEqual(['a'])
})

it('takes a picture for stored only once the back-end has answered', async () => {
  vi.mocked(chooseImages).mockResolvedValue(['a'].map(picked))
  vi.mocked(sendPicture).mockImplementation((_, onProgress) => {
    // A progress of 100 only says that everything was sent. As the answer never comes, the shown
    // value must stay below 100, or the picture would look stored.
    onProgress?.(100)
    return new Promise(() => {})
  })
  const view = show([])
  await view.get('.add').trigger('click')
  await flushPromises()
  expect(view.props('showList')?.[0]?.progress).toBeLessThan(100)
})

/*
 * Checks that a poster exported without its scene is replaced once the picture loads after all.
 * The drawing and the export are mocked, so only the order of events and the resulting address
 * count.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { exportCanvas } from '@/kit/media'
import InvitePoster from './InvitePoster.vue'

vi.mock('@/kit/media', async (original) => ({ ...(await original<object>()), exportCanvas: vi.fn() }))
vi.mock('@/kit/media/drawElement')
// `String` hands each address back as it is, so no file is read.
vi.mock('@/kit/files', async (original) => ({ ...(await original<object>()), toDataUrl: String }))
vi.mock('@/community/ui/viewer')

it('is drawn anew when the scene comes that was missing', async () => {
  // Two exports are expected, in this order: the first after the error, the second after the late
  // load.
  vi.mocked(exportCanvas).mockResolvedValueOnce('/without.svg').mockResolvedValueOnce('/whole.svg')
  const poster = mount(InvitePoster, {
    props: {
      design: { id: '1', image: '/scene.svg', slogan: '' },
      ...{ nickname: '', code: 'R1', isCurrent: true },
    },
    global: { mocks: { $t: String } },
  })
  const saved = () => poster.get('.picture').attributes('src')
  await poster.get('.scene').trigger('error')
  await flushPromises()
  expect(saved()).toBe('/without.svg')

  await poster.get('.scene').trigger('load')
  await flushPromises()
  expect(saved()).toBe('/whole.svg')
})

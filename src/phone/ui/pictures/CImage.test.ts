/*
 * Follows the address in the `img` through failed loads, a returning network and a change of
 * `src`. Error events are triggered by hand, and `flushPromises` lets the lookup of the cached
 * file finish before the address is read.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { setNetworkStatus } from '@/kit/network'
import { CAR_MODEL } from '@/phone/core/carPicture'
import CImage from './CImage.vue'

// The lookup finds no cached file, so the tests expect the web addresses themselves.
vi.mock('@/phone/core/cachedFile', () => ({ getCachedFile: async () => null }))

it('shows the app’s own picture when the one for errors can’t be loaded either, until the network is back', async () => {
  const props = { src: 'https://web/red.png', errorImg: 'https://web/grey.png', showLoading: false }
  const image = mount(CImage, { props })
  const shown = () => image.get('img').attributes('src')
  await flushPromises()
  await image.get('img').trigger('error')
  expect(shown()).toBe('https://web/grey.png')
  await image.get('img').trigger('error')
  expect(shown()).toContain(CAR_MODEL)

  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  await flushPromises()
  expect(shown()).toBe('https://web/red.png')
})

it('doesn’t show the picture before in place of one that still downloads', async () => {
  const image = mount(CImage, { props: { src: 'https://web/red.png', showLoading: false } })
  await flushPromises()
  await image.setProps({ src: 'https://web/blue.png' })
  // This must be checked before the promises are flushed: the lookup for the blue picture is still
  // open, and the red one must already be gone.
  expect(image.find('img').exists()).toBe(false)
  await flushPromises()
  expect(image.get('img').attributes('src')).toBe('https://web/blue.png')
})

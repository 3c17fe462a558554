/*
 * Checks that an avatar falls back to the default picture after a load error and returns to its
 * own address once the network is connected. The error is triggered by hand; `nextTick` lets the
 * change reach the `img`.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { setNetworkStatus } from '@/kit/network'
import { DEFAULT_AVATAR } from './defaultAvatar'
import RiderAvatar from './RiderAvatar.vue'

it('shows the default picture for one that fails, and tries again when the network returns', async () => {
  const src = 'https://example.com/rider.png'
  const avatar = mount(RiderAvatar, { props: { src } })
  const shown = () => avatar.get('img').attributes('src')
  await avatar.get('img').trigger('error')
  expect(shown()).toBe(DEFAULT_AVATAR)

  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  await nextTick()
  expect(shown()).toBe(src)
})

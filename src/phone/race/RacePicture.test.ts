/*
 * Checks that a race picture gives way to its slot when loading fails, here the text `46`, and
 * that a report of a working network brings the image back without a new `src`.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { setNetworkStatus } from '@/kit/network'
import RacePicture from './RacePicture.vue'

it('shows its slot for a picture that fails, and tries again when the network returns', async () => {
  const picture = mount(RacePicture, { props: { src: '/static/rider.png' }, slots: { default: '46' } })
  await expect.poll(() => picture.find('img').exists()).toBe(true)
  expect(picture.text()).toBe('')
  await picture.get('img').trigger('error')
  expect(picture.find('img').exists()).toBe(false)
  expect(picture.text()).toBe('46')

  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  await nextTick()
  expect(picture.find('img').exists()).toBe(true)
})

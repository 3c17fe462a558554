/*
 * Checks that CarImg falls back to CAR_MODEL when its picture fails, and shows the given address
 * again once the phone reports a connection.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { setNetworkStatus } from '@/kit/network'
import { CAR_MODEL } from '@/phone/core/carPicture'
import CarImg from './CarImg.vue'

it('shows the default picture in place of one that can’t be loaded, until the network is back', async () => {
  const picture = mount(CarImg, { props: { src: '/red.png' } })
  await picture.trigger('error')
  expect(picture.attributes('src')).toBe(CAR_MODEL)

  setNetworkStatus({ isConnected: true, networkType: 'wifi' })
  // The restored address reaches the element only with the next render.
  await picture.vm.$nextTick()
  expect(picture.attributes('src')).toBe('/red.png')
})

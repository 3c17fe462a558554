/*
 * Checks that a picture that fails to load disappears without taking the close button with it.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { texts } from '@/kit/text'
import OfferPopup from './OfferPopup.vue'

it('leaves its box empty when the picture fails, and can still be closed', async () => {
  const popup = mount(OfferPopup, {
    props: { show: true, src: '/offer.png', label: 'Offer' },
    global: { plugins: [texts] },
  })
  // Queries anew at each call, so it tells whether the picture is there now.
  const picture = () => document.querySelector('.offer img')
  await expect.poll(picture).not.toBeNull()
  // The failure is dispatched by hand, so no real loading is involved.
  picture()?.dispatchEvent(new Event('error'))
  await nextTick()
  expect(picture()).toBeNull()
  document.querySelector<HTMLElement>('.offer + button')?.click()
  expect(popup.emitted('close')).toHaveLength(1)
})

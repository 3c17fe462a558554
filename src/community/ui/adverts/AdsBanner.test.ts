/*
 * Checks that tapping an advert both counts the tap and opens its link, without the second waiting
 * for the first.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { clickCensus } from '@/community/api/adverts'
import { openLink } from '../links'
import AdsBanner from './AdsBanner.vue'

vi.mock('@/community/api/adverts')
vi.mock('../links')

it('follows an advert at once, however slowly its taps are counted', async () => {
  // Never settles, so a handler that awaited the count before it opened the link would fail the
  // last expectation.
  vi.mocked(clickCensus).mockReturnValue(new Promise(() => {}))
  const link_url = { url: '/packageB/seckill/list', title: '', target: '' }
  const advert = { id: '3', type: 1, pic: 'a.png', pic_350_150: '', link_url, jump_page: '', jump_id: '' }
  const view = mount(AdsBanner, { props: { list: [{ ...advert, platform: [] }] } })
  await flushPromises()
  await view.get('.advert').trigger('click')
  expect(clickCensus).toHaveBeenCalledWith('3')
  expect(openLink).toHaveBeenCalledWith(link_url)
})

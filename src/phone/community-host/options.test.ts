/*
 * Checks what `getCommunityOptions` stores for the community: '12-345' is split into channel '12'
 * and board '345'.
 */
import { expect, it, vi } from 'vitest'
import { phoneStorage } from '@/kit/storage'
import { getCommunityOptions } from './options'

vi.mock('@/kit/pages')
vi.mock('@/phone/core/requestQuietly', () => ({
  // The second entry has no `distvalue`, so its channel is empty and it is dropped.
  requestQuietly: async () => ({
    data: [{ distvalue: '12-345', distname: 'Riding' }, { distname: 'Nowhere' }],
  }),
}))

it('hands the community its boards, without entries that name none', async () => {
  await getCommunityOptions()
  expect(phoneStorage.get('CommunityOptions')).toEqual({
    puslishFidConfig: [{ channel_id: '12', fid: '345', fname: 'Riding' }],
  })
})

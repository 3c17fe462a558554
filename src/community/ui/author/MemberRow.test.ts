/*
 * Mounts a row for a member without `fans` and checks that the nickname is its only text.
 */
import { mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readFollowUser } from '@/community/api/records/member'
import '../texts'
import MemberRow from './MemberRow.vue'

it('shows the picture that the list has, and no count of followers that it lacks', () => {
  // Overrides `fans` after the reader has run, so the count is missing whatever `readFollowUser`
  // puts there.
  const user = { ...readFollowUser({ uid: 7, nickname: '山野骑士', avatar: '/rider.png' }), fans: undefined }
  const row = mount(MemberRow, { props: { user }, global: { plugins: [texts, createPinia()] } })
  expect(row.html()).toContain('/rider.png')
  expect(row.text()).toBe('山野骑士')
})

/*
 * Mounts an author's details with two forms of `grade`: a `new_name` that starts with '6' must
 * show as 'Lv 6', an `icon` by its address.
 */
import { mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readFollowUser } from '@/community/api/records/member'
import '../texts'
import AgrUserInfo from './AgrUserInfo.vue'

it.each([
  [{ new_name: ['6', '骑士'] }, 'Lv 6'],
  [{ icon: '/level-6.png' }, '/level-6.png'],
])("shows an author's level, which comes as %j", (grade, shown) => {
  const post = { user: readFollowUser({ uid: 7, nickname: '山野骑士', grade }) }
  const info = mount(AgrUserInfo, { props: { post }, global: { plugins: [texts, createPinia()] } })
  // Searches the markup because a picture's address isn't part of the text.
  expect(info.html()).toContain(shown)
})

/*
 * Mounts CoverImages with a single picture that comes without a size, and checks that the label
 * for a long picture appears only after the picture has reported its measurements.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { reactive } from 'vue'
import { pictures } from '@/community/api/records/kinds'
import AgrImg from '../../pictures/AgrImg.vue'
import CoverImages from './CoverImages.vue'
import { GridLayout } from './pictureGrid'

it('takes the size of a single picture from the picture, where the back-end leaves it out', async () => {
  setActivePinia(createPinia())
  const view = mount(CoverImages, {
    props: { images: reactive(pictures(['/a.jpg'])), postType: GridLayout.shortPost },
    global: { mocks: { $t: String }, stubs: { AgrImg: true } },
  })
  expect(view.text()).toBe('')
  // The stub loads nothing, so the test emits the event itself. At 600 x 2400 the picture is four
  // times as tall as it is wide.
  view.getComponent(AgrImg).vm.$emit('load', { width: 600, height: 2400 })
  await view.vm.$nextTick()
  expect(view.text()).toBe('row.longPicture')
})

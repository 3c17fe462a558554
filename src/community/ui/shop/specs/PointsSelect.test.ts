/*
 * Mounts the plan list of a column with two prices and checks which touches leave it open.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { readColumnGoods } from '@/community/api/records/column'
import PointsSelect from './PointsSelect.vue'

it('folds its plans when something else is touched, so that they cover nothing', async () => {
  const { item } = readColumnGoods({
    price_project: { item: [{ amount: 129 }, { amount: 119 }] },
  }).price_project
  const view = mount(PointsSelect, {
    props: { list: item, current: 0 },
    global: { mocks: { $t: String } },
    attachTo: document.body,
  })
  await view.get('button').trigger('click')
  // A touch inside the list mustn't fold it, or a plan would vanish before its click arrives.
  await view.get('.plan').trigger('pointerdown')
  expect(view.find('.plans').exists()).toBe(true)

  // It bubbles, so listeners on the document hear it too.
  document.body.dispatchEvent(new Event('pointerdown', { bubbles: true }))
  await view.vm.$nextTick()
  expect(view.find('.plans').exists()).toBe(false)
})

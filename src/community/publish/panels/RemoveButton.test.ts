/*
 * Checks that quick clicks on three separately mounted buttons let only the first through, so the
 * guard must be shared between instances.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import RemoveButton from './RemoveButton.vue'

it('removes one row with a double tap, although the next one has moved up', async () => {
  const rows = [1, 2, 3].map((name) =>
    mount(RemoveButton, { props: { name: String(name) }, global: { plugins: [texts] } }),
  )
  for (const row of rows) await row.trigger('click')
  expect(rows.map((row) => row.emitted('click')?.length ?? 0)).toEqual([1, 0, 0])
})

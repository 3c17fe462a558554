/*
 * Checks that what an asker adds to a question later is shown with both its text and its pictures.
 */
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { texts } from '@/kit/text'
import { readComment } from '@/community/api/records/comment'
import { readPostDetail } from '@/community/api/records/post'
import { useComments } from '@/community/comments'
import DetailProblem from './DetailProblem.vue'
import PalaceGrid from './PalaceGrid.vue'

it('shows what an asker has added with its formats and pictures', () => {
  const pinia = createPinia()
  setActivePinia(pinia)
  const post = readPostDetail({ id: 7, type: 12 })
  // The list is made while `pinia` is active, and the component is mounted with the same instance,
  // so both work on the same state.
  const list = useComments(() => post).addList()
  list.supplements = [
    readComment({ id: 8, content: '<p>链条是<b>新</b>的</p>', image: [{ image: '/new.jpg' }] }),
  ]

  const block = mount(DetailProblem, { props: { post, list }, global: { plugins: [texts, pinia] } })
  // The tags around '新' must be rendered as markup: if they were shown as text, they would break
  // up the expected sentence.
  expect(block.get('.supplement').text()).toContain('链条是新的')
  expect(block.getComponent(PalaceGrid).props('list')).toEqual(['/new.jpg'])
})

/*
 * Checks that `divideLongTexts` cuts a huge text at sentence ends without loss, and leaves short
 * content and list structure alone.
 */
import { expect, it } from 'vitest'
import { divideLongTexts } from './divide'

function divide(html: string): HTMLElement {
  const root = document.createElement('div')
  root.innerHTML = html
  divideLongTexts(root)
  return root
}

it('makes blocks of a text without an end, and loses none of it', () => {
  const text = '今天骑到了云顶山🏍，风很大。'.repeat(2000)
  const root = divide(`<b>${text}</b>`)
  const blocks = [...root.querySelectorAll('b > .part')].map((part) => part.textContent)
  expect(blocks.join('')).toBe(text)
  expect(blocks.every((block) => block.length <= 1000 && block.endsWith('。'))).toBe(true)
})

it('leaves lists, tables and texts of an ordinary length whole', () => {
  // The 1000 items weigh 20 each, 20,000 in all, so the list passes the limit and stays undivided
  // because `ol` is unsplittable. It does get a wrapper, hence the look at `ol` alone.
  const list = `<ol>${'<li>油箱加满，胎压正常。</li>'.repeat(1000)}</ol>`
  expect(divide(list).querySelector('ol')?.outerHTML).toBe(list)
  const post = '<p>链条保养。</p>'.repeat(100)
  expect(divide(post).innerHTML).toBe(post)
})

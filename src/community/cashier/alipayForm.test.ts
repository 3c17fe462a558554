import { beforeEach, expect, it, vi } from 'vitest'
import { submitAlipayForm } from './alipayForm'

let sent: HTMLFormElement[]

beforeEach(() => {
  sent = []
  vi.spyOn(HTMLFormElement.prototype, 'submit').mockImplementation(function (this: HTMLFormElement) {
    sent.push(this)
  })
})

it('sends the latest order, and nothing of its markup but the fields', () => {
  for (const order of ['A1', 'A2']) {
    submitAlipayForm(`<form action="https://pay.example.com/" onsubmit="steal()">
      <input name="order" value="${order}"><img src="x" onerror="steal()"></form>`)
  }
  expect(sent.map((form) => new FormData(form).get('order'))).toEqual(['A1', 'A2'])
  expect(document.body.innerHTML).not.toContain('steal')
})

it.each(['', '<form action="javascript:steal()"></form>', '<form action="http://pay.example.com/"></form>'])(
  'sends nothing for "%s"',
  (html) => {
    expect(submitAlipayForm(html)).toBe(false)
    expect(sent).toEqual([])
  },
)

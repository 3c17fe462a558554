/*
 * Pastes a long post with pictures into the editor, then types into it and returns a middle value
 * of the times per keystroke. Pasting and decoding come first and aren't timed.
 */
import { openPage } from '../journeys/openPage'
import type { Bench } from './bench'

const KEYSTROKES = 20

export default [
  {
    name: 'A keystroke in a post of 10,000 characters and nine pictures, until its frame',
    limit: 50,
    async run({ page, sandbox }) {
      await openPage(page, sandbox, { app: 'community', route: 'user/publish/publish' })
      const body = page.getByRole('textbox', { name: '请输入正文' })
      // Ten characters, ten times, in 100 paragraphs make the 10,000; the first nine paragraphs
      // are each followed by a picture.
      const paragraphs = Array.from({ length: 100 }, (_, index) => {
        const picture = index < 9 ? `<img src="${sandbox.url}/sandbox/pictures/scene-dawn-${index}.svg">` : ''
        return `<p>${'山里的风比城里的甜，'.repeat(10)}</p>${picture}`
      })
      await body.focus()
      const times = await body.evaluate(
        async (field, { html, count }) => {
          const clipboardData = new DataTransfer()
          clipboardData.setData('text/html', html)
          // A scripted paste event inserts nothing by itself. The text appears only if the editor
          // handles the event, hence the check of its length below.
          field.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
          await Promise.all([...field.querySelectorAll('img')].map((picture) => picture.decode()))
          if (field.textContent.length < 10_000) throw new Error('The text was not pasted.')

          const taken: number[] = []
          while (taken.length < count) {
            const begun = performance.now()
            document.execCommand('insertText', false, '风')
            await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
            taken.push(performance.now() - begun)
          }
          return taken
        },
        { html: paragraphs.join(''), count: KEYSTROKES },
      )
      // With 20 times this is index 10, the upper of the two in the middle.
      return times.toSorted((one, other) => one - other)[KEYSTROKES / 2] ?? Infinity
    },
  },
] satisfies Bench[]

/*
 * Times the opening of a very long chat and measures how far its messages jump when others are
 * added. Each bench hands `prepare` to `openPage` to fill the sandbox's world, then lets the page
 * come to rest before it measures. The first bench starts from a row that shows the latest
 * message, the others open the chat itself with `PARTNER` as its query.
 */
import { openPage } from '../journeys/openPage'
import { atRest } from '../journeys/rest'
import { chatBetween, conversationsOf } from '../sandbox/world/community/chats'
import { members } from '../sandbox/world/community/members'
import type { Scene } from '../sandbox/examples'
import type { Bench } from './bench'

const MESSAGE_COUNT = 2000
const PARTNER = { id: 'im200005', uid: 200005, uname: '阿泽' }

function prepare({ world, rider }: Scene): void {
  const [own, partner] = [members(world).of(rider), members(world).byId(PARTNER.uid)]
  if (!partner) throw new Error('The partner is missing')
  const chat = chatBetween(world, own, partner)
  for (let count = 1; count <= MESSAGE_COUNT; count++) {
    // One to four repeats by turns, so the messages differ in length: number 3 has four, number 4
    // has one.
    const content = `第 ${count} 条：${'前方连续弯道[Smiling]'.repeat(1 + (count % 4))}`
    // Message 2000 gets the present time and message 1 a time 1,999,000 ms earlier, so times rise
    // with the numbers.
    const time = world.now - (MESSAGE_COUNT - count) * 1000
    chat.add({ sender: count % 3 ? partner : own, kind: 'text', content, key: '', time })
  }
}

export default [
  {
    name: 'Chat of 2,000 messages, from the tap to its end',
    limit: 300,
    async run({ page, sandbox }) {
      await openPage(page, sandbox, { app: 'community', route: 'packageA/im/index', example: { prepare } })
      const row = page.getByRole('button', { name: `第 ${MESSAGE_COUNT} 条` })
      await row.waitFor()
      await atRest(page)
      return row.evaluate(async (button: HTMLElement, last) => {
        const begun = performance.now()
        button.click()
        while (!document.querySelector('[role=log]')?.textContent.includes(last))
          await new Promise(requestAnimationFrame)
        // Frame callbacks run before the paint and this timeout after them, so the work of that
        // frame counts too.
        await new Promise((resolve) => setTimeout(resolve))
        return performance.now() - begun
      }, `第 ${MESSAGE_COUNT} 条`)
    },
  },
  {
    name: 'Chat, the shift of what is read over ten older pages',
    limit: 1,
    unit: 'px',
    async run({ page, sandbox }) {
      const example = { prepare, query: PARTNER }
      await openPage(page, sandbox, { app: 'community', route: 'packageA/im/chat', example })
      await page.getByRole('log').waitFor()
      await atRest(page)
      return page.getByRole('log').evaluate(async (log) => {
        let shiftPx = 0
        for (let round = 0; round < 10; round++) {
          const read = log.querySelector('.sent')
          // Positions in this log count down from 0 at its end, so the top is negative. The
          // browser stops at the top if the value goes beyond it.
          log.scrollTop = -log.scrollHeight
          const before = read?.getBoundingClientRect().top ?? NaN
          // Older messages are in once another sent one comes first. `before` is read after the
          // jump to the top, so the jump itself isn't counted as a shift.
          while (log.querySelector('.sent') === read) await new Promise(requestAnimationFrame)
          shiftPx = Math.max(shiftPx, Math.abs((read?.getBoundingClientRect().top ?? NaN) - before))
        }
        return shiftPx
      })
    },
  },
  {
    name: 'Chat, the shift of what is read when a message arrives',
    limit: 1,
    unit: 'px',
    async run({ page, sandbox }) {
      const example = { prepare, query: PARTNER }
      await openPage(page, sandbox, { app: 'community', route: 'packageA/im/chat', example })
      await page.getByRole('log').evaluate((log) => (log.scrollTop = -600))
      await atRest(page)
      const top = () => page.getByText('第 1990 条').evaluate((text) => text.getBoundingClientRect().top)
      const before = await top()
      const { world } = sandbox
      const sender = members(world).byId(PARTNER.uid)
      const [latest] = sender ? conversationsOf(world, sender) : []
      // Without a sender nothing is added, and the wait below runs into its timeout.
      if (sender) latest?.chat.add({ sender, kind: 'text', content: '到了', key: '', time: world.now })
      await page.getByText('到了').waitFor()
      return Math.abs((await top()) - before)
    },
  },
] satisfies Bench[]

/*
 * Enters a hunt through a stubbed `fetch` that records the first entry but loses its answer, then
 * tries again once the network is back. The second try must end in success without a second
 * request key reaching the back-end, as that would count as another entry.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { toast } from '@/kit/feedback'
import { useHunt } from './useHunt'
import '../texts'

vi.mock('@/kit/feedback', () => ({ confirm: async () => true, toast: vi.fn() }))
vi.mock('../validId', () => ({ onLoadWithId: () => {} }))
vi.mock('@/community/ui/share/pageShare', () => ({ usePageShare: () => {} }))

/**
 * The body breaks off in the middle, so reading it as JSON fails.
 */
const lost = () => new Response('{"code":200,"da')
const ok = (data: unknown) => Response.json({ code: 200, msg: 'ok', data })

it.each([
  ['its price has changed', 35],
  ['the own numbers have never loaded', 30],
])('enters once after a lost answer, although %s', async (_, laterScore) => {
  setActivePinia(createPinia())
  // The entries as the back-end knows them. Repeating a key adds nothing to the set, while a fresh
  // key would make its size 2.
  const keys = new Set<string | null>()
  let [score, isUp] = [30, true]
  vi.stubGlobal('fetch', async (address: string) => {
    const { pathname, searchParams } = new URL(address)
    const isEntry = pathname.endsWith('/join')
    if (isEntry) {
      // The network fails with the first answer.
      isUp = keys.size > 0
      keys.add(searchParams.get('request_key'))
    }
    // The key has been recorded by now, so the entry counts although its answer is lost. Other
    // requests fail as well until the test sets `isUp` again.
    if (!isUp) return lost()
    if (isEntry) return ok(null)
    return ok(pathname.endsWith('/numbers') ? [...keys].map((num) => ({ num })) : { id: 83, score })
  })
  const { hunt, join } = useHunt('83')
  await hunt.reload()
  await join()
  isUp = true
  score = laterScore
  await hunt.reload()
  await join()

  expect(toast).toHaveBeenLastCalledWith('参与成功')
  expect(keys.size).toBe(1)
})

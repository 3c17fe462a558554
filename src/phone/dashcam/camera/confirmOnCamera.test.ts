/*
 * Runs the question through pairs of network names, read before and after the answer, and checks
 * its warning and whether the change may go ahead. The mocked dialog agrees each time, so the
 * names alone decide.
 */
import { expect, test, vi } from 'vitest'
import { confirm } from '@/kit/feedback'
import { useDvrStore } from '../store'
import { givePlugin, SERVER, useNewPhone } from '../testPlugin'
import { confirmOnCamera } from './confirmOnCamera'

vi.mock('@/kit/feedback', () => ({ confirm: vi.fn(async () => true) }))

useNewPhone()

test.each([
  ['A', 'A', 'A', /^Delete\?$/, true],
  ['A', 'B', 'B', /B，不是 A.*\n\nDelete\?$/, true],
  ['A', '', '', /无法读取.*A。\n\nDelete\?$/, true],
  ['', 'B', 'B', /B\n\nDelete\?$/, true],
  ['A', 'A', 'B', /^Delete\?$/, false],
  ['A', '', 'B', /无法读取/, false],
  ['A', 'B', 'A', /B，不是 A/, false],
  ['A', 'A', '', /^Delete\?$/, false],
  ['A', '', 'A', /无法读取/, true],
])(
  'the camera "%s" is known, the phone on "%s" and then on "%s"',
  async (ssid, before, after, text, isDone) => {
    useDvrStore().setSession({ ssid, serverUrl: SERVER })
    // Each read takes the next name. A first read that fails is made good by a second that gives
    // the known camera, as with '' and then A.
    const names = [before, after]
    givePlugin({ getCurrentSsid: () => ({ ssid: names.shift() }) })
    const [outcome] = await Promise.allSettled([confirmOnCamera({ content: 'Delete?' })])
    expect(confirm).toHaveBeenLastCalledWith({ content: expect.stringMatching(text) })
    expect(outcome.status).toBe(isDone ? 'fulfilled' : 'rejected')
  },
)

/*
 * Follows a move from its start to the return from the board picker. The page hooks are mocked, so
 * the test itself writes the picked board to the store and then runs the callbacks that were
 * registered for the page showing again.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { confirm } from '@/kit/feedback'
import { onShow } from '@/kit/pages'
import { transferForum } from '@/community/api/boards'
import { readPost } from '@/community/api/records/post'
import { usePickedBoard } from '@/community/store'
import { useMovePost } from './moderation'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages/hooks')
vi.mock('@/community/api/boards')
vi.mock('@/community/core/routes')

it.each([
  { picked: '350', isConfirmed: true, isMoved: true },
  { picked: '350', isConfirmed: false, isMoved: false },
  { picked: '', isConfirmed: true, isMoved: false },
])(
  'moves a post once, to a board that was picked and confirmed: %j',
  async ({ picked, isConfirmed, isMoved }) => {
    // Callbacks left by an earlier case would otherwise run again below.
    vi.clearAllMocks()
    setActivePinia(createPinia())
    vi.mocked(confirm).mockResolvedValue(isConfirmed)
    const post = readPost({ id: 7, fid: 345 })
    // A page may hold several sheets; only the one that began the move ends it.
    useMovePost(vi.fn())
    await useMovePost(vi.fn())(post)

    usePickedBoard().updateMoveForum({ fid: picked, fname: '安全驾驶' })
    for (const [show] of vi.mocked(onShow).mock.calls) await show()

    // Both sheets' callbacks have run, so a single call shows that the idle one did nothing.
    expect(vi.mocked(transferForum).mock.calls).toEqual(isMoved ? [[{ id: picked, tid: '7' }]] : [])
    // The pick is cleared even when the move is refused, so it can't leak into the next one.
    expect(usePickedBoard().moveForum.fid).toBe('')
  },
)

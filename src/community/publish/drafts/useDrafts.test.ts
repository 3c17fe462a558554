/*
 * Checks how the list of drafts keeps track of the kind it shows, apart from the place of its tab.
 * One test changes the offered tabs after loading, the other watches the mark while the tabs are
 * searched.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, it, vi } from 'vitest'
import { choose } from '@/kit/feedback'
import { draftDelete, getTypeDraftList } from '@/community/api/publishing'
import { deleteQuestionnaire } from '@/community/api/questionnaires'
import { readDraft } from '@/community/api/records/post'
import { type Kind, kinds } from '../kinds'
import { useDrafts } from './useDrafts'

vi.mock('@/kit/feedback')
vi.mock('@/kit/pages')
vi.mock('@/community/api/publishing')
vi.mock('@/community/api/questionnaires')

it('deletes a draft as what it is, although its tab has moved since the list has loaded', async () => {
  setActivePinia(createPinia())
  // 0 is the place of the only entry, the deletion; undefined would mean that nothing was chosen.
  vi.mocked(choose).mockResolvedValue(0)
  vi.mocked(getTypeDraftList)
    .mockResolvedValueOnce([readDraft({ id: 7 })])
    .mockResolvedValue([])
  // With no tabs yet, `start('weibo')` falls back on the kind of that name. Later place 0 belongs
  // to the questionnaires, and deleting by place would call the wrong request.
  let offered: Kind[] = []
  const drafts = useDrafts({ offered: () => offered, goTo: vi.fn() })
  await drafts.start('weibo')
  // The member's rights arrive.
  offered = [kinds.question, kinds.weibo]
  await drafts.delDraft(readDraft({ id: 7 }))

  expect(getTypeDraftList).toHaveBeenCalledWith(expect.objectContaining({ type: 'weibo' }))
  expect(draftDelete).toHaveBeenCalledWith({ id: '7' })
  expect(deleteQuestionnaire).not.toHaveBeenCalled()
})

it('marks the first tab until it has found the one that holds a draft', async () => {
  setActivePinia(createPinia())
  const drafts = useDrafts({ offered: () => [kinds.post, kinds.weibo, kinds.video], goTo: vi.fn() })
  const marks: number[] = []
  // Notes the marked tab at the moment of each request, so a mark that moves during the search
  // would show up.
  vi.mocked(getTypeDraftList).mockImplementation(async ({ type }) => {
    marks.push(drafts.tabs.index)
    return type === 'video' ? [readDraft({ id: 7 })] : []
  })
  await drafts.start()
  // Three requests go out while tab 0 is marked; the third finds a draft, and only then does the
  // mark move to 2.
  expect([...marks, drafts.tabs.index]).toEqual([0, 0, 0, 2])
})

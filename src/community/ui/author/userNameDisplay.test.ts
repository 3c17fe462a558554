/*
 * Checks which names, positions and settings are shown under different settings of the site. Each
 * test starts with a fresh Pinia, and `setOrganisation` fills the store from which the naming
 * functions read their mode. `showPubilsh` takes all it needs as arguments instead.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it } from 'vitest'
import { useInit } from '@/community/store'
import { cycleNickname, displayName, getAtList, getItem, showPubilsh, userPosition } from './userNameDisplay'

const setOrganisation = (
  organization_show_nickname?: number,
  organization_show_post = 0,
  open_list: string[] = [],
) =>
  useInit().setInitConfig({
    organization_set_data: { organization_show_nickname, organization_show_post },
    open_list,
  })

beforeEach(() => setActivePinia(createPinia()))

const shown = { nickname: '山野', real_name: '张野', is_show_dep: true }

// Mode 1 joins '山野' and '(张野)', while mode 0 leaves the nickname out and gives '张野' alone. Without
// a real name, or with a hidden identity, the nickname remains.
it.each([
  [0, 0, shown, '张野'],
  [1, 0, shown, '山野(张野)'],
  [1, 0, { ...shown, real_name: '' }, '山野'],
  [2, 0, shown, '山野'],
  [undefined, 0, shown, '山野(张野)'],
  [0, 0, { ...shown, real_name: '' }, '山野'],
  [0, 0, { ...shown, is_show_dep: false }, '山野'],
  [1, 7, shown, '山野'],
  [0, 7, shown, ''],
])('names in mode %s an author with anonymity %s', (mode, nameless_id, user, name) => {
  setOrganisation(mode)
  expect(cycleNickname({ nameless_id, user }).newName).toBe(name)
})

// In mode 0 `cycleNickname` gives this author an empty name, so `displayName` has to fall back to
// the nickname.
it('leaves no anonymous author without a name', () => {
  setOrganisation(0)
  expect(displayName({ nameless_id: 7, user: { ...shown, nickname: '匿名骑士' } })).toBe('匿名骑士')
})

// A position needs the feature, the site's setting and a shown identity; otherwise the
// certification takes its place. The leading space goes away with `inline`.
it.each([
  [1, ['company_weixin'], undefined, ' 领队'],
  [1, ['company_weixin'], 1, '领队'],
  [0, ['company_weixin'], undefined, ' 认证技师'],
  [1, [], 1, '认证技师'],
] as const)('shows a position only where the site does (%s, %s)', (post, features, inline, line) => {
  setOrganisation(1, post, [...features])
  expect(userPosition(true, '领队', '认证技师', inline)).toBe(line)
})

// `getItem` passes `inline` for replies at any depth, so only the top comment's title starts with
// a space.
it('names the writers of replies to replies', () => {
  setOrganisation(1)
  const user = { ...shown, rztx: '技师' }
  const deepest = { user }
  const comments = [{ user, comment: [{ user, comment: [deepest] }] }]
  getItem(comments)
  expect(comments[0]).toMatchObject({ newName: '山野(张野)', newUserPosition: ' 技师' })
  expect(deepest).toMatchObject({ newName: '山野(张野)', newUserPosition: '技师' })
})

it('names those who are mentioned', () => {
  setOrganisation(0)
  const names = getAtList([{ nickname: '小林' }, { nickname: '山野', real_name: '张野' }])
  expect(names.map(({ newName }) => newName)).toEqual(['小林', '张野'])
})

// With a shown identity, `at_friend` counts only if there is an organisation. `nameless_comment`
// counts only while comments are open.
it.each([
  [{ at_friend: true }, true, false, false, false],
  [{ at_friend: true }, true, false, true, true],
  [{ nameless_comment: true }, false, false, false, true],
  [{ nameless_comment: true }, false, true, false, false],
])('offers further settings for %s', (power, is_show_dep, isClosed, hasOrganisation, isOffered) => {
  expect(showPubilsh(power, { is_show_dep }, true, isClosed, hasOrganisation)).toBe(isOffered)
})

/*
 * Runs the team store against a mocked API. Each test starts in team t1 with four members, of whom
 * "c" leads. The tests cover the order of members, the identity of the profile list, failed or
 * empty changes, and a refresh that ends after the team was left.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, it, vi } from 'vitest'
import { bus } from '@/kit/bus'
import { UserUtil } from '@/phone/core/http'
import * as api from './api'
import { NO_TEAM, readMember, readTeam, type TeamData } from './model'
import { useTeamRideStore } from './store'

vi.mock('./api')

const team = readTeam({ uuid: 't1', teamName: '晨骑', teamPwd: '123456' })
let store: ReturnType<typeof useTeamRideStore>

beforeEach(async () => {
  // `change` compares the user before and after its request; undefined both times counts as the
  // same rider.
  vi.spyOn(UserUtil, 'get').mockReturnValue(undefined)
  setActivePinia(createPinia())
  store = useTeamRideStore()
  vi.mocked(api.joinTeam).mockResolvedValue(team)
  vi.mocked(api.exitTeam).mockResolvedValue({ code: 200, message: '', data: null })
  vi.mocked(api.getTeamMemberDetail).mockResolvedValue(
    ['a', 'b', 'c', 'd'].map((memberId) => readMember({ memberId, isLeader: Number(memberId === 'c') })),
  )
  // Must come first, as entering a team with a new `uuid` empties the member list.
  await store.joinTeam('123456')
  await store.getTeamMemberDetail()
})

it('lists the leader first and the others as they came', () => {
  expect(store.teamNumbers.map(({ memberId }) => memberId)).toEqual(['c', 'a', 'b', 'd'])
})

it('keeps the profiles while members only ride on, and follows who comes, goes or changes', async () => {
  async function refresh(ids: string[], fields: object = {}) {
    const members = ids.map((memberId) => readMember({ memberId, ...fields }))
    vi.mocked(api.getTeamMemberDetail).mockResolvedValue(members)
    await store.getTeamMemberDetail()
    return store.profiles
  }
  const before = await refresh(['a', 'b'])
  // `toBe` checks for the very same list, not an equal one: only the longitude changed.
  expect(await refresh(['a', 'b'], { lng: 120 })).toBe(before)
  expect(store.teamNumbers[0]?.lng).toBe(120)
  expect(await refresh(['a', 'e'])).toMatchObject([{ memberId: 'a' }, { memberId: 'e' }])
  for (const change of [{ nickName: '阿峰' }, { userImg: 'new.png' }, { isLeader: true }]) {
    // Goes back to the plain member, so that each change is compared with an unchanged profile.
    await refresh(['a'])
    expect(await refresh(['a'], change)).toMatchObject([change])
  }
})

it('keeps the team after a response without one, and after a failed exit', async () => {
  // `NO_TEAM` has an empty `uuid`, at which `change` returns before it touches the state.
  vi.mocked(api.updateTeam).mockResolvedValue(NO_TEAM)
  vi.mocked(api.exitTeam).mockRejectedValue({ code: 300, message: 'offline' })
  await store.updateTeam({ teamName: 'x', teamPwd: 'y' })
  await expect(store.exitTeam()).rejects.toMatchObject({ message: 'offline' })
  expect([store.teamData, store.teamNumbers.length]).toEqual([team, 4])
})

it.each([
  ['leaving', () => store.exitTeam()],
  ['logging out', () => bus.emit('USER_LOGIN_OUT', undefined)],
])('forgets the team on %s, even if a refresh still brings it', async (_, end) => {
  // Takes over the promise's `resolve`, so that the response can be held back until the team has
  // been left.
  let respond = (_: TeamData): void => {}
  vi.mocked(api.getRidingTeamInfo).mockReturnValue(new Promise((resolve) => (respond = resolve)))
  // Starts before `end`, and so remembers the count of changes that the reset then raises. The
  // late team no longer matches it and is dropped, hence the undefined.
  const refresh = store.getRidingTeamInfo()
  await end()
  respond(team)
  expect([await refresh, store.teamData, store.teamNumbers]).toEqual([undefined, NO_TEAM, []])
})

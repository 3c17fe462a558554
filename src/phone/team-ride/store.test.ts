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
  vi.spyOn(UserUtil, 'get').mockReturnValue(undefined)
  setActivePinia(createPinia())
  store = useTeamRideStore()
  vi.mocked(api.joinTeam).mockResolvedValue(team)
  vi.mocked(api.exitTeam).mockResolvedValue({ code: 200, message: '', data: null })
  vi.mocked(api.getTeamMemberDetail).mockResolvedValue(
    ['a', 'b', 'c', 'd'].map((memberId) => readMember({ memberId, isLeader: Number(memberId === 'c') })),
  )
  await store.joinTeam('123456')
  await store.getTeamMemberDetail()
})

it('lists the leader first and the others as they came', () => {
  expect(store.teamNumbers.map(({ memberId }) => memberId)).toEqual(['c', 'a', 'b', 'd'])
})

it('moves known members in place, and follows who comes and goes', async () => {
  async function refresh(ids: string[], lng: number) {
    vi.mocked(api.getTeamMemberDetail).mockResolvedValue(ids.map((memberId) => readMember({ memberId, lng })))
    await store.getTeamMemberDetail()
    return store.teamNumbers
  }
  const before = store.teamNumbers
  expect(await refresh(['c', 'a', 'b', 'd'], 120)).toBe(before)
  expect(before[0]).toMatchObject({ lng: 120, isLeader: false })
  expect((await refresh(['c', 'a', 'b', 'e'], 121)).map(({ memberId }) => memberId).join('')).toBe('cabe')
  expect(await refresh(['c'], 121)).toHaveLength(1)
})

it('keeps the team after a response without one, and after a failed exit', async () => {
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
  let respond = (_: TeamData): void => {}
  vi.mocked(api.getRidingTeamInfo).mockReturnValue(new Promise((resolve) => (respond = resolve)))
  const refresh = store.getRidingTeamInfo()
  await end()
  respond(team)
  expect([await refresh, store.teamData, store.teamNumbers]).toEqual([undefined, NO_TEAM, []])
})

/*
 * Sends the team requests and turns their responses into the records of `model.ts`. Changes go
 * through `settle` together with an `isDone` check, which looks the team or its members up when an
 * answer was lost. Those look-ups are the same quiet requests that the store uses for refreshing,
 * and they reuse their encrypted body while the id stays the same. The search for destinations
 * uses the map service instead.
 */
import { asRecord, asRecords } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { settle } from '@/kit/state'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, request, rowsOf, UserUtil } from '@/phone/core/http'
import { buildRsaParamBody } from '@/phone/core/http/rsa'
import { getInputTips } from '@/phone/core/mapService'
import { settings } from '@/phone/core/settings'
import { type Destination, NO_TEAM, readMember, readTeam, type TeamData, type TeamFields } from './model'

const post = (url: string, data: object) => request({ method: 'POST', url, data })

const getOwnTeam = () => getRidingTeamInfo(UserUtil.get()?.userId)

/** Resolves with the team as it is stored. After a lost answer, `isDone` tells from the rider's own team what became of it. */
async function changeTeam(
  name: string,
  url: string,
  data: object,
  isDone: (own: TeamData) => boolean,
): Promise<TeamData> {
  // Filled by `isDone`, so that a change confirmed by the look-up can still resolve with a team,
  // though `send` brought none.
  let own = NO_TEAM
  const changed = await settle({
    name,
    send: () => post(url, data).then(dataOf(readTeam)),
    async isDone() {
      own = await getOwnTeam()
      return isDone(own)
    },
  })
  return changed ?? own
}

/**
 * Belonging to any team afterwards counts as having entered, since a new team's `uuid` can't be
 * known beforehand.
 */
const enterTeam = (url: string, data: object) =>
  changeTeam('enter-team', url, data, ({ uuid }) => uuid !== '')

export const createTeam = (fields: TeamFields) => enterTeam(BaseUrl.createTeam, fields)

export const joinTeam = (teamPwd: string) => enterTeam(BaseUrl.joinTeam, { teamPwd })

/**
 * Done only if each edited field is stored exactly as sent: with `teamName` "x" sent and "w"
 * stored, the edit did not arrive. The comparison is strict, so a number must not be sent as text.
 */
const editTeam = (url: string, edited: Partial<TeamData>) =>
  changeTeam(`edit-team:${edited.uuid}`, url, edited, (own) =>
    Object.entries(edited).every(([field, value]) => asRecord(own)[field] === value),
  )

export const updateTeam = (uuid: string, fields: TeamFields) =>
  editTeam(BaseUrl.updateTeam, { uuid, ...fields })

export const setDestination = (uuid: string, destination: Destination) =>
  editTeam(BaseUrl.setDestination, { uuid, ...destination })

/**
 * An empty `uuid` in the rider's own team means that they have left.
 */
export const exitTeam = (teamUuid: string) =>
  settle({
    name: 'exit-team',
    send: () => post(BaseUrl.exitTeam, { teamUuid }),
    isDone: async () => (await getOwnTeam()).uuid === '',
    byAnyone: true,
  })

/**
 * The name holds both ids, so removals of different members have different names. A lost answer
 * counts as success once the team's list lacks the member.
 */
export const deleteTeamMember = (teamUuid: string, memberId: string) =>
  settle({
    name: `remove-member:${teamUuid}:${memberId}`,
    send: () => post(BaseUrl.deleteTeamMember, { teamUuid, memberId }),
    isDone: async () => !(await getTeamMemberDetail(teamUuid)).some((member) => member.memberId === memberId),
  })

/** A polled request sends the same id every time, and an id is no secret, so its body is encrypted once. */
function polledBody(field: string): (id?: string) => object {
  // Holds one body, for the last id only: the ids t1, t1, t2 encrypt twice, and a return to t1
  // would encrypt again.
  let latest: { id?: string; body: object } | undefined
  return (id) => {
    const plain = { [field]: id }
    if (!settings.encryptRequests) return plain
    if (!latest || latest.id !== id) latest = { id, body: { ...buildRsaParamBody(plain), __encrypted: true } }
    return latest.body
  }
}

/**
 * Created once for the module, because the body is remembered in each function's closure. Calling
 * `polledBody` per request would encrypt every time.
 */
const riderBody = polledBody('memberId')
const teamBody = polledBody('teamUuid')

export const getRidingTeamInfo = (memberId?: string) =>
  requestQuietly('POST', BaseUrl.getRidingTeamInfo, riderBody(memberId)).then(dataOf(readTeam))

export const getTeamMemberDetail = (teamUuid: string) =>
  requestQuietly('POST', BaseUrl.getTeamMemberDetail, teamBody(teamUuid)).then(rowsOf(readMember))

const readTip = record({ id: text, name: text, district: text, location: text })

/** The places that match a text and have a position. */
export async function searchDestinations(keywords: string) {
  const { data } = await getInputTips(keywords)
  return asRecords(data.tips)
    .map(readTip)
    .filter(({ location }) => location)
    .map(({ id, name, district, location }) => {
      // Longitude comes first: "120.1,30.2" gives `lng` 120.1 and `lat` 30.2.
      const [lng = 0, lat = 0] = location.split(',').map(Number)
      return { id, name, district, destination: { lng, lat, addressName: `${district} ${name}` } }
    })
}

import { asRecords } from '@/kit/data'
import { record, text } from '@/kit/fields'
import { requestQuietly } from '@/phone/core/requestQuietly'
import { BaseUrl } from '@/phone/core/baseUrl'
import { dataOf, request, rowsOf } from '@/phone/core/http'
import { getInputTips } from '@/phone/core/mapService'
import { type Destination, readMember, readTeam, type TeamFields } from './model'

const post = (url: string, data: object) => request({ method: 'POST', url, data })

export const createTeam = (fields: TeamFields) => post(BaseUrl.createTeam, fields).then(dataOf(readTeam))

export const joinTeam = (teamPwd: string) => post(BaseUrl.joinTeam, { teamPwd }).then(dataOf(readTeam))

export const updateTeam = (uuid: string, fields: TeamFields) =>
  post(BaseUrl.updateTeam, { uuid, ...fields }).then(dataOf(readTeam))

export const setDestination = (uuid: string, destination: Destination) =>
  post(BaseUrl.setDestination, { uuid, ...destination }).then(dataOf(readTeam))

export const exitTeam = (teamUuid: string) => post(BaseUrl.exitTeam, { teamUuid })

export const deleteTeamMember = (teamUuid: string, memberId: string) =>
  post(BaseUrl.deleteTeamMember, { teamUuid, memberId })

export const getRidingTeamInfo = (memberId?: string) =>
  requestQuietly('POST', BaseUrl.getRidingTeamInfo, { memberId }).then(dataOf(readTeam))

export const getTeamMemberDetail = (teamUuid: string) =>
  requestQuietly('POST', BaseUrl.getTeamMemberDetail, { teamUuid }).then(rowsOf(readMember))

const readTip = record({ id: text, name: text, district: text, location: text })

/** The places that match a text and have a position. */
export async function searchDestinations(keywords: string) {
  const { data } = await getInputTips(keywords)
  return asRecords(data.tips)
    .map(readTip)
    .filter(({ location }) => location)
    .map(({ id, name, district, location }) => {
      const [lng = 0, lat = 0] = location.split(',').map(Number)
      return { id, name, district, destination: { lng, lat, addressName: `${district} ${name}` } }
    })
}

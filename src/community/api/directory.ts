/*
 * Looks up departments, units and members by posting a query to the back-end and turning the reply
 * into typed data. `dataOf` hands a reply's data to a reader and `rowsOf` does so for a list.
 * Member rows go through `readFollowUser` wherever they come from, so the pages get one member
 * shape. Nothing is kept between calls here.
 */
import { asRecord, asRecords } from '@/kit/data'
import { number, record, records, text } from '@/kit/fields'
import { dataOf, http, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery } from './arguments'
import { type FollowUserRow, readFollowUser } from './records/member'

// Finding people: by department, unit, school or name.

const departments = records({ id: text, name: siteWord })

/**
 * `page` and `row` go out once, in the single request that brings both the sub-departments and the
 * members.
 */
export interface DepartmentQuery extends PageQuery {
  /** 0 is the root department. */
  id: Id
  keyword?: string
}

/** A department's sub-departments and its direct members. */
export const get_user_department = ({ id, keyword, page, row }: DepartmentQuery) =>
  http.post('/agapi/user/get_user_department', { id, keyword, page, row }).then(
    dataOf(({ department, user }) => ({
      department: departments(department),
      user: asRecords(user).map(readFollowUser),
    })),
  )

/**
 * One entry of the object in the reply's first row; later rows are ignored. `{ A: [m1, m2], B:
 * [m3] }` becomes two groups, with two members and one. `Object.entries` sets the order, so
 * integer-like keys would come first, ascending.
 */
export interface MemberGroup {
  heading: string
  members: FollowUserRow[]
}

/** Members that can be picked, under the headings that the back-end has chosen. */
export const get_assign_user_data = ({
  uid,
  page,
  row,
  nickname,
}: PageQuery & { uid: Id; nickname?: string }) =>
  http
    .post('/agapi/user/get_assign_user_data', { uid, page, row, nickname })
    .then(rowsOf((groups) => groups))
    .then(([groups]): MemberGroup[] =>
      Object.entries(asRecord(groups)).map(([heading, members]) => ({
        heading: siteWord(heading),
        members: asRecords(members).map(readFollowUser),
      })),
    )

/** @public */
export const get_com_site_enterprise = () =>
  http.post('/agapi/user/get_com_site_enterprise').then(dataOf(record({ id: text, name: text, logo: text })))

/**
 * Shared by the search and `getCompany`, so a change here affects both.
 */
const unit = record({ id: text, name: text, user_num: number })

export type UnitKind = 'company' | 'school'

/** Searches units that have members; `name` has the matches wrapped in HTML tags. */
export const searchUserGroup = ({
  keyword,
  type,
  page,
  row,
}: PageQuery & { keyword: string; type: UnitKind }) =>
  http.post('/agapi/user/searchUserGroup', { keyword, type, page, row }).then(rowsOf(unit))

/** @public */
export const getCompany = ({ id }: { id: Id }) =>
  http.post('/agapi/user/getCompany', { id }).then(dataOf(unit))

export interface GroupQuery extends PageQuery {
  groupId: Id
  /**
   * Sent as an empty string when left out, whereas `keyword` in `DepartmentQuery` gets no default.
   */
  searchUser?: string
  type: UnitKind
}

export const getUserByGroup = ({ groupId, searchUser = '', row, page, type }: GroupQuery) =>
  http
    .post('/agapi/user/getUserByGroup', { groupId, searchUser, row, page, type })
    .then(rowsOf(readFollowUser))

export const getMemberListSearchResult = ({ keyword, page, row }: PageQuery & { keyword: string }) =>
  http.post('/agapi/user/searchMember', { keyword, page, row }).then(rowsOf(readFollowUser))

import { asRecord } from '@/kit/data'
import { flag, number, record, type RecordOf, records, text } from '@/kit/fields'
import { dataOf, http, infoOf, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import type { Id, PageQuery, Switch } from './arguments'
import { checkComment } from './comments'
import { renewPost } from './posts'
import { readFollowUser } from './records/member'

// Questions with rewards, and paying to read their answers.

const scoreType = records({ id: text, name: siteWord, flag: text })
const balances = (value: unknown): Record<string, number> =>
  Object.fromEntries(Object.entries(asRecord(value)).map(([name, balance]) => [name, number(balance)]))

const scoreFields = {
  openScore: flag,
  openMoney: flag,
  scoreType,
  /** The balance of each kind of points, by its `flag`. */
  scoreInfo: balances,
  /** Token balances; the platform decides which one applies. */
  wallet: record({ token_ios: number, token_other: number }),
  isWalletOpen: flag,
}
export type UserScoreSummary = RecordOf<typeof scoreFields>

/** What the member can offer as a reward. */
export const getUserScore = () => http.get('/agapi/answer/getUserScore').then(dataOf(record(scoreFields)))

/**
 * Whether the member has enough of a kind of points.
 * @public
 */
export const getuserhavescore = ({ score, type }: { score: Id; type: Id }) =>
  http.post('/agapi/answer/getUserHaveScore', { score, type }).then(dataOf(record({ enough: flag })))

/** The prices that can be set for reading the answers. */
export const getUserScoreAnswer = ({ tid }: { tid: Id }) =>
  http.post('/agapi/answer/getUserScoreAnswer', { tid }).then(
    dataOf(
      record({
        scoreType,
        openScore: flag,
        openMoney: flag,
        selfWalletOpen: flag,
        acceptWalletOpen: flag,
      }),
    ),
  )

export interface LookPay {
  tid: Id
  isOpen: Switch
  /** This and `lookScoreType` are "" when paid reading is off. */
  lookScore: Id
  lookScoreType: Id
}

export const setLookPay = ({ tid, isOpen, lookScore, lookScoreType }: LookPay) =>
  http
    .change('/agapi/answer/setLook', { tid, isOpen, lookScore, lookScoreType }, 'harmless')
    .then(infoOf)
    .finally(() => void renewPost(tid))

/** Pays to read the answers, or resolves with an order to pay. Refused if `payPrice` is no longer the price. */
export const doPayLook = (order: { tid: Id; payPrice: Id }) =>
  http
    .change('/agapi/answer/payLook', order, 'once')
    .then(
      dataOf(record({ needPay: flag, orderId: text, title: siteWord, money: text, successTip: siteWord })),
    )

export const acceptAnswer = ({ answerId, tid }: { answerId: Id; tid: Id }) =>
  http
    .change('/agapi/answer/acceptAnswer', { answerId }, 'once')
    .then(infoOf)
    .catch(checkComment(answerId))
    .finally(() => renewPost(tid))

/** Members to invite to answer: those followed, or all who match the keyword. `fid` is the question. */
export const getInviteUser = ({ keyword, page, row, fid }: PageQuery & { keyword: string; fid: Id }) =>
  http.post('/agapi/answer/getInviteUser', { keyword, page, row, fid }).then(rowsOf(readFollowUser))

/** `uids` with commas. */
export const inviteAnswer = ({ tid, uids }: { tid: Id; uids: string }) =>
  http.change('/agapi/answer/inviteAnswer', { tid, uids }, 'once').then(infoOf)

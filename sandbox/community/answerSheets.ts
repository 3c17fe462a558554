/*
 * Lets members fill in questionnaires and creators read the results. A submission must pass the
 * checks on running time, on who may answer and on replacing an earlier sheet; then its answers
 * are validated problem by problem and stored as one sheet. Statistics, answer rows and the list
 * of members still missing are all derived from those sheets on request. Several of these views
 * are limited to the creator.
 */
import dayjs from 'dayjs'
import { asList, asNumber, asRecords, asText, parseJson } from '@/kit/data'
import { flag, words } from '@/kit/fields'
import type { Examples } from '../examples'
import { answers, type Call, open, refuse, reply, type RiderCall } from '../frame'
import { rowsOfPage } from '../paging'
import { audit } from '../world/community/audit'
import { notify } from '../world/community/notices'
import { DEPARTMENT, type Member, memberOf, members } from '../world/community/members'
import {
  type Given,
  type Problem,
  ProblemType,
  type Questionnaire,
  questionnaires,
  type Sheet,
  sheetOf,
} from '../world/community/questionnaires'
import { bit, viewOf } from '../world/community/records'
import { SAMPLE } from '../world/community/samplePosts'
import { timeText } from '../world/time'
import { readableQuestionnaire, takeOverSample } from './questionnaires'

/** Who may answer, as the values of `power_choose`. */
const Scope = { board: 3, fans: 4, creator: 5 }

/**
 * The order of the tests decides. The department setting admits everybody, and after it a uid list
 * decides alone, so an author who isn't on the list is turned away. Only without both do the
 * author's own right and `power_choose` count. A `power_choose` outside `Scope` admits everyone.
 */
function mayAnswer(member: Member, { settings, post }: Questionnaire): boolean {
  const { power_choose, answer_uid_power, answer_department_power } = settings
  // There is only one department, so choosing it admits every member.
  if (answer_department_power) return true
  if (answer_uid_power) return words(answer_uid_power).includes(member.uid)
  if (member === post.author) return true
  // A post without a board has no members to admit, so only its author gets through.
  if (power_choose === Scope.board) return post.board?.members.has(member.uid) ?? false
  if (power_choose === Scope.fans) return member.follows.has(post.author.uid)
  return power_choose !== Scope.creator
}

/**
 * Drafts and ended questionnaires are refused with the same message. An empty `end_time` means no
 * end, and the comparison uses the call's own time.
 */
function running(call: RiderCall): Questionnaire {
  const found = readableQuestionnaire(call, 'q_id')
  const hasEnded = found.settings.end_time && dayjs(found.settings.end_time).isBefore(call.now)
  return found.isDraft || hasEnded ? refuse(400, '问卷已结束') : found
}

/**
 * Compares by identity, so the post's author and the viewer must be the same `Member` object. The
 * questionnaire is returned so that the check can wrap a lookup.
 */
const mustBeCreator = (call: Call, questionnaire: Questionnaire): Questionnaire =>
  questionnaire.post.author === viewOf(call).viewer ? questionnaire : refuse(400, '仅创建人可查看')

const created = (call: Call, field = 'q_id') => mustBeCreator(call, readableQuestionnaire(call, field))

/**
 * Text problems store a string; the others store distinct option numbers, counted from 1. Parsed
 * numbers 2, 2, 3 become [2, 3], which a multiple choice with three options accepts and a single
 * choice refuses.
 */
function givenOf({ type, option, score_max }: Problem, answer: unknown): Given {
  if (type === ProblemType.text) return asText(Array.isArray(answer) ? asList(answer)[0] : answer)
  const numbers = [...new Set(words(String(answer ?? '')).map(Number))]
  const highest = type === ProblemType.rating ? score_max : option.length
  // An empty list passes this test and the next, so a skipped problem is no error here; the
  // submission checks required ones afterwards.
  const areOffered = numbers.every((number) => Number.isInteger(number) && number >= 1 && number <= highest)
  return areOffered && (type === ProblemType.multiple || numbers.length < 2)
    ? numbers
    : refuse(400, '答案有误')
}

/**
 * Reverses `givenOf` for the page: [1, 3] becomes '1,3', a text becomes a list of one, and a
 * missing or empty answer becomes ''.
 */
const checkValueOf = (given: Given = '') => (typeof given === 'string' ? given && [given] : given.join())

/**
 * `score` is the mean of all chosen numbers: ratings 4 and 5 give 4.5. The divisor falls back to
 * 1, so a problem without numbers scores 0 instead of NaN.
 */
function censusOf(problem: Problem, sheets: Sheet[]) {
  // Strings and arrays both have a `length`, so one filter drops empty texts and empty choices,
  // and `num` counts only sheets that answer this problem.
  const given = sheets.map((sheet) => sheet.given.get(problem.id) ?? '').filter(({ length }) => length)
  const numbers = given.flatMap((answer) => (typeof answer === 'string' ? [] : answer))
  // A rating has no options of its own, so its stars stand in for them: a `score_max` of 5 gives
  // the values 1 to 5.
  const stars = Array.from({ length: problem.score_max }, (_, place) => ({ value: place + 1 }))
  const offered = problem.type === ProblemType.rating ? stars : problem.option
  return {
    ...problem,
    num: given.length,
    option: offered.map((option, place) => ({
      ...option,
      num: numbers.filter((chosen) => chosen === place + 1).length,
    })),
    content: given.filter((answer) => typeof answer === 'string'),
    score: numbers.reduce((sum, number) => sum + number, 0) / (numbers.length || 1),
  }
}

const memberRow = ({ uid, nickname, avatar }: Member, { origin }: Call) => ({
  uid,
  nickname,
  avatar: new URL(avatar, origin).href,
  department_department: [DEPARTMENT.name],
})

/**
 * An anonymous sheet loses its identity here but keeps `answer_id`, with which the creator can
 * still open it.
 */
const sheetRow = ({ id, member, isAnonymous }: Sheet, call: Call) => ({
  ...(isAnonymous ? { uid: '', nickname: '匿名骑士', avatar: '' } : memberRow(member, call)),
  answer_id: id,
})

/**
 * The author is listed too, if `mayAnswer` admits them and they have no sheet yet.
 */
const missingOf = ({ world }: Call, questionnaire: Questionnaire): Member[] =>
  members(world).all.filter((member) => mayAnswer(member, questionnaire) && !sheetOf(questionnaire, member))

/** The viewer's own sheet, or for the creator the one that `answer_id` names. */
function askedSheet(call: Call): { questionnaire: Questionnaire; sheet?: Sheet } {
  if (!call.data.answer_id) {
    const questionnaire = readableQuestionnaire(call)
    return { questionnaire, sheet: sheetOf(questionnaire, viewOf(call).viewer) }
  }
  // `answer_id` is looked up across all questionnaires, so no questionnaire id is needed. The
  // creator check follows the match; even a sheet's own writer is refused here unless they are the
  // creator.
  for (const questionnaire of questionnaires(call.world).all) {
    const sheet = questionnaire.sheets.find(({ id }) => id === Number(call.data.answer_id))
    if (sheet) return { questionnaire: mustBeCreator(call, questionnaire), sheet }
  }
  return refuse(400, '答卷不存在')
}

export default answers({
  'POST /agapi/question/getProblemList': open((call) => {
    const { questionnaire, sheet } = askedSheet(call)
    return {
      data: questionnaire.problems.map((problem) => ({
        ...problem,
        q_id: questionnaire.id,
        check_value: checkValueOf(sheet?.given.get(problem.id)),
      })),
      answer_time: sheet ? timeText(sheet.time) : '',
      is_anonymous: bit(sheet?.isAnonymous),
      user: sheet ? sheetRow(sheet, call) : [],
    }
  }),
  'POST /agapi/question/answerProblem'(call) {
    const { data, world, now } = call
    const questionnaire = running(call)
    const { problems, settings, sheets } = questionnaire
    const member = memberOf(call)
    const earlier = sheetOf(questionnaire, member)
    if (!mayAnswer(member, questionnaire)) return refuse(400, '您不在该问卷的填写范围内')
    if (earlier && !(flag(data.is_edit) && settings.is_edit_power)) return refuse(400, '您已提交过')
    if (flag(data.is_anonymous) && !settings.is_anonymous) return refuse(400, '该问卷不允许匿名提交')

    // Keyed by problem id, so the order sent doesn't matter and the last of two answers to one
    // problem wins. Ids outside this questionnaire are ignored, because the next step walks its
    // own problems.
    const sent = new Map(
      asRecords(parseJson(asText(data.answer))).map(({ pid, answer }) => [Number(pid), answer]),
    )
    const given = new Map(problems.map((problem) => [problem.id, givenOf(problem, sent.get(problem.id))]))
    if (problems.some(({ id, is_required }) => is_required && !given.get(id)?.length))
      return refuse(400, '您有必选题未填写')
    // Runs before anything is stored, so if it throws, an earlier sheet stays as it was.
    audit({ content: [...given.values()].join(' ') })

    const sheet = { member, given, time: now, isAnonymous: flag(data.is_anonymous) }
    // An edit overwrites the sheet in place, keeping its id and its position. A new sheet goes to
    // the front with a fresh id.
    if (earlier) Object.assign(earlier, sheet)
    else sheets.unshift({ ...sheet, id: questionnaires(world).nextId() })
    return { info: '提交成功' }
  },
  'POST /agapi/question/deleteAnswerQuestion'(call) {
    const questionnaire = running(call)
    const own = sheetOf(questionnaire, viewOf(call).viewer) ?? refuse(400, '答卷不存在')
    // Withdrawing a sheet depends on the same setting as editing one.
    if (!questionnaire.settings.is_edit_power) return refuse(400, '没有权限')
    questionnaire.sheets = questionnaire.sheets.filter((sheet) => sheet !== own)
    return { info: '删除成功' }
  },
  'POST /agapi/question/getCensus': open((call) => {
    const questionnaire = readableQuestionnaire(call)
    // With `is_show` set, only the creator gets past this line; otherwise whoever can read the
    // questionnaire gets the statistics.
    if (questionnaire.settings.is_show) mustBeCreator(call, questionnaire)
    return questionnaire.problems.map((problem) => censusOf(problem, questionnaire.sheets))
  }),
  'POST /agapi/question/getQuestionnaireCensus': (call) => ({
    depart: [{ ...DEPARTMENT, num: created(call, 'id').sheets.length }],
  }),
  'POST /agapi/question/getAnswerList'(call) {
    const questionnaire = created(call)
    // A nonzero `type` lists the members without a sheet, zero the sheets themselves.
    const rows: object[] = asNumber(call.data.type)
      ? missingOf(call, questionnaire).map((member) => memberRow(member, call))
      : questionnaire.sheets.map((sheet) => sheetRow(sheet, call))
    // `count` covers all pages, not just the rows returned.
    return reply({ code: 200, msg: 'ok', data: rowsOfPage(rows, call.data), count: rows.length })
  },
  'POST /agapi/question/getDepartUid': (call) =>
    rowsOfPage(created(call).sheets, call.data).map((sheet) => sheetRow(sheet, call)),
  'POST /agapi/question/sendRemind'(call) {
    const questionnaire = mustBeCreator(call, running(call))
    for (const member of missingOf(call, questionnaire)) {
      notify(call.world, member, {
        title: '邀请你填写问卷',
        content: questionnaire.post.title,
        route: 'thread',
        thread_id: questionnaire.post.id,
      })
    }
    return '已提醒未提交的成员'
  },
})

const asCreator = { prepare: takeOverSample, query: { id: SAMPLE.questionnaire } }

export const examples: Examples = {
  'packageB/question/questionnaire': { ...asCreator, query: { id: SAMPLE.questionnaire, edit: 'true' } },
  'packageB/question/answer': [asCreator, { ...asCreator, name: 'statistics', taps: ['survey.results.all'] }],
  'packageB/question/answer-list': [
    asCreator,
    { ...asCreator, name: 'missing', taps: ['survey.sheets.missing'] },
  ],
  'packageB/question/user-answer': {
    prepare: takeOverSample,
    // A function, because the sheet ids are known only once the world exists. It opens the second
    // sheet, or id 0 if there is none.
    query: ({ world }) => ({
      answerId: questionnaires(world).all.find(({ id }) => id === SAMPLE.questionnaire)?.sheets[1]?.id ?? 0,
    }),
  },
}

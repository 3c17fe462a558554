import { asRecords, asText } from '@/kit/data'
import { flag, optionalNumber, record, text, texts } from '@/kit/fields'
import { dataOf, http, infoOf, pageOf, requestCache, rowsOf } from '@/community/core/http'
import { siteWord } from '@/community/core/siteWords'
import { type Id, only, type Switch } from './arguments'
import { announce, announced } from './changes'
import { normalized } from './normalized'
import { renewPost } from './posts'
import { nickname } from './records/member'
import { readCensus, readProblem, readQuestionnaire, readSheetRow } from './records/questionnaire'

export interface QuestionnairePayload {
  /** Missing for a new one. */
  id?: Id
  title: string
  content: string
  image: string
  fid: Id
  draft?: Id
  class_id?: Id
  cover_mode?: string
}

/** Shows what was edited wherever the questionnaire's post is listed. A draft has no post. */
const renewPostOf = (id: Id) =>
  getQuestionnaireDetail({ id }).then(
    ({ thread }) => (Number(thread) ? renewPost(thread) : undefined),
    () => {},
  )

const siteWords = (value: unknown): string[] => texts(value).map(siteWord)

/** Resolves with the questionnaire's id. */
export const addQuestionnaire = (sheet: QuestionnairePayload) =>
  http
    .change(
      '/agapi/question/addQuestionnaire',
      only(sheet, ['id', 'title', 'content', 'image', 'fid', 'draft', 'class_id', 'cover_mode'], {}),
      sheet.id ? 'harmless' : 'once',
    )
    .then(dataOf(record({ id: text, info: siteWord })))
    .finally(() => {
      requestCache.removeAllListCache()
      if (sheet.id) void renewPostOf(sheet.id)
    })

/** Lists of ids are texts with commas. */
export interface QuestionnaireSettings {
  id: Id
  /** "" for none. */
  end_time: string
  answer_group_power?: string
  answer_department_power?: string
  answer_uid_power?: string
  is_anonymous: Switch
  anonymous: Switch
  /** Who sees the results: 0 everybody who sees the questionnaire, 1 its creator. */
  is_show: Switch
  /** Who may answer: 0 everybody, 3 the board's members, 4 my fans, 5 only me. */
  power_choose?: number
  message_type: Switch
  is_edit_power: Switch
  allow_rely: Switch
  allow_rely_anonymous: Switch
}

// prettier-ignore
const settingFields = [
  'id', 'end_time', 'answer_group_power', 'answer_department_power', 'answer_uid_power', 'is_anonymous',
  'anonymous', 'is_show', 'power_choose', 'message_type', 'is_edit_power', 'allow_rely', 'allow_rely_anonymous',
] as const

/** Publishes it. */
export const setQuestionnaire = (settings: QuestionnaireSettings) =>
  announced(
    http
      .change('/agapi/question/setQuestionnaire', only(settings, settingFields, {}), 'harmless')
      .then(infoOf),
    'refreshlist',
  ).finally(() => void renewPostOf(settings.id))

export const getQuestionnaireList = ({ is_draft }: { is_draft: Switch }) =>
  http.post('/agapi/question/getQuestionnaireList', { is_draft }).then(rowsOf(readQuestionnaire))

export const getQuestionnaireDetail = ({ id }: { id: Id }) =>
  http.post('/agapi/question/getQuestionnaireDetail', { id }).then(dataOf(readQuestionnaire))

/** Brings the questionnaire's post up to date, which must stop offering what the member has just done. */
const renewQuestionnaire = (id: Id) =>
  getQuestionnaireDetail({ id }).then(
    (question) => announce('postChanged', question.thread, { question }),
    () => {},
  )

export const deleteQuestionnaire = ({ id }: { id: Id }) =>
  announced(
    http.change('/agapi/question/deleteQuestionnaire', { id }, 'once').then(infoOf),
    'questionnaireRemoved',
    String(id),
  )

export interface ProblemPayload {
  /** Set when editing an existing question. */
  id?: Id
  q_id: Id
  title: string
  image: string
  option?: { value: string; image: string }[]
  is_required: Switch
  type: number
  score_max?: Id
}

export const addProblem = (problem: ProblemPayload) =>
  http
    .change(
      '/agapi/question/addProblem',
      only(problem, ['id', 'q_id', 'title', 'image', 'option', 'is_required', 'type', 'score_max'], {}),
      problem.id ? 'harmless' : 'once',
    )
    .then(infoOf)

export interface SheetQuery {
  id?: Id
  uid?: Id
  /** Loads this submission's answers instead of the member's own. */
  answer_id?: Id
}

/** The questions with the answers that were given. */
export const getProblemList = ({ id, uid, answer_id }: SheetQuery) =>
  http.post('/agapi/question/getProblemList', { id, uid, answer_id }).then(
    dataOf(({ data, answer_time, is_anonymous, user }) => ({
      problems: asRecords(data).map(readProblem),
      answer_time: asText(answer_time),
      is_anonymous: flag(is_anonymous),
      user: record({ avatar: text, nickname, department_department: siteWords })(user),
    })),
  )

export const getProblemDetail = ({ id }: { id: Id }) =>
  http.post('/agapi/question/getProblemDetail', { id }).then(dataOf(readProblem))

export const deleteProblem = ({ id }: { id: Id }) =>
  http.change('/agapi/question/deleteProblem', { id }, 'once').then(infoOf)

/** Moves a question up or down by one from its `place`, which tells a second move from a repeated request. */
export const moveProblem = ({ id, type, place }: { id: Id; type: 'pre' | 'next'; place: number }) =>
  http.change('/agapi/question/moveProblem', { id, type }, { once: { id, type, place } }).then(infoOf)

export interface AnswerPayload {
  q_id: Id
  is_anonymous: Switch
  answer: string
  is_edit?: Switch
}

export const answerProblem = ({ q_id, is_anonymous, answer, is_edit }: AnswerPayload) =>
  http
    .change('/agapi/question/answerProblem', { q_id, is_anonymous, answer, is_edit }, 'once')
    .then(infoOf)
    .finally(() => void renewQuestionnaire(q_id))

/** Takes the member's own answer back. */
export const deleteAnswerQuestion = ({ q_id }: { q_id: Id }) =>
  http
    .change('/agapi/question/deleteAnswerQuestion', { q_id }, 'once')
    .then(infoOf)
    .finally(() => void renewQuestionnaire(q_id))

/** The statistics of all answers. */
export const getCensus = ({ id }: { id: Id }) =>
  http.post('/agapi/question/getCensus', { id }).then(normalized).then(rowsOf(readCensus))

/** The departments by which the results can be filtered. */
export const getQuestionnaireCensus = ({ id }: { id: Id }) =>
  http
    .post('/agapi/question/getQuestionnaireCensus', { id })
    .then(
      dataOf(({ depart }) =>
        asRecords(depart).map(record({ id: text, name: siteWord, num: optionalNumber })),
      ),
    )

export interface AnswerListQuery {
  q_id: Id
  page: number
  limit: number
  /** 0 who has answered, 1 who hasn't. */
  type: Switch
  depart_id?: Id
}

export const getAnswerList = ({ q_id, page, limit, type, depart_id }: AnswerListQuery) =>
  http
    .post('/agapi/question/getAnswerList', { q_id, page, limit, type, depart_id })
    .then(pageOf(readSheetRow))

export const getDepartUid = ({ page, limit, q_id, depart_id }: Omit<AnswerListQuery, 'type'>) =>
  http.post('/agapi/question/getDepartUid', { page, limit, q_id, depart_id }).then(rowsOf(readSheetRow))

/** Reminds those who haven't answered. */
export const sendRemind = ({ q_id }: { q_id: Id }) =>
  http.change('/agapi/question/sendRemind', { q_id }, 'once').then(infoOf)

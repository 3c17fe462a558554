import { flag, number, record, type RecordOf, records, text, texts } from '@/kit/fields'
import { presentTime } from '@/kit/presentTime'
import { readServiceTime } from '@/kit/serviceTime'
import { siteWord } from '@/community/core/siteWords'
import { id } from './kinds'
import { nickname } from './member'

const questionnaireFields = {
  id: text,
  title: text,
  content: text,
  image: text,
  fid: id,
  class_id: id,
  cover_mode: text,
  draft: flag,
  uid: text,
  /** The post that carries it. */
  thread: text,
  /** "0" for none. */
  end_time: text,
  end_time_show: siteWord,
  status: number,
  is_answer: flag,
  post_count: number,
  problem_count: number,
  is_show: number,
  power_choose: number,
  answer_department_power: text,
  answer_uid_power: text,
  is_anonymous: flag,
  anonymous: flag,
  is_edit_power: flag,
  message_type: flag,
  allow_rely: flag,
  allow_rely_anonymous: flag,
}
export type QuestionnaireRecord = RecordOf<typeof questionnaireFields>
export const readQuestionnaire = record(questionnaireFields)

/** Otherwise it is in review, refused or deleted. */
export const isPublished = ({ status }: { status: number }): boolean => status === 1

/** "无限制" is no date, and never ends. */
export const isQuestionnaireExpire = ({ end_time_show }: { end_time_show: string }): boolean =>
  readServiceTime(end_time_show) < presentTime()

/** Option numbers from 1, a text, or a number of stars; "" for none. It keeps its shape, so that it can be sent back. */
export type AnswerValue = string | number | (string | number)[]

const scalar = (value: unknown): string | number => (typeof value === 'number' ? value : text(value))
export const answerValue = (value: unknown): AnswerValue =>
  Array.isArray(value) ? value.map(scalar) : scalar(value)

const problemFields = {
  id: text,
  q_id: text,
  title: text,
  image: text,
  /** 0 one choice, 1 several, 2 text, 3 rating. */
  type: number,
  option: records({ value: text, image: text }),
  is_required: flag,
  score_max: number,
  check_value: answerValue,
}
export type QuestionnaireProblem = RecordOf<typeof problemFields>
export const readProblem = record(problemFields)

const censusFields = {
  ...problemFields,
  /** For a rating, one for each number of stars. */
  option: records({ value: text, image: text, num: number }),
  /** The answers to a text question. */
  content: texts,
  /** Stars on average. */
  score: number,
  /** How many have answered it. */
  num: number,
}
export type ProblemCensus = RecordOf<typeof censusFields>
export const readCensus = record(censusFields)

/** A member who has submitted, with `answer_id`, or has yet to. */
export const readSheetRow = record({ uid: id, nickname, avatar: text, answer_id: id })
export type AnswerSheetRow = ReturnType<typeof readSheetRow>

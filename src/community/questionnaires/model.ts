import { asList } from '@/kit/data'
import { flag, record, records, text } from '@/kit/fields'
import {
  type AnswerValue,
  answerValue,
  type QuestionnaireProblem,
} from '@/community/api/records/questionnaire'

export const ProblemType = { single: 0, multiple: 1, text: 2, rating: 3 } as const

export interface QuestionnaireAnswer {
  pid: string
  answer: AnswerValue
}

export const readAnswerForm = record({
  answers: records({ pid: text, answer: answerValue }),
  isAnonymous: flag,
})

/** The chosen options counted from 1, or the number of stars. The back-end sends several as "1,3". */
export const numbersOf = (answer: AnswerValue): number[] =>
  String(answer).split(',').map(Number).filter(Boolean)

/** The back-end sends a text as the first element of a list. */
export const textOf = (answer: AnswerValue): string =>
  text(Array.isArray(answer) ? asList(answer)[0] : answer)

export const answerTo = ({ id }: QuestionnaireProblem, answers: QuestionnaireAnswer[]): AnswerValue =>
  answers.find(({ pid }) => pid === id)?.answer ?? ''

export function isAnswered(problem: QuestionnaireProblem, answers: QuestionnaireAnswer[]): boolean {
  const answer = answerTo(problem, answers)
  return problem.type === ProblemType.text ? textOf(answer) !== '' : numbersOf(answer).length > 0
}

/** The newest answer stands last; an emptied text leaves the list. */
export function withAnswer(
  answers: QuestionnaireAnswer[],
  latest: QuestionnaireAnswer,
): QuestionnaireAnswer[] {
  const others = answers.filter(({ pid }) => pid !== latest.pid)
  return latest.answer === '' ? others : [...others, latest]
}

export const firstMissing = (problems: QuestionnaireProblem[], answers: QuestionnaireAnswer[]) =>
  problems.find((problem) => problem.is_required && !isAnswered(problem, answers))

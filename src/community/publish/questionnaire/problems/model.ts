/*
 * Defines the kinds of question a questionnaire can hold, makes blank ones, and checks one before
 * it is saved. A kind decides both the stored type and whether a new question starts with options.
 */
import type { ProblemPayload } from '@/community/api/questionnaires'
import { type QuestionnaireProblem, readProblem } from '@/community/api/records/questionnaire'
import { ProblemType } from '@/community/questionnaires'

/** `label` names the kind in the editor's address, in any language. */
export const PROBLEM_KINDS = [
  { name: 'choice', label: '选择题', type: ProblemType.single },
  { name: 'text', label: '问答题', type: ProblemType.text },
  { name: 'rating', label: '打分题', type: ProblemType.rating },
] as const

export const OPTION_COUNT = { min: 2, max: 20 }
export const STAR_COUNT = { min: 3, max: 10, usual: 5 }

/**
 * A type outside the list counts as a choice question.
 */
export const kindOfProblem = ({ type }: QuestionnaireProblem) =>
  PROBLEM_KINDS.find((kind) => kind.type === type) ?? PROBLEM_KINDS[0]

export const blankOption = () => ({ value: '', image: '' })

/**
 * "打分题" gives a rating question without options and with `score_max` 5; no label, or an unknown
 * one, gives a choice question with two blank options.
 */
export function newProblem(label?: string): QuestionnaireProblem {
  const { name, type } = PROBLEM_KINDS.find((kind) => kind.label === label) ?? PROBLEM_KINDS[0]
  const option = name === 'choice' ? Array.from({ length: OPTION_COUNT.min }, blankOption) : []
  return readProblem({ type, option, is_required: 1, score_max: STAR_COUNT.usual })
}

export const textOf = ({ type, title, option = [] }: Pick<ProblemPayload, 'type' | 'title' | 'option'>) =>
  [type, title, ...option.map(({ value }) => value)].join('\n')

/** The key of the text that says why the question can't be saved, if so. */
export function objectionTo({ title, option }: QuestionnaireProblem): string | undefined {
  // Trimmed first, so "A" and "A " are the same option and one of spaces alone is empty.
  const values = option.map(({ value }) => value.trim())
  if (!title.trim()) return 'surveyEditor.problem.title'
  // Comes before the check for duplicates, so two blank options are reported as empty, not as
  // equal.
  if (values.includes('')) return 'surveyEditor.problem.emptyOption'
  return new Set(values).size < values.length ? 'surveyEditor.problem.sameOptions' : undefined
}

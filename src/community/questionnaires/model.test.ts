/*
 * Checks when a required question counts as unanswered, and how a new answer replaces an older
 * one.
 */
import { expect, it } from 'vitest'
import { readProblem } from '@/community/api/records/questionnaire'
import { firstMissing, ProblemType, withAnswer } from './model'

it.each([
  [ProblemType.single, 2, false],
  [ProblemType.single, '', true],
  [ProblemType.multiple, '1,3', false],
  [ProblemType.multiple, [], true],
  [ProblemType.text, ['0'], false],
  [ProblemType.text, ' ', false],
  [ProblemType.text, [''], true],
  [ProblemType.rating, '0', true],
])('a required question of the type %d with the answer %j is missing: %s', (type, answer, isMissing) => {
  // The first question is unanswered too but not required, so it must be passed over.
  const problems = [readProblem({ id: 1 }), readProblem({ id: 2, type, is_required: 1 })]
  expect(firstMissing(problems, [{ pid: '2', answer }])).toBe(isMissing ? problems[1] : undefined)
})

it('keeps one answer for each question, the newest last, and none for an emptied text', () => {
  const given = [
    { pid: '1', answer: 1 },
    { pid: '2', answer: '好' },
    { pid: '3', answer: [1] },
    { pid: '1', answer: 3 },
    { pid: '2', answer: '' },
  ]
  // The second answer to question 1 moves it behind question 3, and the empty text then removes
  // question 2.
  expect(given.reduce(withAnswer, [])).toEqual([given[2], given[3]])
})

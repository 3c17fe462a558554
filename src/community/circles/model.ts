import { record, text } from '@/kit/fields'

export const CircleStatus = { open: 1, inReview: 2, refused: 3 }

export const AGREEMENT_ID = 13

/** A page of managed circles with fewer entries is the last one. */
export const MANAGED_PAGE_SIZE = 9

/** "0": anyone may join; "1": joining takes an application. */
export const PROPERTIES = ['0', '1']

export const readForm = record({
  name: text,
  title: text,
  pid: text,
  summary: text,
  logo: text,
  background: text,
  content: text,
  property: (value: unknown) => text(value) || '0',
})
export type CircleForm = ReturnType<typeof readForm>

/** The text key of the first thing that is missing. The back-end judges the name, the pictures and the rules. */
export function firstProblem({ title, pid, summary }: CircleForm, hasAgreed: boolean): string | undefined {
  if (!title.trim()) return 'circles.needsSlogan'
  if (!pid) return 'circles.needsPartition'
  if (!summary.trim()) return 'circles.needsSummary'
  return hasAgreed ? undefined : 'circles.needsAgreement'
}

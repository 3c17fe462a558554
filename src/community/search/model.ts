/**
 * Decides which tabs the results of a search have: it starts from the list for a board or for the
 * whole site and leaves out kinds whose feature is missing, keeping the order.
 */
export type ResultKind =
  'all' | 'posts' | 'questions' | 'boards' | 'members' | 'topics' | 'activities' | 'goods' | 'columns'

const ALL_KINDS: ResultKind[] = [
  'all',
  'posts',
  'questions',
  'boards',
  'members',
  'topics',
  'activities',
  'goods',
  'columns',
]
const KINDS_IN_BOARD: ResultKind[] = ['posts', 'questions']
const NEEDED_FEATURES: Partial<Record<ResultKind, string>> = {
  questions: 'answer',
  goods: 'ebapi_store',
  columns: 'knowledge',
}

/** The tabs of the results. */
export function resultKinds(isInBoard: boolean, hasFeature: (feature: string) => boolean): ResultKind[] {
  return (isInBoard ? KINDS_IN_BOARD : ALL_KINDS).filter((kind) => {
    // Without 'answer' a board keeps only 'posts', as a kind with no entry needs no feature.
    const feature = NEEDED_FEATURES[kind]
    return !feature || hasFeature(feature)
  })
}

/*
 * Answers requests for lists of options, each entry a value with the name to show, and needs no
 * login.
 */
import { answers, open } from '../frame'
import { FEEDBACK_TYPES } from '../world/feedback'
import { lastQuarter } from '../world/time'

type Entry = [value: string, name: string]

/**
 * Built anew for each request, because the value of the riding report contains the quarter before
 * `now`.
 */
const dictionaries = (now: number): Record<string, Entry[]> => ({
  RIDING_REPORT_APP: [[`${Object.values(lastQuarter(now)).join('-')}-QUARTERLY`, '骑行报告']],
  AFTER_SALES_FEEDBACK_TYPE: Object.entries(FEEDBACK_TYPES),
  COLUMN_PLATE_MAP: [
    ['12-345', '骑行'],
    ['13-346', '改装'],
  ],
})

export default answers({
  'GET /openApi/dictionary/selectOptions': open(({ data, world }) => {
    const code = String(data.distCode)
    // A code without a dictionary gives an empty list instead of an error.
    const entries = (dictionaries(world.now)[code] ?? []).map(([distvalue, distname]) => ({
      distvalue,
      distname,
    }))
    return world.setting(code, entries)
  }),
})

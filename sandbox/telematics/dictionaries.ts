import { answers, open } from '../frame'
import { FEEDBACK_TYPES } from '../world/feedback'

type Entry = [value: string, name: string]

const dictionaries: Record<string, Entry[]> = {
  RIDING_REPORT_APP: [['2025-Q4-QUARTERLY', '骑行报告']],
  AFTER_SALES_FEEDBACK_TYPE: Object.entries(FEEDBACK_TYPES),
  COLUMN_PLATE_MAP: [
    ['12-345', '骑行'],
    ['13-346', '改装'],
  ],
}

export default answers({
  'GET /openApi/dictionary/selectOptions': open(({ data, world }) => {
    const code = String(data.distCode)
    const entries = (dictionaries[code] ?? []).map(([distvalue, distname]) => ({ distvalue, distname }))
    return world.setting(code, entries)
  }),
})

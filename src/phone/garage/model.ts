import { serviceClock } from '@/kit/serviceTime'
import { t } from '@/kit/text'
import { getDateByTimeStamp } from '@/phone/core/dates'

/** The end comes as a Chinese time, or as milliseconds. */
export function serviceEndDate(webServiceDate: string): string {
  const milliseconds = Number(webServiceDate)
  return getDateByTimeStamp(milliseconds ? serviceClock(milliseconds) : webServiceDate, 'YYYY.MM.DD')
}

/** How urgently the connected service needs renewing. */
export function serviceTone(daysLeft = Infinity): 'error' | 'warning' | undefined {
  if (daysLeft <= 7) return 'error'
  return daysLeft <= 30 ? 'warning' : undefined
}

const MAINTENANCE_STATES = [
  { name: 'soon', chinese: '即将到期', label: 'garage.dueSoon' },
  { name: 'due', chinese: '已到期', label: 'garage.due' },
  { name: 'later', chinese: '未到期', label: 'garage.notDue' },
]

/** The back-end sends the state only as a text, in Chinese or in the rider's language. */
export function maintenanceState(mainStatusStr: string) {
  return MAINTENANCE_STATES.find(({ chinese, label }) => [chinese, t(label)].includes(mainStatusStr))
}

/** A row of the model tree: a series (level 3), a group in it (2), or a model (1). */
export interface CarModelRow {
  modelId: string
  modelName: string
  modelLevel: number
  modelParent: string
}

/** The series, each with the models of all its groups. */
export function seriesOf(rows: CarModelRow[]) {
  const atLevel = (level: number) => rows.filter(({ modelLevel }) => modelLevel === level)
  const seriesOfGroup = new Map(atLevel(2).map(({ modelId, modelParent }) => [modelId, modelParent]))
  return atLevel(3).map(({ modelId, modelName }) => ({
    name: modelName,
    models: atLevel(1).filter(({ modelParent }) => seriesOfGroup.get(modelParent) === modelId),
  }))
}

/** A model's name is its maker, its title and its size, with blanks between them. */
export function modelTitles(modelName: string): { title: string; subtitle: string } {
  const [, title = '', subtitle = ''] = modelName.split(' ')
  return modelName ? { title, subtitle } : { title: '-', subtitle: '-' }
}

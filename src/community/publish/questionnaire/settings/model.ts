import { flag, number, record, text, unlessZero, words } from '@/kit/fields'
import { bit } from '@/community/api/arguments'
import type { QuestionnaireSettings } from '@/community/api/questionnaires'
import { id } from '@/community/api/records/kinds'
import type { People } from '../../people/model'

/** Who may answer, by `power_choose`. */
const SCOPES = [
  { name: 'everybody', value: 0 },
  { name: 'board', value: 3 },
  { name: 'fans', value: 4 },
  { name: 'author', value: 5 },
]

export const accessPermissions = (hasBoard: boolean) =>
  SCOPES.filter(({ name }) => hasBoard || name !== 'board')

/** The back-end joins them with commas; a backup of the form holds a list. */
const ids = (value: unknown): string[] => words(Array.isArray(value) ? value.join() : value)

/** Without a record, the settings of a new questionnaire. */
export const readSettings = record({
  /** "" for no end. */
  end_time: id,
  end_time_show: text,
  is_show: number,
  power_choose: number,
  answer_department_power: ids,
  answer_uid_power: ids,
  is_anonymous: flag,
  anonymous: flag,
  is_edit_power: flag,
  message_type: flag,
  allow_rely: unlessZero,
  allow_rely_anonymous: flag,
})
export type SettingsForm = ReturnType<typeof readSettings>

/** The stored scope for the picker. The record has no names, so the ids stand in for them. */
export const storedPeople = ({ answer_department_power, answer_uid_power }: SettingsForm): People => ({
  departments: answer_department_power.map((id) => ({ id, name: `#${id}` })),
  users: answer_uid_power.map((uid) => ({ uid, nickname: `#${uid}` })),
})

export function settingsOf(form: SettingsForm, isOrganisation: boolean): Omit<QuestionnaireSettings, 'id'> {
  const [departments, users] = [form.answer_department_power.join(), form.answer_uid_power.join()]
  return {
    end_time: form.end_time,
    is_show: bit(form.is_show),
    is_anonymous: bit(form.is_anonymous),
    anonymous: bit(form.anonymous),
    is_edit_power: bit(form.is_edit_power),
    message_type: bit(form.message_type),
    allow_rely: bit(form.allow_rely),
    allow_rely_anonymous: bit(form.allow_rely && form.allow_rely_anonymous),
    ...(isOrganisation && { answer_department_power: departments, answer_uid_power: users }),
    ...(!(isOrganisation && departments && users) && { power_choose: form.power_choose }),
  }
}

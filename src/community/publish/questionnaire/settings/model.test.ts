/*
 * Checks that a questionnaire's settings survive being read, backed up and sent back.
 */
import { expect, it } from 'vitest'
import { readSettings, settingsOf } from './model'

// Both lists in an organisation leave out `power_choose`, one list alone still sends it, and
// outside an organisation neither list is sent.
it.each([
  ['7', '', true, ['7', '', 4]],
  ['7,8', '21', true, ['7,8', '21', undefined]],
  ['7', '21', false, [undefined, undefined, 4]],
])(
  'sends the stored departments "%s" and members "%s" back, in an organisation: %s',
  (departments, members, isOrganisation, scope) => {
    const form = readSettings({
      answer_department_power: departments,
      answer_uid_power: members,
      power_choose: 4,
    })
    const sent = settingsOf(form, isOrganisation)
    expect([sent.answer_department_power, sent.answer_uid_power, sent.power_choose]).toEqual(scope)
  },
)

// The stored record has "7,8" where the form has a list, and a closed switch is 0 in one and false
// in the other; `readSettings` must take both.
it('reads its own backup without losing the scope or a closed switch', () => {
  const form = readSettings({ answer_department_power: '7,8', answer_uid_power: '21', allow_rely: 0 })
  expect(readSettings(JSON.parse(JSON.stringify(form)))).toEqual(form)
})

it('sends no end for a stored 0, and no anonymous replies where replies are closed', () => {
  const form = readSettings({ end_time: 0, allow_rely: false, allow_rely_anonymous: true })
  expect(settingsOf(form, false)).toMatchObject({ end_time: '', allow_rely: 0, allow_rely_anonymous: 0 })
})

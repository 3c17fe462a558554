/*
 * Switches circumstances one at a time and checks which rights `settingRights` turns on. A case's
 * entries are spread over `usual` one level deep, so a `power` or `config` in a case replaces the
 * whole object and has to repeat what it still needs.
 */
import { expect, it } from 'vitest'
import { settingRights } from './model'

const power = { nameless_send: true, nameless_comment: true, close_comment: true }
const site = { open_list: ['nameless_name'], nameless_open: true, nameless_forum_open: false }
const usual = {
  config: site,
  power,
  hasRewards: false,
  isBoardAnonymous: false,
  onlyAnonymity: false,
  isSellable: true,
}
/**
 * With this flag on, the site's `nameless_open` isn't enough: `isBoardAnonymous` must hold too.
 */
const byBoard = { ...site, nameless_forum_open: true }

it.each([
  ['the site allows anonymity', {}, ['allowAnonymous', 'allowAnonymousComments', 'allowCloseComment']],
  ['boards decide, and this one forbids it', { config: byBoard }, ['allowCloseComment']],
  [
    'boards decide, and the site rules anonymous comments',
    { config: byBoard, isBoardAnonymous: true, power: { ...power, nameless_comment_dominate: true } },
    ['allowAnonymous', 'allowCloseComment'],
  ],
  [
    'no part of it can be sold',
    { config: { ...site, open_list: ['thread_pay'] }, power: { set_pay_thread: true }, isSellable: false },
    [],
  ],
  ['it is a question', { onlyAnonymity: true, hasRewards: true }, ['allowAnonymous']],
])('offers the right settings when %s', (_, circumstances, offered) => {
  const rights = Object.entries(settingRights({ ...usual, ...circumstances }))
  // Only the names that are on remain, in the order of the returned record, so `offered` has to
  // list them in that order.
  expect(rights.filter(([, isOn]) => isOn).map(([name]) => name)).toEqual(offered)
})

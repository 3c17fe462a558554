/*
 * Checks which optional tools appear for given site settings and rights. The settings pass through
 * readAll first, so the cases also cover how raw values such as "0" and missing switches are read.
 */
import { expect, it } from 'vitest'
import { readAll } from '@/kit/fields'
import { configFields } from '@/community/store/initConfig'
import { toolEntries } from './entries'

/**
 * Taken out before comparing, so that each case lists only what its settings add.
 */
const ALWAYS = ['wallet', 'addresses', 'points', 'contact', 'settings']

// A missing switch counts as on: the first case has no webhook_power and still offers webhooks,
// but event without its entry in open_list offers nothing.
it.each([
  [{ open_list: [], event: 1 }, {}, ['webhooks']],
  [{ open_list: ['shop', 'event'], webhook_power: 0 }, {}, ['events', 'checkIn', 'pointsShop']],
  [{ open_list: ['shop', 'event'], webhook_power: '0', shop: '0', is_check: 0 }, {}, ['events']],
  [
    { open_list: ['shop', 'user_invite_rewards'], webhook_power: '', shop: '', invite_open: '' },
    {},
    ['invite'],
  ],
  [
    { open_list: ['user_invite_rewards', 'ebapi_distribution'], invite_open: 0 },
    { isCertificationOpen: true },
    ['promotion', 'webhooks'],
  ],
  [
    { open_list: ['attestation'] },
    { isCertificationOpen: true, isModerator: true },
    ['certification', 'webhooks', 'moderation'],
  ],
])('with the settings %j and the rights %j, the optional tools are %j', (settings, rights, optional) => {
  const names = toolEntries(readAll(configFields, settings), rights).map(({ name }) => name)
  expect(names.filter((name) => !ALWAYS.includes(name))).toEqual(optional)
  expect(names).toEqual(expect.arrayContaining(ALWAYS))
})

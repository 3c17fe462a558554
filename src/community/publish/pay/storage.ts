import { parseJson } from '@/kit/data'
import { text } from '@/kit/fields'
import { tabStorage } from '@/kit/storage'
import { paySet } from '@/community/api/records/post'
import { paySetOf, readTipSettings, type TipSettings, tipSettingsOf } from './model'

// How paid settings travel between an editor and their page. Each key holds JSON text.

const RESULT_KEY = 'tip-settings'
const FORM_KEY = 'tip-settings-form'
const EDIT_KEY = 'tip-settings-edit'

function load<T>(key: string, read: (value: unknown) => T): T | undefined {
  const stored = parseJson(text(tabStorage.get(key)))
  return stored ? read(stored) : undefined
}

/** What the member has confirmed during this visit of the editor. */
export const loadTipSettings = (): TipSettings | undefined => load(RESULT_KEY, readTipSettings)

/** Gives the page the settings of a post or a draft to start from. */
export const offerTipSettings = (tipSet: TipSettings): void =>
  void tabStorage.set(EDIT_KEY, JSON.stringify(paySetOf(tipSet)))

export const loadTipForm = (isEdit: boolean): TipSettings | undefined =>
  isEdit ? load(EDIT_KEY, (stored) => tipSettingsOf(paySet(stored))) : load(FORM_KEY, readTipSettings)

export function saveTipSettings(tipSet: TipSettings, unit: string, isEdit: boolean): void {
  tabStorage.set(RESULT_KEY, JSON.stringify({ ...tipSet, unit }))
  tabStorage.set(FORM_KEY, JSON.stringify(tipSet))
  if (isEdit) offerTipSettings(tipSet)
}

export function clearTipSettings(): void {
  for (const key of [RESULT_KEY, FORM_KEY, EDIT_KEY]) tabStorage.remove(key)
}

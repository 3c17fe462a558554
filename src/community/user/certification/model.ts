/*
 * Turns the back-end's description of a verification into what its pages show: the application
 * button, the page for meeting a condition, the prompt of each field and the first objection to
 * the values entered. It holds no state; the tables map codes, statuses and field kinds to pages
 * and text keys, and the functions add the fallbacks.
 */
import { t } from '@/kit/text'
import {
  ApplicationStatus,
  type CertificationField,
  type CertificationKindDetail,
} from '@/community/api/certification'
import { type Destination, HOME } from '@/community/core/navigation'
import { isAccount } from '@/community/ui/login/accounts'

const CONDITION_PAGES: Record<string, Destination> = {
  rztj1: { url: '/user/login-reg/perfect-userinfo' },
  rztj2: { url: '/packageA/account/rebind', query: { type: 'phone' } },
  rztj7: { url: '/packageA/account/rebind', query: { type: 'email' } },
}

const BUTTON_TEXTS: Record<number, string> = {
  [ApplicationStatus.refused]: 'certification.applyAgain',
  [ApplicationStatus.pending]: 'certification.pending',
  [ApplicationStatus.approved]: 'certification.approved',
}

const PROMPTS: Record<string, string> = {
  option: 'certification.choose',
  region: 'certification.choose',
  date: 'certification.choose',
  datetime: 'certification.choose',
  images: 'certification.upload',
}

/** Where a member can meet a condition. */
export const pageOfCondition = (code: string): Destination => CONDITION_PAGES[code] ?? { url: HOME }

/** The button follows the back-end's verdict, the line above it the single conditions; the two may disagree. */
export function applicationOf({ status, satisfy_status, cateconditions }: CertificationKindDetail) {
  // A status outside the table, say 7, gets the "apply" text like a missing one, but canApply
  // stays false for it.
  const text = status === undefined ? undefined : BUTTON_TEXTS[status]
  return {
    buttonText: text ?? 'certification.apply',
    canApply: satisfy_status && (status === undefined || status === ApplicationStatus.refused),
    showsAllMet: !text && cateconditions.every(({ condition }) => condition.satisfy.status),
  }
}

/**
 * Reads the prompt table, so a kind added there with the "choose" text also becomes a picked
 * field.
 */
export const isPicked = ({ kind }: CertificationField): boolean => PROMPTS[kind] === 'certification.choose'

/** "Full name" → "full name", within a sentence. */
const uncapitalized = (label: string): string =>
  label.replace(/^[A-Z](?=[a-z]+\b)/, (initial) => initial.toLowerCase())

/**
 * Kinds without a prompt of their own, such as text and phone, ask to "enter". A label like "ID
 * card" keeps its capital, because only a capital followed by small letters is lowered.
 */
export const promptOf = ({ kind, label }: CertificationField): string =>
  t(PROMPTS[kind] ?? 'certification.enter', { label: uncapitalized(label) })

/** What is wrong with the first field that can't be sent; undefined if all can. */
export function objectionTo(
  fields: CertificationField[],
  values: Record<string, string>,
): string | undefined {
  for (const field of fields) {
    const value = values[field.id]?.trim()
    if (!value && field.required) return promptOf(field)
    // An optional phone number may stay empty, but once something is entered it has to be a valid
    // one.
    if (value && field.kind === 'phone' && !isAccount(value, 'mobile')) return t('certification.badPhone')
  }
  return undefined
}

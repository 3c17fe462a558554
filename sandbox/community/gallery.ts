/*
 * Declares the gallery pages' example states and one expected picture error.
 */
import type { Examples } from '../examples'

export const examples: Examples = {
  'gallery/index': { shows: ['loading', 'failure', 'code'], expectedErrors: [/pictures\/none\.svg/] },
  'gallery/shell': { shows: ['code'] },
}

/*
 * Gives the gallery pages their example states and a PDF to open.
 */
import type { Examples } from '../examples'

export const examples: Examples = {
  'gallery/index': { shows: ['loading', 'failure', 'code'] },
  'gallery/file': { query: ({ origin }) => ({ file: `${origin}/sandbox/files/manual.pdf` }) },
}

/*
 * Adds the texts of every feature as soon as it is imported.
 */
import { addTexts, type Texts } from '@/kit/text'

const tables = import.meta.glob<Texts>(['../*/texts.ts', '../core/moreTexts.ts'], {
  eager: true,
  import: 'default',
})
Object.values(tables).forEach(addTexts)

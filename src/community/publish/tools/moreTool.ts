import IconMore from '~icons/ph/dots-three'
import { choose } from '@/kit/feedback'
import { t } from '@/kit/text'
import type { Tool } from './tool'

interface Entry {
  text: string
  run: () => unknown
}

/** The tool that offers the entries as a list; none without any. */
export function moreTool(entries: Entry[]): Tool[] {
  if (!entries.length) return []
  const run = async () => entries[(await choose({ entries })) ?? -1]?.run()
  return [{ label: t('editor.more'), icon: IconMore, run }]
}

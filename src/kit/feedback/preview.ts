/*
 * Works out which picture to start with, then shows the viewer and waits for it to finish.
 */
import { clamp } from '@/kit/clamp'
import { t } from '@/kit/text'
import '@/kit/texts'
import { ask } from './dialogs'
import PictureViewer from './PictureViewer.vue'

export interface PreviewOptions {
  urls: string[]
  current?: number | string
  indicator?: 'number' | 'dots' | 'none'
}

export async function previewImages({
  urls,
  current = 0,
  indicator = 'number',
}: PreviewOptions): Promise<void> {
  const start = typeof current === 'number' ? current : urls.indexOf(current)
  if (!urls.length) throw { code: 0, message: t('kit.noPicture') }
  // An address missing from `urls` gives -1, which is clamped to the first picture; index 7 of
  // three pictures becomes 2.
  await ask(PictureViewer, { urls, start: clamp(start, 0, urls.length - 1), indicator })
}

import { loadPart } from '@/kit/loadPart'
import { t } from '@/kit/text'
import '@/kit/texts'
import type { ChoiceOptions, DialogOptions, PromptOptions } from './dialogs'
import { toast } from './notices'
import type { PreviewOptions } from './preview'

export type { DialogOptions } from './dialogs'
export { hideLoading, isBlocked, loadingHider, showLoading, toast } from './notices'

const dialogs = () => loadPart(() => import('./dialogs'))

/** What was asked last: while the code loads, a tap on another row must not open a second question that looks the same. */
let asked: object | undefined

async function dialogsFor(question: object) {
  asked = question
  const loaded = await dialogs()
  return asked === question ? loaded : undefined
}

/** True for the confirm button, false for cancel. */
export async function confirm(options: DialogOptions): Promise<boolean> {
  const loaded = await (options.single ? dialogs() : dialogsFor(options))
  return (await loaded?.confirm(options)) ?? false
}

export async function alert(
  text: string,
  options: Omit<DialogOptions, 'content' | 'single'> = {},
): Promise<void> {
  await confirm({ ...options, content: text, single: true })
}

/** The text, or undefined when cancelled. */
export async function prompt(options: PromptOptions): Promise<string | undefined> {
  return (await dialogs()).prompt(options)
}

/** The index of the chosen entry, or undefined when cancelled. */
export async function choose(options: ChoiceOptions): Promise<number | undefined> {
  return (await dialogsFor(options))?.choose(options)
}

/** What was tapped last: while the viewer's code loads, a second tap must not open one above the other. */
let wanted: PreviewOptions | undefined

/** `current` is an index or an address. Resolves once the pictures are closed; rejects when there are none. */
export async function previewImages(options: PreviewOptions): Promise<void> {
  wanted = options
  // Offline, the viewer's code may not have been loaded yet.
  const viewer = await import('./preview').catch(() => void toast(t('kit.failed')))
  if (wanted === options) await viewer?.previewImages(options)
}

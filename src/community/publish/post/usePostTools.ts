/*
 * Builds the buttons of a post's editor from what the editor lets the member do. Mentioning
 * members gets an entry of its own, while mentioning departments joins the goods entries, which
 * `moreTool` turns into part of the list. The voice button just runs the function handed in.
 */
import { computed, reactive } from 'vue'
import IconMention from '~icons/ph/at'
import IconPlace from '~icons/ph/map-pin'
import IconVoice from '~icons/ph/microphone'
import IconAttach from '~icons/ph/paperclip'
import { t } from '@/kit/text'
import type { Editor } from '../editor/useEditor'
import { moreTool } from '../tools/moreTool'

/** The tools that add something other than text, as far as the member's rights allow them. */
export function usePostTools(editor: Editor, voiceShow: () => unknown) {
  const others = computed(() => [
    ...editor.goodsEntries,
    ...(editor.mentionsBy === 'department' ? [{ text: t('editor.at.department'), run: editor.mention }] : []),
  ])

  const mention = computed(() =>
    editor.mentionsBy === 'member'
      ? { label: t('editor.at.title'), icon: IconMention, run: editor.mention }
      : undefined,
  )

  // Without `mayAttach` the list holds `false` in place of the button, which the filter at the end
  // takes out.
  const tools = computed(() =>
    [
      { label: t('editor.voice.title'), icon: IconVoice, run: voiceShow },
      editor.mayAttach && { label: t('editor.file.add'), icon: IconAttach, run: editor.uploadFile },
      ...moreTool(others.value),
      { label: t('editor.place.title'), icon: IconPlace, run: editor.getLocation },
    ].filter((tool) => tool !== false),
  )

  return reactive({ mention, tools })
}

import { computed, reactive } from 'vue'
import IconMention from '~icons/ph/at'
import IconMore from '~icons/ph/dots-three'
import IconPlace from '~icons/ph/map-pin'
import IconVoice from '~icons/ph/microphone'
import IconAttach from '~icons/ph/paperclip'
import { choose } from '@/kit/feedback'
import { t } from '@/kit/text'
import type { Editor } from '../editor/useEditor'
import { GoodsSource } from '../tools/useGoods'

/** The tools that add something other than text, as far as the member's rights allow them. */
export function usePostTools(editor: Editor, voiceShow: () => unknown) {
  const others = computed(() =>
    [
      editor.mayShareGoods && { text: t('editor.goods.mall'), run: () => editor.pickGoods(GoodsSource.mall) },
      editor.mayShareGoods && {
        text: t('editor.goods.school'),
        run: () => editor.pickGoods(GoodsSource.school),
      },
      editor.mentionsBy === 'department' && { text: t('editor.at.department'), run: editor.mention },
    ].filter((entry) => entry !== false),
  )

  async function showMore(): Promise<void> {
    await others.value[(await choose({ entries: others.value })) ?? -1]?.run()
  }

  const mention = computed(() =>
    editor.mentionsBy === 'member'
      ? { label: t('editor.at.title'), icon: IconMention, run: editor.mention }
      : undefined,
  )

  const tools = computed(() =>
    [
      { label: t('editor.voice.title'), icon: IconVoice, run: voiceShow },
      editor.mayAttach && { label: t('editor.file.add'), icon: IconAttach, run: editor.uploadFile },
      others.value.length > 0 && { label: t('editor.more'), icon: IconMore, run: showMore },
      { label: t('editor.place.title'), icon: IconPlace, run: editor.getLocation },
    ].filter((tool) => tool !== false),
  )

  return reactive({ mention, tools })
}

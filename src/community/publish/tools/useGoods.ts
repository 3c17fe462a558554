/*
 * Connects an editor to the goods picker, a page of its own. The picker's choice reaches the
 * editor through the store behind `usePickedGoods`, not through a return value, and `composition`
 * supplies the lists to show. Everything here depends on the mall being part of the configured
 * version.
 */
import { computed } from 'vue'
import { onUnload } from '@/kit/pages'
import { t } from '@/kit/text'
import { version } from '@/community/core/appConfig'
import { wayBack } from '@/community/core/navigation/back'
import { open } from '@/community/core/routes'
import { type Goods, useInit, usePickedGoods } from '@/community/store'
import type { EditorKind } from '../editor/editorKinds'
import type { Composition } from '../editor/payload'

const MALL_EDITION = 2

const GoodsSource = { mall: 1, school: 2 }

/** What the picker calls the editors. */
const CLASSES = { post: 'forum', weibo: 'weibo', video: 'video', answer: 'quiz' }

export function useGoods(composition: Composition, { name }: EditorKind) {
  const picked = usePickedGoods()
  const hasMall = version.includes(MALL_EDITION)

  // `edit` is set only for something that already has an `editId`, and not for an answer. `type`
  // takes a value of `GoodsSource`.
  async function pickGoods(type: number): Promise<void> {
    const query = {
      type,
      class: CLASSES[name],
      edit: composition.form.editId && name !== 'answer' ? 1 : undefined,
      ...wayBack(),
    }
    await open('/packageB/add-goods/goods', { query })
  }

  // Columns and other goods are removed by different store methods. The test goes by identity, so
  // pass the very object from the list: a copy of a column would be handled as ordinary goods.
  function deleteShareGoods(goods: Goods): void {
    if (composition.columns.includes(goods)) picked.updateShareGoodsListBook(goods)
    else picked.updateShareGoodsList(goods)
  }

  // The store outlives the page, so without this the next editor would start with the goods of
  // this one.
  onUnload(picked.clearShareGoodsList)

  /** The mall's goods and the school's courses; none where members may not share them. */
  const goodsEntries = computed(() =>
    hasMall && useInit().getHaveEmpower('agapi_share_goods')
      ? [
          { text: t('editor.goods.mall'), run: () => pickGoods(GoodsSource.mall) },
          { text: t('editor.goods.school'), run: () => pickGoods(GoodsSource.school) },
        ]
      : [],
  )

  // Without the mall both lists read as empty, even if the composition holds goods from a draft.
  // The composition itself isn't changed.
  return {
    goodsEntries,
    goods: computed(() => (hasMall ? composition.goods : [])),
    columns: computed(() => (hasMall ? composition.columns : [])),
    deleteShareGoods,
  }
}

import { computed, reactive, ref, watch } from 'vue'
import { asNumber, parseJson } from '@/kit/data'
import { number, record, texts } from '@/kit/fields'
import type { ProductSku, SpecProduct } from '@/community/api/records/product'

const MAX_QUANTITY = 999

/** It may come from somebody's link. */
const readKept = record({
  values: texts,
  count: (value) => Math.max(1, Math.floor(asNumber(value))),
  plan: number,
})

/** Also if the shop doesn't say how many are left. */
const isInStock = ({ stock = 1 }: ProductSku): boolean => stock > 0

/**
 * What a buyer has chosen of a product: a value in each dimension, a price plan and a quantity. `kept` holds it as a text,
 * for a page that is opened anew.
 */
export function useSpecChoice(product: () => SpecProduct | undefined, kept = ref('')) {
  const start = readKept(parseJson(kept.value))
  /** By dimension; "" where none is chosen. */
  const values = ref(start.values)
  const wanted = ref(start.count)
  const wantedPlan = ref(start.plan)

  function keep(): void {
    kept.value = JSON.stringify({ values: values.value, count: wanted.value, plan: wantedPlan.value })
  }

  const groups = computed(() => product()?.skuList ?? [])
  const suk = computed(() => values.value.filter(Boolean).join(','))
  const sku = computed(() =>
    suk.value ? product()?.skus.find((entry) => entry.suk === suk.value) : undefined,
  )

  /** The product, with the chosen specification's figures in place of its own. */
  const shown = computed(() => {
    const base = product()
    if (!base || !sku.value) return base
    const { price, old_price, member_price, stock, image, price_project } = sku.value
    return {
      ...base,
      price,
      ot_price: old_price,
      member_price,
      stock,
      image: image || base.image,
      price_project: price_project.item.length ? price_project : base.price_project,
    }
  })

  const numberMax = computed(() =>
    Math.min(shown.value?.stock || MAX_QUANTITY, shown.value?.cart_limit || MAX_QUANTITY),
  )
  const inStock = computed(() =>
    (product()?.skus ?? []).filter(isInStock).map((entry) => entry.suk.split(',')),
  )

  /** By dimension, the values that are in stock together with what is chosen in the others. */
  const available = computed(() =>
    groups.value.map((_, group) => {
      const fits = (own: string[]) =>
        values.value.every((value, other) => !value || other === group || own[other] === value)
      return new Set(inStock.value.filter(fits).map((own) => own[group]))
    }),
  )

  // A dimension with a single value needs no tap. What is still on offer stays chosen when the product reloads.
  watch(
    () => product()?.skuList,
    (loaded) => {
      if (!loaded) return
      values.value = loaded.map(({ attr_value }, group) =>
        attr_value.length === 1
          ? attr_value.join()
          : (attr_value.find((own) => own === values.value[group]) ?? ''),
      )
    },
    { immediate: true },
  )

  return reactive({
    values,
    suk,
    sku,
    shown,
    available,
    numberMax,
    /** Each specification has plans of its own, and may have fewer. */
    planIndex: computed(() => (shown.value?.price_project.item[wantedPlan.value] ? wantedPlan.value : 0)),
    buyNumber: computed(() => Math.min(wanted.value, numberMax.value)),
    canConfirm: computed(() => !groups.value.length || (sku.value !== undefined && isInStock(sku.value))),

    /** A second tap takes the choice back. */
    selectSpec(value: string, group: number): void {
      values.value[group] = values.value[group] === value ? '' : value
      keep()
    },
    numberChange(count: number): void {
      wanted.value = count
      keep()
    },
    selectPlan(index: number): void {
      wantedPlan.value = index
      keep()
    },
  })
}

export type SpecChoice = ReturnType<typeof useSpecChoice>

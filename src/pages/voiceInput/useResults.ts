import { computed, ref } from 'vue'
import type { RecognizedProduct } from '@/bll/recognition/products'
import { totalOf } from '@/bll/recognition/totals'

/** What one recording or one photo has brought. */
export interface Result {
  key: number
  products: RecognizedProduct[]
  /** It doesn't count, until it is restored. */
  isVoided: boolean
}

let lastKey = 0

/** Everything recognised so far. Spoken and photographed goods make one document. */
export function useResults() {
  const results = ref<Result[]>([])
  const counted = computed(() =>
    results.value.filter(({ isVoided }) => !isVoided).flatMap(({ products }) => products),
  )

  const drop = ({ key }: Result) =>
    void (results.value = results.value.filter((result) => result.key !== key))

  return {
    results,
    counted,
    total: computed(() => totalOf(counted.value)),
    add: (products: RecognizedProduct[]) =>
      void results.value.push({ key: ++lastKey, products, isVoided: false }),
    drop,

    remove(result: Result, index: number) {
      result.products.splice(index, 1)
      if (result.products.length === 0) drop(result)
    },

    update({ products }: Result, was: RecognizedProduct, is: RecognizedProduct) {
      const index = products.indexOf(was)
      if (index >= 0) products[index] = is
    },
  }
}

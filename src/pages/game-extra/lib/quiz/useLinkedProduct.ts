/** The product that the link carried; without it, or when it does not come, there is no card. */
import { onLoad } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { exchangeApi } from '@/api/modules/exchange'
import { pageQuery } from '@/utils/page-query'
import { readProduct, type QuizProduct } from './questions'

export function useLinkedProduct() {
  const product = shallowRef<QuizProduct>()
  onLoad(async (query) => {
    const id = Number(pageQuery(query).product_id)
    if (id) product.value = readProduct(await exchangeApi.getBrandProductDetail(id, {}, true).catch(() => undefined))
  })
  return product
}

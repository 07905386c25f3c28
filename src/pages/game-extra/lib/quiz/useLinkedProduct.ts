/** The product that the link carried; without it, or when it does not come, there is no card. */
import { onLoad } from '@dcloudio/uni-app'
import { shallowRef } from 'vue'
import { exchangeApi } from '@/api/modules/exchange'
import { onSessionChanged } from '@/composables/useSessionChange'
import { pageQuery } from '@/utils/page-query'
import { readProduct, type QuizProduct } from './questions'

export function useLinkedProduct() {
  const product = shallowRef<QuizProduct>()
  let id = 0
  async function read() {
    if (id) product.value = readProduct(await exchangeApi.getBrandProductDetail(id, {}, true).catch(() => undefined)) ?? product.value
  }
  onLoad((query) => {
    id = Number(pageQuery(query).product_id)
    return read()
  })
  // Members may pay another price than visitors.
  onSessionChanged(read)
  return product
}

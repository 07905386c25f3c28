/** A receipt on its way: chosen, sent, read, and then among those sent before. */
import { ref, shallowRef } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { receiptApi, type ReceiptRecord } from '@/api/modules/receipts'
import { useAction } from '@/composables/useAction'
import { askBrand } from '@/composables/useColdStartTheme'
import { useListPage } from '@/composables/useListPage'
import { getAccessToken } from '@/utils/auth'
import { countIn, countOf, isBlank } from '@/utils/fields'
import { t } from '@/utils/i18n'
import { openLogin } from '@/utils/navigation'
import { reasonOr } from '@/utils/request'
import { choosePictures } from '@/utils/upload/choose'
import { readDataUrl } from '@/utils/upload/data-url'
import { receiptResult, receiptRow, refusalText, type ReceiptResult, type ReceiptRow } from './receipt'

const PAGE_SIZE = 10

export function useVoucher() {
  const merchantId = ref(0)
  let brandId = 0
  let homepageId = 0
  const storeId = ref(0)
  const image = ref('')
  const result = shallowRef<ReceiptResult>()
  const problem = ref('')

  const list = useListPage<ReceiptRow>((page) => receiptApi.getReceipts({ page, page_size: PAGE_SIZE }), {
    own: true,
    open: (query) => {
      merchantId.value = countOf(query.merchant_id)
      brandId = countOf(query.brand_id)
      homepageId = countOf(query.homepage_id)
      storeId.value = countOf(query.store_id)
    },
    read: (answer) => extractList<ReceiptRecord>(answer).map(receiptRow),
    // Without a number they can't be told apart: all of them stay.
    keyOf: ({ id }) => id || undefined,
  })

  /** Some ways in name the brand alone: its record tells the merchant, who has the same number where it doesn't. */
  async function findMerchant(): Promise<number> {
    if (!brandId && !homepageId) return 0
    return countIn(await askBrand(homepageId, brandId).catch(() => undefined), 'merchant_id') || brandId
  }

  async function choose() {
    const [path] = await choosePictures(1)
    if (!path || busy.value) return
    image.value = path
    result.value = undefined
    problem.value = ''
  }

  const { busy, run: submit } = useAction(async () => {
    if (!image.value) return
    merchantId.value ||= await findMerchant()
    if (!merchantId.value) return void (problem.value = t('diningVoucher.needMerchant'))
    if (!getAccessToken()) return void openLogin()
    problem.value = ''
    try {
      const answer = bodyOf(
        await receiptApi.submitReceipt({
          merchant_id: merchantId.value,
          store_id: storeId.value,
          image_base64: await readDataUrl(image.value),
        }),
      )
      if (isBlank(answer)) return void (problem.value = t('diningVoucher.parseFail'))
      result.value = receiptResult(answer)
      void list.refresh()
    } catch (error) {
      problem.value = refusalText(reasonOr(error, ''))
      // An answer that got lost has left its receipt there.
      void list.refresh()
    }
  })

  return { image, result, problem, busy, list, choose, submit }
}

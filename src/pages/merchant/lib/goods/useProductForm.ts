/** A product of the merchant's own, new or to be changed. What was typed stays until the server has it. */
import { onUnload } from '@dcloudio/uni-app'
import { computed, reactive, ref, toRefs } from 'vue'
import { bodyOf, extractList } from '@/api/helpers'
import { merchantApi, type MerchantProduct, type ProductCategory } from '@/api/modules/merchant'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t, textsOf, type TextKeys } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { goBack } from '@/utils/navigation'
import { isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { rememberUploads } from '@/utils/upload/remembered'
import { ownGoods, shownPictures } from './own-goods'

export const MOST_PICTURES = 9
/** Typed as text; what the server sent keeps its type. */
type Figure = string | number

const say = textsOf('merchantProductFormPage')

export function useProductForm() {
  const id = ref('')
  /** Nobody types over a product that is not there yet: saving would write blanks into it. */
  const isReady = ref(false)
  const form = reactive({
    name: '',
    categoryId: undefined as number | undefined,
    description: '',
    pointsPrice: '' as Figure,
    marketPrice: '' as Figure,
    stock: '' as Figure,
    limitPerPerson: '0' as Figure,
    status: 1,
    isRecommend: 0,
    sortOrder: '0' as Figure,
  })
  const pictures = ref<string[]>([])
  /** What the server calls the pictures that it sent. */
  let stored = new Map<string, unknown>()
  /** What the form held before anybody touched it. */
  let before = { ...form }
  const draft = reactive({ ...toRefs(form), pictures })
  const keptForm = useKeptForm('pictures')

  const upload = rememberUploads('merchant_product')
  const once = requestKeys()
  const { leave } = usePageTimers()
  const {
    record,
    state,
    open: read,
  } = useRecord(
    async (wantedId: string) => {
      const answer = bodyOf(await merchantOnly(merchantApi.getProductDetail(wantedId)))
      return Object.keys(answer).length ? ownGoods(answer) : undefined
    },
    { failure: '加载商品失败:' },
  )
  const { record: stats, open: readStats } = useRecord(async () => bodyOf(await merchantOnly(merchantApi.getProductStats())))
  const { record: categories, open: readCategories } = useRecord(
    async () => {
      // Everybody may read the categories: only the shop's own figures tell who has no shop.
      void readStats()
      return extractList(await merchantApi.getProductCategories()) as ProductCategory[]
    },
    { failure: '加载商品分类失败:' },
  )

  const fieldsOf = (product: Partial<MerchantProduct>): typeof form => ({
    name: product.name ?? '',
    categoryId: product.category_id || undefined,
    description: product.description ?? '',
    pointsPrice: product.points_price || '',
    marketPrice: product.market_price || '',
    stock: product.stock || '',
    limitPerPerson: product.limit_per_person || '0',
    status: product.status ?? 1,
    isRecommend: product.is_recommend ?? 0,
    sortOrder: product.sort_order || '0',
  })
  function fill(product: Partial<MerchantProduct>): void {
    Object.assign(form, (before = fieldsOf(product)))
    stored = shownPictures(product.images)
    pictures.value = [...stored.keys()]
  }

  async function open(wantedId = ''): Promise<void> {
    id.value = wantedId
    void readCategories()
    if (wantedId) {
      await read(wantedId)
      if (!record.value || isReady.value) return
      fill(record.value)
    }
    if (isReady.value) return
    keptForm.keep(`product_${wantedId}`, draft, ...(Object.keys(draft) as (keyof typeof draft)[]))
    isReady.value = true
  }
  // Whoever leaves a product without saving has changed their mind; a new one waits for them.
  onUnload(() => id.value && keptForm.forget())

  function findProblem(): TextKeys['merchantProductFormPage'] | undefined {
    if (!form.name.trim()) return 'namePlaceholder'
    if (!form.categoryId) return 'categoryRequired'
    return Number.parseInt(String(form.pointsPrice), 10) > 0 ? undefined : 'invalidPointsPrice'
  }

  /**
   * Colleagues change the product while the form is open, and members buy. What nobody touched here stays as it is now; pieces are
   * added to those that there are, which `stockBefore` names.
   */
  async function wholeNow(images: unknown[]): Promise<typeof form & { images: unknown[]; stockBefore?: number }> {
    if (!id.value) return { ...form, images, stock: form.stock || '0' }
    const product: Partial<MerchantProduct> = ownGoods(bodyOf(await merchantApi.getProductDetail(id.value)))
    const touched = Object.entries(form).filter(([name, value]) => value !== before[name as keyof typeof form])
    const hasOwnPictures = pictures.value.join() !== [...stored.keys()].join()
    const fields = { ...fieldsOf(product), ...Object.fromEntries(touched), images: (!hasOwnPictures && product.images) || images }
    // A server that doesn't tell it would lose it to a 0.
    if (product.stock === undefined) return { ...fields, stock: form.stock }
    const stockBefore = product.stock
    return { ...fields, stock: Math.max(0, stockBefore + numberOf(form.stock) - numberOf(before.stock)), stockBefore }
  }

  /** What was sent and not answered yet, with the form as it was then. */
  let unanswered: { body: object; typed: typeof form } | undefined
  async function update(change: { body: object; typed: typeof form }): Promise<void> {
    unanswered = change
    await merchantApi.updateProduct(id.value, once(change.body)).catch((error: unknown) => {
      if (isRefusal(error)) unanswered = undefined
      throw error
    })
    unanswered = undefined
    before = change.typed
  }

  /** Uploads go past the request client, which tells of all other failures. */
  async function sendPictures(): Promise<unknown[]> {
    try {
      const fresh = pictures.value.filter((picture) => !stored.has(picture))
      const addresses = await upload(fresh)
      return pictures.value.map((picture) => stored.get(picture) ?? { url: addresses[fresh.indexOf(picture)]! })
    } catch (error) {
      showToast(reasonOr(error, t('common.uploadFailedRetry')))
      throw error
    }
  }

  const { busy, run: save } = useAction(
    async () => {
      const problem = findProblem()
      if (problem) return showToast(say(problem))
      const images = await sendPictures()
      // It may have changed the stock already: asked for as it was, that is done once, and what was typed since is added to it.
      if (unanswered) await update(unanswered)
      const fields = await wholeNow(images)
      const { marketPrice, limitPerPerson, sortOrder } = fields
      // Whoever empties a figure means none: a server could take an empty one for "as before".
      const body = { ...fields, marketPrice: marketPrice || '0', limitPerPerson: limitPerPerson || '0', sortOrder: sortOrder || '0' }
      if (id.value) await update({ body, typed: { ...form } })
      else await merchantApi.createProduct(once(body))
      keptForm.forget()
      showToast(say(id.value ? 'updateSuccess' : 'publishSuccess'), { done: true })
      await leave(goBack, 1500)
    },
    { failure: '保存商品失败:' },
  )

  /** Not each server treats what guests pay in this way, and only ours says so. */
  const areEggsTaken = computed(() => !!stats.value?.takes_eggs_back)
  return { id, isReady, state, form, pictures, categories, readCategories, areEggsTaken, open, busy, save }
}

/** What the shop has of each product, and changing it: one at a time, or the same for all that are listed. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { merchantApi, type MerchantProduct, type StockFigures } from '@/api/modules/merchant'
import { bodyOf, extractList, isFullPage } from '@/api/helpers'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { useListPage } from '@/composables/useListPage'
import { useRecord } from '@/composables/useRecord'
import { useRefreshOnShow } from '@/composables/useRefreshOnShow'
import { finderOf } from '@/utils/chinese'
import { showToast, writeDialog } from '@/utils/dialog'
import { presentIn } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { merchantOnly } from '@/subjects/merchants/merchant-only'
import { whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { ownGoods } from './own-goods'
import { FILTERS } from './stock'

const PAGE_SIZE = 10
/** What the stock book reads, in the language of the shop's own notes. */
const BATCH_REASON = '批量调整'

export const CHANGES = [
  { id: 'add', label: 'addStock', operation: 'add' },
  { id: 'reduce', label: 'reduceStock', operation: 'sub' },
  { id: 'set', label: 'setStock', operation: 'set' },
] as const

const say = textsOf('merchantInventoryPage')

export function useStock() {
  const keyword = ref('')
  /** Further pages belong to the words that were searched for, whatever has been typed since. */
  let sought = ''
  const takeWords = () => void (sought = keyword.value.trim())
  const filter = ref('all')
  const { record: figures, open: readFigures } = useRecord(async () => {
    const answer: Partial<StockFigures> = bodyOf(await merchantOnly(merchantApi.getCurrentMerchantProducts({ page: 1, limit: 1 })))
    // Some servers send the list alone, which counts nothing.
    return presentIn(answer, 'total', 'low_stock', 'out_of_stock', 'total_value') === undefined ? undefined : answer
  })
  // Colleagues change them too.
  const { refresh } = useRefreshOnShow(readFigures, { mount: false })
  const { items, state, loadMore, reload, reset } = useListPage<MerchantProduct>(
    (page) => merchantOnly(merchantApi.getCurrentMerchantProducts({ page, limit: PAGE_SIZE, keyword: sought, status: filter.value })),
    {
      // Whoever pulls the page down looks for what stands in the field.
      beside: () => {
        takeWords()
        return refresh()
      },
      read: (answer) => extractList(answer).map(ownGoods),
      // The total beside the list may be that of all products, whatever part of them was asked for.
      hasMore: isFullPage(PAGE_SIZE),
      failure: '加载库存失败:',
    },
  )
  const readAgain = () => Promise.all([readFigures(), reload()])
  /** Whatever becomes of reading the list anew: who sees the old number would change it once more. */
  function note(id: number, operation: string, pieces: number): void {
    items.value = items.value.map((each) => {
      // Of a stock that nobody told, only a new count is known.
      if (each.id !== id || (operation !== 'set' && each.stock === undefined)) return each
      return { ...each, stock: operation === 'set' ? pieces : each.stock + (operation === 'add' ? pieces : -pieces) }
    })
  }

  /** Typing narrows what is there at once; the server is asked when the search is confirmed. */
  const listed = computed(() => {
    const { holds } = FILTERS.find(({ id }) => id === filter.value)!
    const holdsWord = finderOf(keyword.value.trim())
    return items.value.filter((product) => holdsWord(product.name ?? '') && holds(product))
  })
  function search(): void {
    takeWords()
    void reset()
  }
  function choose(id: string | number = 'all'): void {
    filter.value = String(id)
    search()
  }

  const edited = shallowRef<MerchantProduct>()
  /** Members buy while its stock is changed. */
  const product = computed(() => edited.value && (items.value.find(({ id }) => id === edited.value!.id) ?? edited.value))
  const draft = reactive({ change: 'add', quantity: '', reason: '' })
  let once = requestKeys()
  const keptForm = useKeptForm()
  function edit(chosen: MerchantProduct, quick = false): void {
    const fresh = { change: 'add', quantity: quick ? '10' : '', reason: quick ? say('quickReason') : '' }
    keptForm.begin(`${quick ? 'quick_' : ''}stock_${chosen.id}`, draft, fresh)
    edited.value = chosen
  }
  function close(): void {
    edited.value = undefined
  }

  const { busy, run: adjust } = useAction(
    async () => {
      if (!draft.quantity) return showToast(say('qtyRequired'))
      if (!draft.reason.trim()) return showToast(say('reasonRequired'))
      const { id } = product.value!
      const { operation } = CHANGES.find((change) => change.id === draft.change)!
      const wish = once({ product: id, operation, stock: Number(draft.quantity), remark: draft.reason.trim() })
      await merchantApi.adjustStock(id, wish)
      note(id, operation, wish.stock)
      // The same once more is a new delivery.
      once = requestKeys()
      // What was counted, or got the same number by hand, has the delivery that had stopped for all.
      if (operation === 'set' || (operation === 'add' && wish.stock === batch.quantity)) batch.done.add(id)
      keptForm.forget()
      close()
      showToast(say('adjustSuccess'), { done: true })
    },
    { failure: '调整库存失败:', afterwards: readAgain },
  )

  /** A batch that stopped goes on where it stopped: whoever has got the same number already does not get it twice. */
  const newBatch = (quantity = 0) => ({ quantity, keys: new Map<number, ReturnType<typeof requestKeys>>(), done: new Set<number>() })
  let batch = newBatch()
  const { busy: isAdding, run: addToAll } = useAction(
    async () => {
      const products = listed.value
      if (!products.length) return showToast(say('noAdjustable'))
      const written = await writeDialog({
        title: say('batchAdjustTitle', { n: products.length }),
        hint: say('batchQtyPlaceholder'),
        yes: t('common.confirm'),
      })
      if (!written) return
      // Of 1.5 pieces nobody can say which number was meant.
      const quantity = Number.parseFloat(written)
      if (!(quantity > 0 && Number.isInteger(quantity))) return showToast(say('validQtyRequired'))
      if (quantity !== batch.quantity || products.every(({ id }) => batch.done.has(id))) batch = newBatch(quantity)

      let done = 0
      try {
        await whileLoading(say('batchAdjusting'), async () => {
          for (const { id } of products) {
            if (!batch.keys.has(id)) batch.keys.set(id, requestKeys())
            const wish = batch.keys.get(id)!({ operation: 'add', stock: quantity, remark: BATCH_REASON })
            if (!batch.done.has(id)) {
              await merchantApi.adjustStock(id, wish)
              note(id, 'add', quantity)
            }
            batch.done.add(id)
            done++
          }
        })
        batch = newBatch()
      } catch {
        return showToast(say('batchAdjustFailed', { n: done }), { duration: 4000 })
      }
      showToast(say('adjustedCount', { n: done }), { done: true })
    },
    { afterwards: readAgain },
  )

  return {
    figures,
    keyword,
    filter,
    choose,
    listed,
    items,
    state,
    loadMore,
    search,
    product,
    draft,
    edit,
    close,
    busy,
    adjust,
    isAdding,
    addToAll,
  }
}

/** Reviewing an order: finding it, filling the form, and sending it once. */
import { computed, ref } from 'vue'
import { ORDER } from '@/api/codes/order'
import { extractList, orRefused } from '@/api/helpers'
import { orderApi, type OrderRecord } from '@/api/modules/order'
import { orderReviewApi } from '@/api/modules/order-review'
import type { Id } from '@/api/types'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { orderStatus, type Order } from '@/subjects/orders/order'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { reasonOr, whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { rememberUploads } from '@/utils/upload/remembered'
import { findOrder } from '../orders/find-order'
import { toggleTag, toReviewEntry, type ReviewEntry } from './entry'

/** For an order that the server does not know. */
async function otherOrder(): Promise<Order | undefined> {
  const completed = await orderApi.getOrderList({ status: ORDER.completed, page: 1, limit: 5 }).catch((error: unknown) => {
    logger.warn('自动查找可评价订单失败:', error)
    throw error
  })
  const other = extractList<OrderRecord>(completed).find(({ id, can_review }) => id && can_review !== false)
  return other && findOrder(other.id)
}

export function useOrderReview() {
  const entry = ref<ReviewEntry>()
  let entryOf: Id | undefined
  let isFromShop = false
  const keptForm = useKeptForm('images')
  /** The server does not know the order that was asked for; another one waits for its review. */
  const isOther = ref(false)
  let takenId: Id | undefined
  const {
    record: order,
    state,
    open: read,
    reload,
  } = useRecord(
    async (id: string, isMerchant: boolean) => {
      const askedOrder = await orRefused(findOrder(id, isMerchant))
      const found = askedOrder ?? (await otherOrder())
      isOther.value = !askedOrder && !!found && found.id !== takenId
      isFromShop = !!askedOrder && isMerchant
      // Read again as the page comes back, it leaves what was typed.
      if (found?.id !== entryOf) {
        entry.value = found && toReviewEntry(found)
        if (entry.value) {
          const name = `order_${isFromShop ? 'shop_' : ''}${found!.id}`
          keptForm.keep(name, entry.value, 'rating', 'content', 'selectedTags', 'anonymous', 'images')
        }
      }
      entryOf = found?.id
      return entry.value && found
    },
    { failure: '加载评价页面失败:' },
  )
  const { later, leave } = usePageTimers()
  const upload = rememberUploads('review')
  const once = requestKeys()

  /** An order has one review. It is shown in place of the form; a deleted one is not written anew, and samples have none. */
  const step = computed(() => {
    const { review_id, can_review, status } = order.value ?? {}
    if (review_id) return 'reviewed'
    if (can_review !== false) return 'form'
    return orderStatus(status) === ORDER.completed ? 'closed' : orderStatus(status) < ORDER.completed ? 'early' : 'off'
  })

  async function open(orderId: string, orderType = ''): Promise<void> {
    if (!orderId) {
      showToast(t('common.openFromList'))
      return void later(800, goBack)
    }
    await read(orderId, orderType === 'merchant')
  }

  /** Other stars offer other words. */
  function rate(stars: number): void {
    Object.assign(entry.value!, { rating: stars, selectedTags: [] })
  }
  function tick(tag: string): void {
    entry.value!.selectedTags = toggleTag(entry.value!.selectedTags, tag)
  }

  const { busy: submitting, run: submit } = useAction(async () => {
    const { rating, content, selectedTags, anonymous, images } = entry.value!
    try {
      await whileLoading(t('reviewPage.submitting'), async () => {
        await orderReviewApi.submitOrderReview(
          once({
            order_id: String(order.value!.id),
            ...(isFromShop && { order_type: 'merchant' }),
            rating,
            content: content.trim(),
            images: await upload(images),
            tags: selectedTags,
            anonymous,
          }),
        )
      })
    } catch (error) {
      logger.warn('提交评价失败:', error)
      return showToast(reasonOr(error, t('reviewPage.submitFailed')))
    }
    keptForm.forget()
    showToast(t('reviewPage.submitSuccess'), { done: true })
    await leave(goBack, 1500)
  })

  function takeOther(): void {
    takenId = order.value?.id
    isOther.value = false
  }

  return { entry, order, isOther, takeOther, state, step, submitting, open, reload, rate, tick, submit }
}

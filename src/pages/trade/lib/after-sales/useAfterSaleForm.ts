/** Telling the shop that something is wrong with an order. */
import { computed, reactive } from 'vue'
import { SERVICE_REASON } from '@/api/codes/after-sales'
import { orSaidMissing } from '@/api/helpers'
import { afterSalesApi } from '@/api/modules/after-sales'
import { useAction } from '@/composables/useAction'
import { useKeptForm } from '@/composables/useKeptForm'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack } from '@/utils/navigation'
import { reasonOr, whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { rememberUploads } from '@/utils/upload/remembered'
import { findOrder } from '../orders/find-order'
import { toReturnOrder } from './order'

/** The shop reads them, whatever language the member's page has. */
export const REASONS: Record<number, string> = {
  [SERVICE_REASON.mismatch]: '与描述不符',
  [SERVICE_REASON.quality]: '商品质量问题',
  [SERVICE_REASON.wrong]: '发错货',
  [SERVICE_REASON.damaged]: '商品损坏',
  [SERVICE_REASON.unwanted]: '不喜欢/不想要',
  [SERVICE_REASON.other]: '其他原因',
}

/** Begins with the first reason that its page offers; `reasons` are the words that the page has for them. */
export function useAfterSaleForm(service: number, reason: number, reasons = REASONS) {
  const form = reactive({ service, reason, description: '', images: [] as string[] })
  const {
    record: order,
    state,
    open: read,
    reload,
  } = useRecord(
    async (id: string, isMerchant: boolean) => {
      const found = await findOrder(id, isMerchant, orSaidMissing)
      return found && toReturnOrder(found)
    },
    { failure: '获取订单详情失败:' },
  )
  /** What becomes of the goods where only the price is asked back. */
  const refundNote = computed(() => {
    const key = order.value?.mustComeBack ? 'fetchedFirst' : form.reason === SERVICE_REASON.unwanted ? 'unwantedBack' : 'tOnlyRefundDesc'
    return t(`refundApplyPage.${key}`)
  })
  const { later, leave } = usePageTimers()
  const upload = rememberUploads('after_sale')
  const once = requestKeys()
  const keptForm = useKeptForm('images')
  let askedId = ''
  let isFromShop = false

  async function open(orderId: string, orderType = ''): Promise<void> {
    askedId = orderId
    isFromShop = orderType === 'merchant'
    if (!orderId) {
      showToast(t('common.openFromList'))
      return void later(800, goBack)
    }
    // Each page offers other reasons, and is known by its first.
    keptForm.keep(`return_${reason}_${isFromShop ? 'shop_' : ''}${orderId}`, form, 'service', 'reason', 'description', 'images')
    await read(orderId, isFromShop)
  }

  const { busy: submitting, run: submit } = useAction(async () => {
    const { id = askedId, points = 0 } = order.value ?? {}
    try {
      await whileLoading(t('refundApplyPage.submitting'), async () => {
        const images = await upload(form.images)
        await afterSalesApi.applyAfterSale(
          once({
            order_id: id,
            order_type: isFromShop ? 'merchant' : undefined,
            type: form.service,
            reason_type: form.reason,
            reason: reasons[form.reason],
            description: form.description.trim(),
            images,
            amount: points,
          }),
        )
      })
    } catch (error) {
      logger.warn('提交退款申请失败:', error)
      return showToast(reasonOr(error, t('refundApplyPage.submitFailedRetry')))
    }
    keptForm.forget()
    showToast(t('refundApplyPage.submitted'), { done: true })
    await leave(goBack, 1500)
  })

  /** Of an order that did not load the shop decides. */
  const canApply = computed(() => order.value?.canReturn ?? (state.value === 'error' && !!getAccessToken()))

  return { form, order, canApply, refundNote, state, submitting, open, reload, submit }
}

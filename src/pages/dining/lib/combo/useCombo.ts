/** One set meal: what is in it, and buying it. Only the server's record of a paid order says that it is bought. */
import { computed } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import { brandComboApi, type BrandCombo, type ComboOrder } from '@/api/modules/brand-combo'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { payAtHost, untilPaid } from '@/utils/host-payment'
import { t, textsOf } from '@/utils/i18n'
import { formatYuanShort } from '@/utils/money'
import { openLogin, openPage, pageUrl } from '@/utils/navigation'
import { callPlatform } from '@/utils/platform'
import { isAlreadyTold, reasonOr, whileLoading } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { dialled } from './combo'

const say = textsOf('diningCombo')

type Placed = Pick<ComboOrder, 'id' | 'order_no'>

export function useCombo() {
  const { record, state, open, reload } = useRecord(async (id: number) => {
    const found = id > 0 ? bodyOf<BrandCombo>(await orMissing(brandComboApi.getCombo(id), REFUSED.notThere)) : {}
    return found.id ? (found as BrandCombo) : undefined
  })
  const price = computed(() => numberOf(record.value?.combo_price))
  const phone = computed(() => dialled(record.value?.merchant?.phone))
  const { isGone } = usePageTimers()

  function call(): void {
    if (phone.value) void callPlatform('makePhoneCall', { phoneNumber: phone.value }).catch(() => {})
    else showToast(say('noPhone'))
  }
  const openOrders = () => openPage(pageUrl('/pages/dining/combo/orders', { brand_id: record.value?.brand_id }), { missing: say('empty') })

  async function askInShop(): Promise<void> {
    const values = { price: '', phone: phone.value }
    const isSure = await confirmDialog({
      title: say('buyTitle'),
      note: say(phone.value ? 'buyTipPhone' : 'buyTip', values),
      yes: t(phone.value ? 'diningCombo.call' : 'common.confirm'),
      no: t('common.cancel'),
    })
    if (isSure && phone.value) call()
  }

  let once = requestKeys()
  /** Nothing when it did not come to a payment; the member knows why. */
  async function prepare(comboId: number) {
    try {
      return await whileLoading(say('paying'), async () => {
        const order = bodyOf<Placed>(await brandComboApi.order(once({ combo_id: comboId })))
        if (!order.id) throw new Error(say('orderFail'))
        // Whoever taps again after this begins a new order.
        once = requestKeys()
        const { pay_params: payment } = bodyOf(await brandComboApi.pay({ order_id: order.id }))
        if (!payment?.paySign) throw new Error(say('payUnavailable'))
        return { order: order as Placed, payment }
      })
    } catch (error) {
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('orderFail')))
    }
  }

  const findPaid = ({ id, order_no }: Placed) =>
    untilPaid(
      async () =>
        extractList<ComboOrder>(await brandComboApi.getOrders({ page: 1, limit: 20 }, true)).find(
          (order) =>
            (Number(order.id) === Number(id) || (!!order_no && String(order.order_no) === String(order_no))) && Number(order.status) === 1,
        ),
      isGone,
      { tries: 5, pause: 800 },
    )

  async function tellPaid(placed: Placed): Promise<void> {
    const order = await findPaid(placed)
    if (isGone()) return
    const wantsOrders = await confirmDialog({
      title: say('paySuccess'),
      note: order?.verify_code ? say('orderOkTip', { code: order.verify_code }) : say('paySuccessTip'),
      yes: say('viewMyCombos'),
      no: t('common.close'),
    })
    if (wantsOrders) await openOrders()
  }

  const { busy, run: buy } = useAction(async () => {
    const combo = record.value
    if (!combo) return
    if (price.value <= 0) return askInShop()
    const title = say('buyTitle')
    if (!getAccessToken()) {
      const wish = { title, note: say('needLogin'), yes: say('toLogin'), no: t('common.cancel') }
      return void ((await confirmDialog(wish)) && openLogin())
    }
    const note = say('confirmContent', { n: formatYuanShort(price.value), name: combo.name })
    if (!(await confirmDialog({ title, note, yes: say('confirmBtn'), no: t('common.cancel') }))) return
    const prepared = await prepare(combo.id)
    if (!prepared) return
    const { order, payment } = prepared
    const { success, canceled } = await payAtHost({ ...payment, signType: payment.signType || 'MD5' })
    // The button is free again while the page waits for the server's word.
    if (success) void tellPaid(order)
    else showToast(say(canceled ? 'payCancel' : 'payFail'))
  })

  return { combo: record, state, price, phone, open, reload, call, buy, busy, openOrders }
}

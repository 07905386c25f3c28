/** One punch card on sale, and buying it. */
import { computed, ref } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { punchCardApi, type PunchCardRecord } from '@/api/modules/punch-card'
import { useAction } from '@/composables/useAction'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { useUserStore } from '@/stores/user'
import { confirmDialog, showToast } from '@/utils/dialog'
import { numberOf } from '@/utils/fields'
import { t, textsOf } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { goBack, openLogin, openPage } from '@/utils/navigation'
import { isAlreadyTold, isRefusal, reasonOr } from '@/utils/request'
import { requestKeys } from '@/utils/request-key'
import { confirmSale, paySale } from '../sales/payment'

const say = textsOf('punchCardDetailPage')
const MY_CARDS = '/pages/marketing/punch-card/my-cards'

function readCard(answer: unknown): PunchCardRecord | undefined {
  const found = bodyOf(answer as PunchCardRecord)
  return found.id ? (found as PunchCardRecord) : undefined
}

export function usePunchCard() {
  const user = useUserStore()
  const id = ref('')
  const {
    record: card,
    state,
    open: load,
  } = useRecord(async (wantedId: string) => readCard(await orMissing(punchCardApi.getDetail(wantedId), REFUSED.notThere)), {
    failure: '获取次卡详情失败:',
  })
  const { later, leave, isGone } = usePageTimers()
  const isLoading = computed(() => state.value === 'loading')

  function open(query: Record<string, string>): void {
    id.value = query.id ?? ''
    if (id.value) return void reload()
    state.value = 'missing'
    showToast(t('common.openFromList'))
    later(800, goBack)
  }

  async function reload(): Promise<void> {
    await load(id.value)
  }

  let once = requestKeys()

  /** Nothing where the server says nothing of the card: the next try is the same wish. */
  async function purchase(): Promise<'purchaseSuccess' | 'confirming' | 'unpaid' | undefined> {
    const answer = await punchCardApi.purchase(once({ card_id: card.value!.id }))
    if (!answer) return undefined
    const { need_pay, pay_params, order_no = '' } = bodyOf(answer)
    // The next try needs a payment of its own, and may be for a second card.
    once = requestKeys()
    if (!need_pay) return 'purchaseSuccess'
    const outcome = await paySale(pay_params)
    if (outcome === 'unopened') throw new Error()
    if (outcome === 'unpaid') return 'unpaid'
    return (await confirmSale(() => punchCardApi.getMyCard(order_no), isGone)) ? 'purchaseSuccess' : 'confirming'
  }

  /** Eggs leave at once, without the host's payment that would ask. */
  async function isSure(): Promise<boolean> {
    const { total_price, total_points, is_final } = card.value!
    const name = card.value!.name || say('fallbackName')
    const n = numberOf(total_points)
    if (numberOf(total_price) > 0 || !n) return true
    return confirmDialog({
      title: say('sureTitle', { n }),
      note: is_final ? say('sureNote', { name }) : name,
      yes: say('sureYes'),
      no: say('sureNo'),
    })
  }

  const { busy: buying, run: buy } = useAction(async () => {
    if (!user.isLoggedIn) return openLogin()
    if (!(await isSure())) return
    try {
      const outcome = await purchase()
      if (!outcome) return
      showToast(say(outcome), { done: outcome === 'purchaseSuccess' })
      if (outcome === 'unpaid') return
      // Locked until the page has gone: a tap in these seconds would buy again.
      await leave(() => openPage(MY_CARDS), 1500)
    } catch (error) {
      logger.error('购买次卡失败:', error)
      if (!isAlreadyTold(error)) showToast(reasonOr(error, say('purchaseFailToast')))
      // What keeps the member from it stands on the page then.
      if (isRefusal(error)) void reload()
    }
  })

  return { card, state, isLoading, buying, open, reload, buy }
}

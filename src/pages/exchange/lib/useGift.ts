/** One gift on a page: loads it by its token, counts the time left to claim it, pays for it and shares it. */
import { computed, ref, watch } from 'vue'
import { isNotThere, REFUSED } from '@/api/codes'
import { GIFT_STATUS } from '@/api/codes/exchange'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type GiftRecord } from '@/api/modules/exchange'
import { useCountdown } from '@/composables/useCountdown'
import { onNews } from '@/composables/useNews'
import { usePageTimers } from '@/composables/usePageTimers'
import { useRecord } from '@/composables/useRecord'
import { useShareMenu } from '@/composables/useShareMenu'
import { t } from '@/utils/i18n'
import { openPage, pageUrl } from '@/utils/navigation'
import { isRefusal, refusalOr, type ApiRequestError } from '@/utils/request/errors'
import { hushFailure } from '@/utils/request/failure-words'
import { serverNow } from '@/utils/server-time'
import { DEFAULT_SHARE_IMAGE } from '@/subjects/share/brand'
import { formatGiftCountdown, giftPaymentPage, giftSharePayload } from './gift'

async function readGift(
  token: string,
  refuse: (reason: string) => void,
): Promise<(Partial<GiftRecord> & { claimEnd?: number }) | undefined> {
  const answer = await exchangeApi.getGiftCard(token, false).catch((error: ApiRequestError) => {
    // No other try helps against a refusal.
    if (!isRefusal(error)) throw error
    hushFailure()
    // A status alone may also mean that this server never tells of gifts.
    if ((error.bizCode ?? '') !== '') refuse(isNotThere(error, REFUSED.orderMissing) ? '' : refusalOr(error, ''))
  })
  if (!answer) return undefined
  const gift = bodyOf(answer)
  const seconds = Number(gift.status) === GIFT_STATUS.waiting ? Number(gift.remain_seconds) || 0 : 0
  return { ...gift, ...(seconds && { claimEnd: serverNow() + seconds * 1000 }) }
}

/** `own`: for the pages of the giver. */
export function useGift({ own: isOwn = false } = {}) {
  const { isGone } = usePageTimers()
  const token = ref('')
  /** In the server's words; empty where it knows no such gift, nothing where it said nothing of it. */
  const refusal = ref<string>()
  const {
    record,
    state,
    open: read,
    reload,
  } = useRecord(
    (giftToken: string) => {
      refusal.value = undefined
      return readGift(giftToken, (reason) => (refusal.value = reason))
    },
    { failure: '礼物加载失败:' },
  )
  // The friend accepts it, or sends it back, while the member looks on.
  onNews(({ biz_type }) => biz_type === 'order' && !!token.value && reload())
  const gift = computed<Partial<GiftRecord>>(() => record.value ?? {})
  const status = computed(() => Number(gift.value.status) || 0)
  const loading = computed(() => state.value === 'loading')
  /** Why there is no gift to show. */
  const problem = computed(() => {
    if (state.value === 'error') return t('common.loadFailedTitle')
    return state.value === 'missing' ? refusal.value || t(token.value ? 'giftPage.missing' : 'giftPage.linkBroken') : ''
  })
  const isThere = computed(() => !!record.value)
  /** Also where nobody has said that there is none: then its token is enough to take it, or to send it on. */
  const mayExist = computed(() => isThere.value || (!!token.value && refusal.value === undefined))
  /** A gift that could not be reached may come with another try; one that is not there will not. */
  const canRetry = computed(() => state.value === 'error')
  /** As the address of the page says, until the gift itself does. */
  const givenHours = ref(24)
  const expireHours = computed(() => Number(gift.value.expire_hours) || givenHours.value)

  const { msLeft } = useCountdown(() => record.value?.claimEnd)
  /** A server may not say how long it waits. */
  const countdown = computed(() => (gift.value.remain_seconds === undefined ? '–' : formatGiftCountdown(Math.ceil(msLeft.value / 1000))))

  async function open(giftToken = '', hours = ''): Promise<void> {
    token.value = giftToken
    givenHours.value = Number(hours) || givenHours.value
    if (giftToken) return read(giftToken)
    state.value = 'missing'
  }

  // In moments a card opens the page that it was shared from: friends go on to where the gift is taken.
  watch(record, () => {
    const { is_owner, is_receiver = status.value === GIFT_STATUS.claimed } = gift.value
    if (isOwn && is_owner === false && !is_receiver && !isGone())
      void openPage(pageUrl('/pages/exchange/gift/receive', { token: token.value }), { replace: true, missing: '' })
  })

  const pay = () => openPage(giftPaymentPage({ ...gift.value, gift_token: token.value }))
  const payload = () => giftSharePayload(gift.value, token.value)
  const menu = useShareMenu({ title: () => payload().title, path: () => payload().path, imageUrl: () => payload().imageUrl })
  const shareTimeline = () => {
    const share = menu.shareTimeline()
    return { ...share, imageUrl: share.imageUrl || DEFAULT_SHARE_IMAGE }
  }

  return {
    token,
    gift,
    status,
    loading,
    problem,
    isThere,
    mayExist,
    canRetry,
    expireHours,
    countdown,
    open,
    reload,
    pay,
    shareAppMessage: menu.shareAppMessage,
    shareTimeline,
  }
}

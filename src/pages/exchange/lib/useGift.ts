/** One gift on a page: loads it by its token, counts the time left to claim it, and shares it. */
import { computed, ref, shallowRef } from 'vue'
import { GIFT_STATUS } from '@/api/codes'
import { bodyOf } from '@/api/helpers'
import { exchangeApi, type GiftRecord } from '@/api/modules/exchange'
import { useCountdown } from '@/composables/useCountdown'
import { useShareMenu } from '@/composables/useShareMenu'
import { t } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { DEFAULT_SHARE_IMAGE } from '@/utils/share/brand'
import { formatGiftCountdown, giftSharePayload } from './gift'

export function useGift() {
  const token = ref('')
  const gift = shallowRef<Partial<GiftRecord>>({})
  const loading = ref(true)
  /** Why there is no gift to show. */
  const problem = ref('')
  /** A gift that could not be reached may come with another try; one that the server refused will not. */
  const canRetry = ref(false)
  const expireHours = ref(24)
  const claimEnd = ref<number>()

  const status = computed(() => Number(gift.value.status) || 0)
  const { left } = useCountdown(() => claimEnd.value)
  const countdown = computed(() => formatGiftCountdown(Math.ceil(left.value / 1000)))

  async function open(giftToken = ''): Promise<void> {
    // A gift that is seen already stays while it is read once more.
    loading.value = !!giftToken && (giftToken !== token.value || !!problem.value)
    token.value = giftToken
    problem.value = giftToken ? '' : t('giftPage.linkBroken')
    canRetry.value = false
    if (!giftToken) return
    try {
      gift.value = bodyOf(await exchangeApi.getGiftCard(giftToken, false))
      expireHours.value = Number(gift.value.expire_hours) || expireHours.value
      const seconds = Number(gift.value.remain_seconds) || 0
      claimEnd.value = status.value === GIFT_STATUS.waiting && seconds > 0 ? Date.now() + seconds * 1000 : undefined
    } catch (error) {
      logger.error('礼物加载失败:', error)
      if (!loading.value) return
      const { message, bizCode } = error as { message?: string; bizCode?: unknown }
      problem.value = message || t('giftPage.missing')
      canRetry.value = !bizCode
    }
    loading.value = false
  }
  const reload = () => open(token.value)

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
    canRetry,
    expireHours,
    countdown,
    open,
    reload,
    shareAppMessage: menu.shareAppMessage,
    shareTimeline,
  }
}

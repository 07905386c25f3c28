/** What a report card says when it is shared. Each time the platform asks for it counts as one share. */
import { onShow } from '@dcloudio/uni-app'
import { computed, ref, type Ref } from 'vue'
import { reportCardApi, type ConsumerReportCard } from '@/api/modules/report-card'
import { textsOf } from '@/utils/i18n'
import { shortAmount } from '@/utils/money'
import { SHARE_IP_IMAGE } from '@/subjects/share/brand'
import { setPageShare } from '@/subjects/share/payload'

const say = textsOf('consumerReportCardPage')

type Channel = 'friend' | 'timeline'

export function shareQuery(card: ConsumerReportCard | undefined, me: number, channel: Channel): string {
  if (!card) return ''
  const { invite_code, inviter_user_id } = card.share ?? {}
  return Object.entries({
    atype: 'report_card',
    aid: card.id ?? '',
    channel,
    inviter: inviter_user_id || me || card.user_id || 0,
    ...(invite_code && { invite_code }),
  })
    .map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    .join('&')
}

/** `onShared` runs once the server has counted it. */
export function useCardShare(card: Ref<ConsumerReportCard | undefined>, me: Ref<number>, onShared: () => unknown) {
  const picture = ref('')
  const amounts = () => ({ cash: shortAmount(card.value?.cash_amount), points: card.value?.points_amount ?? 0 })
  const title = () => (card.value ? say('shareTitleValue', amounts()) : say('shareTitle'))

  function ask(channel: Channel) {
    if (card.value?.id) void reportCardApi.shareReportCard(card.value.id, channel).then(onShared, () => {})
    return { title: title(), query: shareQuery(card.value, me.value, channel), imageUrl: picture.value }
  }
  const shareTimeline = () => ask('timeline')
  function shareAppMessage() {
    const { query, ...words } = ask('friend')
    return { ...words, path: `/pages/trade/report-card/index?${query}` }
  }
  // For the button of the web app, which knows nothing of the page.
  onShow(() => setPageShare(shareAppMessage))

  const shareCard = computed(() => {
    const name = card.value?.recommended_benefit?.name
    return {
      type: 'report',
      layout: 'ip',
      ipImage: SHARE_IP_IMAGE,
      title: title(),
      promo: name ? say('sharePromoValue', { name }) : say('sharePromo'),
      note: card.value ? say('shareNoteValue', { count: card.value.redeemable_count || 0 }) : '',
      metas: card.value ? [say('cashMeta', amounts()), say('pointsMeta', amounts())] : [],
      cta: say('shareCta'),
      onCardReady: (path: string) => {
        picture.value = path
      },
    }
  })

  return { shareCard, shareAppMessage, shareTimeline }
}

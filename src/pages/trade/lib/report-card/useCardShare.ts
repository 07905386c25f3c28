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
  /** Most things cost eggs alone, or money alone; a friend's gift costs nothing. */
  const points = () => card.value?.points_amount ?? 0
  const cash = () => Number(card.value?.cash_amount) || 0
  function title(): string {
    const { sender, user_id } = card.value ?? {}
    // Friends pass it on as what it is: somebody else's.
    if (sender?.nickname && user_id !== me.value) return say('from', { name: sender.nickname })
    const price = [cash() && `¥${shortAmount(cash())}`, points() && say('pointsMeta', { points: points() })].filter(Boolean).join(' + ')
    return price ? say('shareTitleValue', { price }) : say('shareTitle')
  }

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
      note: card.value?.redeemable_count ? say('shareNoteValue', { count: card.value.redeemable_count }) : '',
      metas: [cash() ? say('cashMeta', { cash: shortAmount(cash()) }) : '', points() ? say('pointsMeta', { points: points() }) : ''].filter(
        Boolean,
      ),
      cta: say('shareCta'),
      onCardReady: (path: string) => {
        picture.value = path
      },
    }
  })

  return { shareCard, shareAppMessage, shareTimeline }
}

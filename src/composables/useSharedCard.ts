/**
 * Sharing a page with a card of its own. In the page:
 *   const card = useSharedCard(() => ({ title: t('helpPage.shareTitle'), promo: …, note: … }))
 *   <ShareCard v-bind="card" />
 */
import { computed, ref } from 'vue'
import { SHARE_IP_IMAGE, type PriceFigures } from '@/utils/share'
import { useShareMenu } from './useShareMenu'

export interface SharedCard {
  title: string
  /** What the message beside the card says, if not the same. */
  shareTitle?: string
  /** What the shared page is opened with, if not as now. */
  query?: string
  /** Another page than this one, which only the member may see. */
  path?: string
  promo?: string
  note?: string
  /** The card's colour; "home" without it. */
  type?:
    | 'home'
    | 'task'
    | 'invite'
    | 'product'
    | 'flash'
    | 'brand'
    | 'activity'
    | 'recycle'
    | 'rental'
    | 'report'
    | 'game'
    | 'trial'
    | 'seckill'
    | 'groupbuy'
  badge?: string
  cta?: string
  metas?: string[]
  /** A picture of what is shared, beside the duck, or in its place where the layout is empty. */
  image?: string
  layout?: string
  price?: PriceFigures
}

export function useSharedCard(read: () => SharedCard) {
  const picture = ref('')
  const card = computed(() => ({
    type: 'home',
    layout: 'ip',
    ipImage: SHARE_IP_IMAGE,
    ...read(),
    shareTitle: undefined,
    query: undefined,
    path: undefined,
    onCardReady: (path: string) => {
      picture.value = path
    },
  }))
  useShareMenu({ title: () => read().shareTitle || read().title, query: () => read().query, path: () => read().path, imageUrl: picture })
  return card
}

/**
 * Sharing a page with a card of its own. In the page:
 *   const card = useSharedCard(() => ({ title: t('helpPage.shareTitle'), promo: …, note: … }))
 *   <ShareCard v-bind="card" />
 */
import { computed, ref } from 'vue'
import { SHARE_IP_IMAGE } from '@/utils/share'
import { useShareMenu } from './useShareMenu'

export interface SharedCard {
  title: string
  promo?: string
  note?: string
  /** The card's colour; "home" without it. */
  type?: 'home' | 'task' | 'invite' | 'product' | 'brand'
  badge?: string
  cta?: string
  metas?: string[]
  /** A picture of what is shared, beside the duck. */
  image?: string
}

export function useSharedCard(read: () => SharedCard) {
  const picture = ref('')
  const card = computed(() => ({
    type: 'home',
    layout: 'ip',
    ipImage: SHARE_IP_IMAGE,
    ...read(),
    onCardReady: (path: string) => {
      picture.value = path
    },
  }))
  useShareMenu({ title: () => read().title, imageUrl: picture })
  return card
}

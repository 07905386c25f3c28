/**
 * Keeps the picture of a shared page and the words that go with it. `AppPage` does it for a page that gives it a card:
 *   const card = (): SharedCard => ({ title: t('helpPage.shareTitle'), promo: …, note: … })
 *   <AppPage :share="card">
 */
import { computed, ref } from 'vue'
import { SHARE_IP_IMAGE } from '@/subjects/share/brand'
import { useShareMenu } from './useShareMenu'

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

/**
 * Keeps the picture of a shared page and the words that go with it. `AppPage` does it for a page that gives it a card:
 *   const card = (): SharedCard => ({ title: t('helpPage.shareTitle'), promo: …, note: … })
 *   <AppPage :share="card">
 * Without a card, for now, the page has the app's usual words.
 */
import { computed, ref } from 'vue'
import { SHARE_IP_IMAGE } from '@/subjects/share/brand'
import { resolveImageUrl } from '@/utils/server-address'
import { useShareMenu } from './useShareMenu'

export function useSharedCard(read: () => SharedCard | undefined) {
  const picture = ref('')
  const card = computed(() => {
    const ownCard = read()
    return (
      ownCard && {
        type: 'home',
        layout: 'ip',
        ipImage: SHARE_IP_IMAGE,
        ...ownCard,
        shareTitle: undefined,
        query: undefined,
        path: undefined,
        onCardReady: (path: string) => {
          picture.value = path
        },
      }
    )
  })
  /** Until the card is drawn, the picture that it will hold. */
  function readPicture() {
    const ownCard = read()
    return ownCard && (picture.value || resolveImageUrl(ownCard.image))
  }
  useShareMenu({
    title: () => read()?.shareTitle || read()?.title,
    query: () => read()?.query,
    path: () => read()?.path,
    imageUrl: readPicture,
  })
  return card
}

/**
 * What a page says when it is shared, if that is more than the app's usual words:
 *   useShareMenu({ imageUrl: () => cardPath.value })
 * The build gives each page the hooks that answer with it.
 */
import { onShow } from '@dcloudio/uni-app'
import { getCurrentInstance, onMounted, toValue, type MaybeRefOrGetter } from 'vue'
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
// Not from the index beside them, which would bring the drawing of cards and posters to every page.
import { DEFAULT_SHARE_IMAGE, getDefaultShareTitle } from '@/subjects/share/brand'
import { getSharedPage, setPageShare, withInvite, type SharePayload } from '@/subjects/share/payload'

type Wish = MaybeRefOrGetter<string | undefined>

/** Read when the member shares, not before. What is missing or empty is the app's default. */
export interface ShareWishes {
  title?: Wish
  imageUrl?: Wish
  path?: Wish
  /** What the shared page is opened with, without "?". */
  query?: Wish
  /** What moments open this very page with, where friends get another one. */
  moments?: Wish
}

/** Has the host's own menu offer the page to friends and in moments. */
export const offerSharing = (): void =>
  void callPlatform('showShareMenu', { withShareTicket: true, menus: ['shareAppMessage', 'shareTimeline'] }).catch(() => {})

export function useShareMenu(wishes: ShareWishes = {}) {
  function readPath(): string {
    const query = toValue(wishes.query)
    const path = toValue(wishes.path) || getSharedPage()
    if (query === undefined) return withInvite(path)
    return withInvite(path.split('?')[0] + (query && `?${query}`))
  }
  const readTitle = () => toValue(wishes.title) || getDefaultShareTitle()
  const readImage = () => toValue(wishes.imageUrl) || ''

  const shareAppMessage = (): SharePayload => ({
    title: readTitle(),
    path: readPath(),
    imageUrl: readImage(),
    moments: toValue(wishes.moments),
  })
  const shareTimeline = () => ({ title: readTitle(), query: readPath().split('?')[1] ?? '', imageUrl: readImage() })

  const nameShare = () => setPageShare(shareAppMessage)
  onShow(nameShare)
  // When a part of the page asks for this, the first show may be over.
  if (getCurrentInstance()) onMounted(nameShare)
  return { shareAppMessage, shareTimeline }
}

/** For the city walk, whose pages say what they are: `title: () => t('share.walk.spot')`. */
export function useCitywalkShareMenu(wishes: ShareWishes = {}) {
  return useShareMenu({
    imageUrl: DEFAULT_SHARE_IMAGE,
    title: () => t('share.walkTitle'),
    ...wishes,
  })
}

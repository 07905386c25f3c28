/** What a tap on a post does: like it, follow its author, or open what it leads to. */
import { orMissing } from '@/api/helpers'
import { brandFollowApi } from '@/api/modules/brand'
import { communityApi } from '@/api/modules/community'
import { contentApi, type RelatedItem } from '@/api/modules/content'
import { cardKind, type CardItem, type CardKind } from '@/components/common/behavior-card'
import { getAccessToken, getStoredUserInfo } from '@/utils/auth'
import { authorKey, figureOf } from '@/subjects/community/content'
import { afterLike, type Likes } from '@/subjects/community/like'
import { isCitywalk, topicKey, type TopicItem } from '@/subjects/community/topic'
import { showToast } from '@/utils/dialog'
import { flagIn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'
import { logger } from '@/utils/log'
import { canOpen, openLogin, openPage, pageUrl } from '@/utils/navigation'
import { changePosts } from './feed-cache'

const NOTICE_MS = 2500
const DETAIL = '/pages/community/detail'
const PRODUCT = '/pages/community/product-detail'

/** Whether it can be read on its own page. */
export const hasDetail = canOpen(DETAIL)

/** `missing` says what is known to be wrong when there is no address. */
function open(url: string, missing: TextKey = 'communityPage.contentNoJump', isTab = false): void {
  if (!url || !canOpen(url)) showToast(t(url ? 'communityPage.contentNoJump' : missing))
  else if (isTab) openPage(url.split('?')[0]!)
  else openPage(url)
}

const withId = (path: string, id: unknown) => (Number(id) > 0 ? path + Number(id) : '')

/** An author whose page this build lacks is a name and a face, and takes no tap. */
export function openAuthor({
  _user_type,
  homepage_id,
  brand_id,
  user_id,
}: Partial<Pick<TopicItem, '_user_type' | 'homepage_id' | 'brand_id' | 'user_id'>>): void {
  const isBrand = _user_type === 'brand'
  const url = isBrand
    ? withId('/pages/venue/brand/index?homepage_id=', homepage_id || brand_id)
    : withId('/pages/user/user-profile/index?userId=', user_id)
  if (!url || canOpen(url)) open(url, isBrand ? 'communityPage.brandNoHomepage' : 'communityPage.noUserInfo')
}

function targetOf(type: CardKind, item: CardItem): { url: string; missing?: TextKey; isTab?: boolean } {
  const { game, user_card: member, card, task_link = '' } = item
  const gamePage = game?.route || (game?.code && `/pages/game/detail?id=${encodeURIComponent(game.code)}`)
  if (type === 'game' && gamePage) return { url: gamePage }
  if (type === 'user')
    return { url: member?.route || withId('/pages/user/user-profile/index?userId=', member?.user_id), missing: 'communityPage.noUserInfo' }
  const ownRoute = card?.route || (isCitywalk(item) ? task_link : '')
  return {
    url: ownRoute || (card?.kind === 'task' ? withId('/pages/task/detail?id=', card.task_id) : ''),
    isTab: !!ownRoute && card?.route_type === 'tab',
  }
}

/** A card of a page that this build lacks tells what happened, and leads nowhere. */
export function leadsOn(item: CardItem): boolean {
  const kind = cardKind(item)
  return !!kind && canOpen(targetOf(kind, item).url)
}

export function openCard({ type, item }: { type?: CardKind; item?: CardItem } = {}): void {
  if (!type || !item) return
  const { url, missing, isTab } = targetOf(type, item)
  if (url && type !== 'game' && type !== 'user' && item.card?.degraded)
    uni.showToast({ title: t('communityPage.taskCardDegraded'), icon: 'none', duration: NOTICE_MS })
  open(url, missing, isTab)
}

export const openTopic = ({ id }: Pick<TopicItem, 'id'>) => hasDetail && open(`${DETAIL}?id=${id}`)

export const openComments = ({ id }: Pick<TopicItem, 'id'>) => open(`/pages/community/comment?postId=${id}`)

export const openRelated = ({ type, target_id: id, route = '' }: RelatedItem) =>
  open(type === 'product' && id && canOpen(PRODUCT) ? pageUrl(PRODUCT, { id }) : route)

type Author = Partial<Pick<TopicItem, '_user_type' | 'user_id' | 'brand_id' | 'homepage_id'>>

/** Nobody follows themselves. */
export const isOwn = ({ _user_type, user_id }: Author) => _user_type !== 'brand' && !!user_id && user_id === Number(getStoredUserInfo()?.id)

/** As `followKey` says whom. */
export function setFollow({ _user_type: type, user_id = 0, brand_id = 0 }: Author, isWanted: boolean): Promise<unknown> {
  if (type === 'brand' && brand_id) return isWanted ? brandFollowApi.followBrand(brand_id) : brandFollowApi.unfollowBrand(brand_id)
  return isWanted ? communityApi.followUser(user_id) : communityApi.unfollowUser(user_id)
}

export function useTopicActions() {
  const running = new Set<string>()

  /** One tap, one call; a failure was told by the request client and changes nothing. */
  async function once(name: string, action: () => Promise<void>): Promise<void> {
    if (!getAccessToken()) return void openLogin()
    if (running.has(name)) return
    running.add(name)
    await action().catch((error) => logger.warn('操作未完成:', error))
    running.delete(name)
  }

  /** Shows at once, and goes back if the server says no. */
  const toggleLike = ({ id, _key, is_liked, like_count }: TopicItem) =>
    once(`like ${_key}`, async () => {
      const before = { is_liked, like_count }
      const show = (likes: Likes) => changePosts((other) => topicKey(other) === _key, likes)
      show(afterLike(before))
      try {
        const call = is_liked ? communityApi.unlikePost : communityApi.likePost
        show(afterLike(before, await call({ id, type: 'post' })))
      } catch (error) {
        show(before)
        // Perhaps only the answer got lost: the next tap would take back what nobody saw.
        const post = await orMissing(contentApi.getContentDetail(id)).catch(() => undefined)
        if (post?.id) show({ is_liked: flagIn(post, 'is_liked'), like_count: figureOf(post, 'like') })
        throw error
      }
    })

  const toggleFollow = (item: TopicItem) => once(`follow ${authorKey(item)}`, async () => void (await setFollow(item, !item.is_followed)))

  /** Once the member has passed it on. A visitor's share is not counted. */
  async function countShare({ id }: Pick<TopicItem, 'id'>): Promise<number | undefined> {
    if (!getAccessToken()) return undefined
    const answer = await communityApi.recordShare(id).catch(() => undefined)
    // Only the server knows whether it counts once more.
    const share_count = answer?.share_count
    if (share_count) changePosts((other) => other.id === id, { share_count })
    return share_count
  }

  return { toggleLike, toggleFollow, countShare }
}

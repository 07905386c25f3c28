import type { PublicUserProfile } from '@/api/modules/community'
import { normalizeCommunityImageUrl } from '@/subjects/community/images'
import { numberOf, textOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { levelName } from '@/subjects/eggs/member-level'

const say = textsOf('userProfilePage')
const MOTTO_LETTERS = 11

/** How somebody's page looks when it is shared. */
export function profileCard(profile?: PublicUserProfile): SharedCard {
  const name = textOf(profile?.nickname)
  const motto = Array.from(textOf(profile?.signature)).slice(0, MOTTO_LETTERS).join('')
  const level = numberOf(profile?.user_level)
  return {
    type: 'activity',
    title: name || say('title'),
    shareTitle: name ? say('shareTitle', { name }) : say('forwardTitle'),
    image: normalizeCommunityImageUrl(profile?.avatar),
    promo: motto || say('promo'),
    note: profile && `${say('statTopics')} ${numberOf(profile.topic_count)} · ${say('statFollowers')} ${numberOf(profile.followers_count)}`,
    badge: numberOf(profile?.is_vip) > 0 ? 'VIP' : level > 0 ? levelName(level) : '',
    cta: say('cta'),
  }
}

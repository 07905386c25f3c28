/** Who the member is as a creator, whatever an answer leaves out or writes as text. */
import type { CreatorProfile } from '@/api/modules/daren'
import { figureIn, flagIn, numberIn, textIn, type Foreign } from '@/utils/fields'

export const profileOf = (profile: Foreign<CreatorProfile>) => ({
  nickname: textIn(profile, 'nickname'),
  avatar: textIn(profile, 'avatar'),
  /** 0 for whoever is no creator. */
  level: numberIn(profile, 'level'),
  isCertified: flagIn(profile, 'is_certified'),
  fans: figureIn(profile, 'fans'),
  likes: figureIn(profile, 'likes'),
  contents: figureIn(profile, 'content_count'),
})

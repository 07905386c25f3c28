/** A creator's account elsewhere as every page reads it: one name for each fact, whichever of its names the server uses. */
import type { DarenCard } from '@/api/modules/daren-card'
import { figureIn, numberOf, recordOf, textIn, textOf, type Foreign } from '@/utils/fields'
import { currentPlatform } from './creator-platforms'

export interface CreatorCard {
  id: number
  nickname: string
  /** A code of `creator-platforms`, or one that has gone out of use. */
  platform: string
  /** Empty where the code alone says it. */
  platform_name: string
  card_url: string
  /** Undefined where the server does not count them. */
  fans_count?: number
  /** The same as lists tell it, where it may be newer than what the creator wrote. */
  followers?: number
  avatar_url: string
  is_default: boolean
  /** What one piece of work costs, in yuan; 0 where it is not said. */
  price: number
  tags: string[]
  /** What the creator does. An introduction may stand beside it. */
  description: string
  bio: string
}

export function creatorCardOf(card: Foreign<DarenCard>): CreatorCard {
  const extra = recordOf(card.extra_data)
  const tags = [extra.tags, card.tags].find(Array.isArray) ?? []
  const platform = textOf(card.platform)
  return {
    id: numberOf(card.id),
    nickname: textOf(card.nickname),
    platform: currentPlatform(platform),
    // It may be the name of what has become another one.
    platform_name: currentPlatform(platform) === platform ? textOf(card.platform_name) : '',
    card_url: textIn(card, 'card_url', 'url', 'link'),
    fans_count: figureIn(card, 'fans_count', 'followers'),
    followers: figureIn(card, 'followers', 'fans_count'),
    avatar_url: textIn(card, 'avatar_url', 'avatar'),
    is_default: numberOf(card.is_default) === 1,
    price: numberOf(extra.price, card.price),
    tags: tags.map((tag) => textOf(tag)).filter(Boolean),
    description: textOf(extra.description, card.description),
    bio: textOf(extra.bio),
  }
}

/** Posts as the pages of the community read them: every field there, every picture with its full address. */
import type { ContentRecord, DeedCard, GameCard, MemberCard, RelatedItem } from '@/api/modules/content'
import { withoutTokens } from '@/utils/emoji/table'
import { figureIn, flagIn, isPlainObject, numberOf, textOf } from '@/utils/fields'
import { sayRegion, t } from '@/utils/i18n'
import { authorOf, figureOf } from './content'
import { normalizeCommunityImageUrl } from './images'

type Served = Omit<ContentRecord, 'card' | 'game' | 'user_card' | '_children' | 'is_liked' | 'is_followed' | 'latitude' | 'longitude'>

export interface TopicItem extends Served {
  /** Unique within the feed. */
  _key: string
  _user_type: string
  pinned: boolean
  title: string
  content: string
  images: string[]
  tags: string[]
  related: RelatedItem[]
  /** 0 where nobody is named. */
  user_id: number
  user_nickname: string
  user_avatar: string
  user_level: number
  is_vip: number
  like_count: number
  comment_count: number
  share_count: number
  view_count: number
  is_liked: boolean
  is_followed: boolean
  source_type: string
  source_label: string
  source_color: string
  latitude?: number
  longitude?: number
  game?: GameCard
  card?: Required<DeedCard>
  user_card?: MemberCard
  _expanded?: boolean
  _children?: TopicItem[]
}

const ENTITIES: Record<string, string> = { '&nbsp;': ' ', '&amp;': '&', '&lt;': '<', '&gt;': '>', '&quot;': '"', '&#039;': "'" }

/** Plain words; of all tags only the line break leaves a trace. */
export const withoutMarkup = (text: unknown): string =>
  withoutTokens(textOf(text))
    .replace(/\s+/g, ' ')
    .replace(/<br ?\/?>/gi, '\n')
    .replace(/<[^>]*>/g, ' ')
    .replace(/&(?:nbsp|amp|lt|gt|quot|#039);/g, (entity) => ENTITIES[entity]!)
    .replace(/[^\S\n]+/g, ' ')
    .replace(/ ?\n ?/g, '\n')
    .trim()

export const isCitywalk = ({ source_type }: Pick<ContentRecord, 'source_type'>) => textOf(source_type).startsWith('citywalk_')

const cardOf = (card: Partial<DeedCard>): Required<DeedCard> => ({
  kind: textOf(card.kind),
  title: textOf(card.title),
  sub: textOf(card.sub),
  action_label: textOf(card.action_label),
  gallery_kind: textOf(card.gallery_kind),
  task_id: numberOf(card.task_id),
  image: normalizeCommunityImageUrl(card.image),
  reward_eggs: numberOf(card.reward_eggs),
  cost_eggs: numberOf(card.cost_eggs),
  cash: textOf(card.cash),
  order_status: textOf(card.order_status),
  route: textOf(card.route),
  route_type: card.route_type || 'navigate',
  degraded: flagIn(card, 'degraded'),
})

/** A walk through the city always has a card; what it lacks comes from the post. */
const walkCardOf = (record: ContentRecord, card: Partial<DeedCard>) =>
  cardOf({
    ...card,
    kind: card.kind || 'citywalk',
    title: card.title || record.title || record.source_label || t('communityPage.citywalkTitle'),
    sub: sayRegion(card.sub) || record.source_label || t('communityPage.citywalkSub'),
    action_label: card.action_label || t('communityPage.citywalkDetail'),
    gallery_kind: card.gallery_kind || 'landmark',
    image: card.image || record.images?.[0],
    route: card.route || record.task_link,
  })

/** Posts of several tables may have one number. */
export const topicKey = ({ _key, _table_source, id }: Pick<ContentRecord, '_key' | '_table_source' | 'id'>): string =>
  _key || `${_table_source || 'topics'}_${id}`

export function normalizeTopic(value: unknown): TopicItem | undefined {
  if (!isPlainObject(value)) return undefined
  const record = value as unknown as ContentRecord
  const { game, card, user_card: member } = record
  const pictures = Array.isArray(record.images) && record.images.length ? record.images : [record.cover_image || record.first_image]
  const author = authorOf(record)
  const place = (coordinate: unknown) => numberOf(coordinate) || undefined
  return {
    ...record,
    _key: topicKey(record),
    _user_type: record._user_type || 'user',
    pinned: flagIn(record, '_pinned', 'pinned'),
    title: textOf(record.title),
    content: withoutMarkup(record.content || record.summary),
    images: pictures.map(normalizeCommunityImageUrl).filter(Boolean),
    tags: Array.isArray(record.tags) ? record.tags : [],
    related: (Array.isArray(record.related) ? record.related : [])
      .filter(isPlainObject)
      .map((item) => ({ ...(item as unknown as RelatedItem), cover_image: normalizeCommunityImageUrl(item.cover_image) })),
    author,
    user_id: author.id,
    user_nickname: author.nickname ?? '',
    user_avatar: author.avatar ?? '',
    user_has_avatar_frame: flagIn(record.user_has_avatar_frame === undefined ? author : record, 'user_has_avatar_frame'),
    is_ai_generated: flagIn(record, 'is_ai_generated'),
    user_level: numberOf(record.user_level, author.user_level),
    is_vip: numberOf(record.is_vip ?? author.is_vip),
    like_count: figureOf(record, 'like'),
    comment_count: figureOf(record, 'comment'),
    share_count: figureOf(record, 'share'),
    view_count: numberOf(record.view_count),
    is_liked: flagIn(record, 'is_liked'),
    is_followed: flagIn(record, 'is_followed'),
    source_type: record.source_type || 'user',
    source_label: textOf(record.source_label),
    source_color: record.source_color || '#6c757d',
    latitude: place(record.latitude),
    longitude: place(record.longitude),
    product_image: normalizeCommunityImageUrl(record.product_image),
    game: isPlainObject(game)
      ? {
          code: textOf(game.code),
          name: textOf(game.name),
          icon_url: textOf(game.icon_url),
          played_count: figureIn(game, 'played_count'),
          reward_eggs: figureIn(game, 'reward_eggs'),
          route: textOf(game.route),
        }
      : undefined,
    card: isCitywalk(record) ? walkCardOf(record, card ?? {}) : isPlainObject(card) ? cardOf(card) : undefined,
    user_card: isPlainObject(member)
      ? {
          user_id: numberOf(member.user_id),
          nickname: textOf(member.nickname),
          avatar: normalizeCommunityImageUrl(member.avatar),
          fans: figureIn(member, 'fans'),
          topics: figureIn(member, 'topics'),
          route: textOf(member.route),
        }
      : undefined,
    ...(record._grouped && { _grouped: true, _expanded: false, grouped_count: numberOf(record.grouped_count) }),
    _children: record._grouped ? normalizeTopics(record._children) : undefined,
  }
}

export const normalizeTopics = (list: unknown): TopicItem[] =>
  (Array.isArray(list) ? list : []).map(normalizeTopic).filter((item) => item !== undefined)

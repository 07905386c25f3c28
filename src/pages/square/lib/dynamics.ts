/** What happened on the square, told in one sentence each. */
import type { SquareDynamicItem } from '@/api/modules/square'
import { tokenizeEmoji } from '@/utils/emoji'
import { hasOwn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'

/**
 * How events of one type are shown; actor decides whose name begins the sentence.
 */
interface Kind {
  icon: string
  label: TextKey
  /** Who did it. */
  actor: 'user' | 'brand'
}
const KINDS: Record<string, Kind> = {
  exchange: { icon: 'shop', label: 'squareDynamicsPage.typeExchange', actor: 'user' },
  brand_event: { icon: 'gift', label: 'squareDynamicsPage.typeBrandEvent', actor: 'brand' },
  daren_share: { icon: 'star', label: 'squareDynamicsPage.typeDarenShare', actor: 'user' },
  community_topic: { icon: 'chatbubble', label: 'squareDynamicsPage.typeTopic', actor: 'brand' },
}

/**
 * The check for own keys keeps a type such as 'constructor' from finding what objects inherit.
 * Undefined tells the callers to use their fallbacks.
 */
const kindOf = ({ type }: SquareDynamicItem) => (type && hasOwn(KINDS, type) ? KINDS[type] : undefined)

export function buildDynamicSentence(item?: SquareDynamicItem): string {
  if (!item) return ''
  const { user, brand, action = '' } = item
  const target = item.target || item.title || item.name || ''
  const kind = kindOf(item)
  // An unknown type has no actor to go by, so the filled parts are simply joined, as in "慢渡咖啡 开始
  // 周末".
  if (!kind) return [brand?.name, action, target].filter(Boolean).join(' ')
  const who =
    kind.actor === 'user' ? user?.nickname || t('squareDynamicsPage.userFallback') : brand?.name || t('squareDynamicsPage.brandFallback')
  return t('squareDynamicsPage.sentence', { who, action, target })
}

/** What reads the same is told once, with how often it happened; the newest keeps its place. */
export function gathered(items: SquareDynamicItem[]) {
  // A Map keeps the order in which keys were first set. Raising times later does not move a row,
  // so the first item of the list to read this way fixes its place and supplies its details.
  const rows = new Map<string, ReturnType<typeof dynamicRow> & { times: number }>()
  for (const item of items) {
    // The user is part of the key because two people without nicknames get the same sentence. With
    // neither id nor avatar that part is empty, and such items merge when type and sentence agree.
    const key = `${item.type} ${item.user?.id ?? item.user?.avatar ?? ''} ${buildDynamicSentence(item)}`
    const earlier = rows.get(key)
    if (earlier) earlier.times++
    else rows.set(key, { ...dynamicRow(item), times: 1 })
  }
  return [...rows.values()]
}

/**
 * Makes the row that gathered extends with times. A type not in KINDS serves as its own label, and
 * an empty one gets the fallback text. The shape of the picture goes by the avatar alone, while
 * the link goes by ids, with the user before the brand.
 */
export const dynamicRow = (item: SquareDynamicItem) => ({
  icon: kindOf(item)?.icon ?? 'list',
  label: kindOf(item) ? t(kindOf(item)!.label) : item.type || t('squareDynamicsPage.fallbackType'),
  avatar: item.user?.avatar || item.brand?.logo || '',
  /** Logos are rounded squares, people are round. */
  isBrand: !item.user?.avatar,
  brand: item.brand?.name ?? '',
  image: item.image ?? '',
  /** Whoever did it has a page; the event itself has none. */
  actor: item.user?.id
    ? ({ _user_type: 'user', user_id: item.user.id } as const)
    : item.brand?.id
      ? ({ _user_type: 'brand', brand_id: item.brand.id } as const)
      : undefined,
  time: item.time || item.publish_time || '',
  segments: tokenizeEmoji(buildDynamicSentence(item)),
})

/** What the card of a deed looks like and says: which kind it is, its colour, its icon and the walk's words. */
import type { ContentRecord } from '@/api/modules/content'
import { inksFor, readHex, rgbaOf } from '@/utils/colors'
import { hasOwn } from '@/utils/fields'
import { t, type TextKey } from '@/utils/i18n'

export type CardKind = 'game' | 'task' | 'exchange' | 'activity' | 'checkin' | 'citywalk' | 'user'
export type CardItem = Pick<
  ContentRecord,
  'source_type' | 'title' | 'task_name' | 'source_label' | 'task_link' | 'images' | 'user_nickname' | 'tpl' | 'game' | 'card' | 'user_card'
>

const LOOKS: Record<CardKind | 'none', { color: string; icon: string }> = {
  game: { color: '#7C3AED', icon: 'medal' },
  task: { color: '#28A745', icon: 'medal' },
  exchange: { color: '#2D9CDB', icon: 'shop' },
  activity: { color: '#198754', icon: 'calendar-filled' },
  checkin: { color: '#E8730C', icon: 'calendar-filled' },
  citywalk: { color: '#F5A623', icon: 'location-filled' },
  user: { color: '#6366F1', icon: 'person-filled' },
  none: { color: '#6C757D', icon: 'medal' },
}

const SERVED_KINDS: readonly string[] = ['task', 'exchange', 'activity', 'checkin', 'citywalk']

export function cardKind({ source_type = '', game, card, user_card }: CardItem): CardKind | undefined {
  if (source_type === 'game_reward' && game) return 'game'
  if (source_type.startsWith('citywalk_')) return 'citywalk'
  if (card?.kind) return SERVED_KINDS.includes(card.kind) ? (card.kind as CardKind) : undefined
  return user_card ? 'user' : undefined
}

/** The server names icons of another set. */
const SERVED_ICONS: Record<string, string> = Object.fromEntries(
  (
    [
      ['medal', 'controller trophy-fill trophy award'],
      ['medal-filled', 'award-fill'],
      ['shop-filled', 'bag-check-fill bag-fill building-fill cup-hot-fill'],
      ['shop', 'bag shop shop-window'],
      ['cart-filled', 'cart-fill'],
      ['cart', 'cart'],
      ['calendar-filled', 'calendar-event-fill calendar-check-fill calendar-fill'],
      ['calendar', 'calendar'],
      ['person-filled', 'person-badge-fill person-fill'],
      ['person', 'person'],
      ['gift-filled', 'gift-fill'],
      ['gift', 'gift'],
      ['star-filled', 'star-fill'],
      ['star', 'star'],
      ['wallet-filled', 'coin cash-coin'],
      ['wallet', 'wallet2'],
      ['heart-filled', 'heart-fill'],
      ['flag-filled', 'flag-fill'],
      ['checkbox-filled', 'check2-circle-fill check-circle-fill'],
      ['notification-filled', 'bell-fill'],
      ['fire-filled', 'fire lightning-charge-fill'],
      ['location-filled', 'geo-alt-fill signpost-2-fill'],
      ['location', 'geo-alt'],
      ['paperplane-filled', 'train-front-fill send-fill'],
    ] as const
  ).flatMap(([glyph, names]) => names.split(' ').map((name) => [`bi-${name}`, glyph])),
)

const ICON_WORDS: [words: RegExp, glyph: string][] = [
  [/calendar/, 'calendar-filled'],
  [/bag|shop|cart/, 'shop-filled'],
  [/trophy|medal|award|controller/, 'medal'],
  [/person/, 'person-filled'],
  [/gift/, 'gift-filled'],
  [/star/, 'star-filled'],
  [/coin|cash|wallet/, 'wallet-filled'],
  [/heart/, 'heart-filled'],
  [/flag/, 'flag-filled'],
  [/check/, 'checkbox-filled'],
  [/bell|notification/, 'notification-filled'],
  [/fire|lightning/, 'fire-filled'],
]

/** `ink` is the colour's hue in a shade that can be read. */
export function cardLook(kind: CardKind | undefined, tpl: CardItem['tpl'], isDark = false) {
  const look = LOOKS[kind ?? 'none']
  const color = /^#(?:[\da-f]{3}|[\da-f]{6})$/i.test(tpl?.color ?? '') ? tpl!.color! : look.color
  const name = String(tpl?.icon_class ?? '').toLowerCase()
  const icon = hasOwn(SERVED_ICONS, name) ? SERVED_ICONS[name]! : (ICON_WORDS.find(([words]) => words.test(name))?.[1] ?? look.icon)
  return { color, icon, ink: inksFor(readHex(color), isDark)['--brand-ink'], tint: rgbaOf(readHex(color), 0.08) }
}

const WALK_ACTIONS: [path: string, key: TextKey][] = [
  ['/citywalk/food-shop', 'communityPage.citywalkShop'],
  ['/citywalk/detail', 'communityPage.citywalkZone'],
  ['/citywalk/guide-detail', 'communityPage.citywalkGuide'],
]

export function walkOf({ card, images, title, task_name, source_label, task_link }: CardItem) {
  const route = card?.route || task_link || ''
  return {
    image: card?.image || images?.[0] || '',
    title: card?.title || title || task_name || t('communityPage.citywalkTitle'),
    sub: card?.sub || source_label || t('communityPage.citywalkSub'),
    action: card?.action_label?.trim() || t(WALK_ACTIONS.find(([path]) => route.includes(path))?.[1] ?? 'communityPage.citywalkDetail'),
  }
}

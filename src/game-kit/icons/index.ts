/** The mascot icons: small pictures of the duck and its things, found by name, by old icon names, by game or by emoji. */
import { gameImage } from '@/game-kit/catalogue/images'
import { GAME_REGISTRY } from '@/game-kit/catalogue/registry'
import { GAME_CODE_ALIASES } from '@/game-kit/codes'
import { shuffleList } from '@/game-kit/rules/random'
import { callPlatform } from '@/utils/platform'
import { within } from '@/utils/within'
import { MASCOT_ICONS, type MascotIcon } from './names'

export { shuffleList }
export type { MascotIcon }

export const IP_ICON_NAMES: ReadonlySet<string> = new Set(MASCOT_ICONS)

/** Names of the icon font, and plain words, that have a picture too. */
export const IP_ICON_ALIASES: Record<string, MascotIcon> = {
  star: 'star',
  'star-filled': 'star',
  starhalf: 'moon_crescent',
  gift: 'gift',
  'gift-filled': 'gift',
  wallet: 'coin_bag',
  'wallet-filled': 'coin_bag',
  coin: 'coin',
  vip: 'gem',
  'vip-filled': 'gem',
  medal: 'trophy',
  'medal-filled': 'trophy',
  fire: 'fire',
  'fire-filled': 'fire',
  heart: 'heart_red',
  'heart-filled': 'heart_red',
  'color-filled': 'rainbow',
  'circle-filled': 'coin',
  'smallcircle-filled': 'target',
  'flag-filled': 'target',
  'shop-filled': 'house',
  'cart-filled': 'basket',
  'camera-filled': 'eye',
  'image-filled': 'theater',
  'sound-filled': 'horn',
  'calendar-filled': 'lantern',
  'person-filled': 'run',
  'chat-filled': 'postal_horn',
  'location-filled': 'map',
  'locked-filled': 'shield',
  'info-filled': 'book',
  'map-pin': 'map',
  eye: 'eye',
  'eye-filled': 'eye',
  help: 'question',
  'help-filled': 'question',
  info: 'book',
  calendar: 'scroll',
  person: 'run',
  personadd: 'handshake',
  staff: 'handshake',
  game: 'gamepad',
  hearts: 'hearts_ring',
  '2d': 'joystick',
  search: 'magnifier',
  refresh: 'refresh',
  gear: 'hammer',
  shop: 'house',
  cart: 'basket',
  camera: 'eye',
  image: 'theater',
  sound: 'horn',
  chat: 'postal_horn',
  location: 'map',
  rocket: 'rocket',
  'rocket-filled': 'rocket',
  trophy: 'trophy',
  crown: 'crown',
  clover: 'clover',
  basketball: 'basketball',
}

export const DEFAULT_IP_ICON_POOL: MascotIcon[] = [
  'book',
  'crown',
  'smile',
  'think',
  'puff',
  'temple',
  'lion',
  'glow_star',
  'balloon',
  'refresh',
  'bulb',
  'dizzy',
  'chart',
  'eye',
  'broom',
  'fire',
  'heart_purple',
  'zodiac_rat',
  'zodiac_ox',
  'zodiac_tiger',
  'zodiac_rabbit',
  'zodiac_dragon',
  'zodiac_snake',
  'zodiac_horse',
  'zodiac_goat',
  'zodiac_monkey',
  'zodiac_rooster',
  'zodiac_dog',
  'zodiac_pig',
  'box',
  'rainbow',
  'rocket',
  'coin',
  'receipt',
  'confetti',
  'lantern',
  'ferriswheel',
  'upside_smile',
  'skull',
  'devil',
  'tower',
  'full_moon',
  'postal_horn',
  'earth',
  'briefcase',
  'theater',
  'hearts_ring',
  'house',
  'hammer',
  'medal_silver',
  'medal_bronze',
]

export const GAME_IP_ICONS: Record<string, MascotIcon> = Object.fromEntries(
  Object.entries(GAME_REGISTRY).map(([code, { icon }]) => [code, icon]),
)

const aliases = new Map(Object.entries(IP_ICON_ALIASES))
const icons = new Map(Object.entries(GAME_IP_ICONS))

/** Old codes wear the icon of the game they mean. */
const overrides = new Map(
  Object.entries(GAME_CODE_ALIASES).flatMap(([old, code]) => (icons.has(code) ? [[old, icons.get(code)!] as const] : [])),
)

/** One key for the ways in which a name may be written: "Link-Game" and "link_game", "❤" with and without its colour sign. */
export const normalizeIconKey = (key: unknown): string =>
  String(key ?? '')
    .trim()
    .toLowerCase()
    .replace(/\uFE0F/g, '')
    .replace(/[\s-]+/g, '_')

const iconsByKey = new Map([...icons].map(([code, icon]) => [normalizeIconKey(code), icon]))

export function resolveIpIconName(name?: unknown): string {
  const text = String(name ?? '')
  return aliases.get(text) ?? text
}

export const getIpIconUrl = (name?: unknown): string =>
  IP_ICON_NAMES.has(String(name)) ? gameImage(`icons/game_icon_${String(name)}.png`) : ''
export const getIpIconUrlByAlias = (name?: unknown): string => getIpIconUrl(resolveIpIconName(name))

export function getGameIpIconUrl(gameCode?: unknown): string {
  const code = String(gameCode ?? '')
  return getIpIconUrl(overrides.get(code) ?? icons.get(code) ?? iconsByKey.get(normalizeIconKey(code)))
}
export const hasGameIpIcon = (gameCode?: unknown): boolean => !!getGameIpIconUrl(gameCode)

/** Emoji by which servers name prizes and games. */
const EMOJI = new Map(
  (
    '🎮 gamepad 🕹 joystick 🎯 target ⭐ star 🌟 glow_star ✨ spark_star 🎁 gift 💰 coin_bag 🪙 coin 💎 gem 🏆 trophy 👑 crown 🔥 fire ❤ heart_red 💜 heart_purple ' +
    '🍀 clover 🌈 rainbow 🎲 dice 🃏 joker 🀄 mahjong 🧩 puzzle 🎰 slot_machine 🎡 ferriswheel 🧧 red_packet 🎟 ticket 🎫 ticket 🎈 balloon 🎉 confetti 🎊 confetti 🚀 rocket ⚡ lightning ' +
    '💣 bomb 🏀 basketball ⚽ football 🎳 bowling 🎱 billiard_ball 🍉 watermelon 🎂 cake 🔮 crystal_ball 🧠 brain 🔍 magnifier 🔑 key 🎵 music 🎣 fishing 🥚 egg 🐣 nest 🐥 chick 🦆 smile ' +
    '🏠 house 🏪 shop 🗺 map 📜 scroll 📖 book ⚔ swords 🛡 shield 💡 bulb ❓ question 🤝 handshake 🥇 medal_gold 🥈 medal_silver 🥉 medal_bronze 🌙 moon_crescent ☀ sun'
  )
    .split(' ')
    .reduce<[string, string][]>((pairs, word, index, words) => (index % 2 ? pairs : [...pairs, [word, words[index + 1]!]]), []),
)

/** For an emoji, or for any word that names an icon. */
export function getEmojiIpIconUrl(text?: unknown): string {
  const key = normalizeIconKey(text)
  return getIpIconUrl(EMOJI.get(key)) || getIpIconUrlByAlias(String(text ?? '').trim()) || getIpIconUrl(key)
}

const wholeCount = (count: unknown) => Math.max(0, Math.trunc(Number(count)) || 0)

/** Distinct icons in random order, at most `count`. */
export function pickIpIcons(count: unknown, pool?: readonly unknown[] | null): string[] {
  const names = (Array.isArray(pool) && pool.length ? (pool as unknown[]) : DEFAULT_IP_ICON_POOL).map(resolveIpIconName)
  return shuffleList([...new Set(names)].filter((name) => IP_ICON_NAMES.has(name))).slice(0, wholeCount(count))
}

/** Fetches the pictures of a game before its clock starts. A slow network holds it up for two seconds at most. */
export const loadIpIcons = (names: readonly string[]): Promise<unknown> =>
  within(2000, Promise.allSettled(names.map((name) => callPlatform('getImageInfo', { src: getIpIconUrl(name) }))))

/** Cards for memory and pairing games: `count` pairs, in random order. */
export function buildIpIconPairDeck(count: unknown, pool?: readonly unknown[] | null): string[] {
  const picked = pickIpIcons(count, pool)
  if (!picked.length) throw new Error('可用 IP 图标为空，无法生成牌堆')
  const pairs = Array.from({ length: wholeCount(count) }, (_, index) => picked[index % picked.length]!)
  return shuffleList([...pairs, ...pairs])
}

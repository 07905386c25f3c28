/** Emoji by which the server names prizes, gifts and symbols of games: the app draws its own picture or glyph for each. */
import type { MascotIcon } from '@/game-kit/icons'

export interface PrizeSymbol {
  glyph: string
  color: string
  /** Of the duck's world, see GameIpIcon. */
  picture?: MascotIcon
}

const COLOURS: Record<string, string> = {
  'heart-filled': '#DC2626',
  'star-filled': '#F59E0B',
  vip: '#7C3AED',
  'flag-filled': '#DC2626',
  'medal-filled': '#F59E0B',
  medal: '#F59E0B',
  'wallet-filled': '#F59E0B',
  'help-filled': '#9CA3AF',
}
const USUAL_COLOUR = '#EA580C'

/** Emoji, glyph and picture; a colour where the glyph's own would not fit. */
const ROWS: [emoji: string, glyph: string, picture: MascotIcon, color?: string][] = [
  ['🎁', 'gift-filled', 'gift'],
  ['🪙', 'medal', 'coin'],
  ['💎', 'vip', 'gem'],
  ['⭐', 'star-filled', 'star'],
  ['🎯', 'flag-filled', 'target'],
  ['🏆', 'medal-filled', 'trophy'],
  ['✨', 'star-filled', 'spark_star'],
  ['💰', 'wallet-filled', 'coin_bag'],
  ['🔔', 'notification-filled', 'bell'],
  ['🍀', 'flag-filled', 'clover'],
  ['🍒', 'heart-filled', 'cherries'],
  ['🍋', 'star-filled', 'lemon'],
  ['🍊', 'fire-filled', 'orange'],
  ['🍇', 'vip', 'grapes'],
  ['🍎', 'heart-filled', 'peach'],
  ['🍉', 'gift-filled', 'watermelon'],
  ['7\u20E3', 'flag-filled', 'numbers'],
  ['🎰', 'gift-filled', 'slot_machine'],
  ['😅', 'help-filled', 'smile'],
  ['😊', 'help-filled', 'smile'],
  ['💫', 'star-filled', 'comet'],
  ['📦', 'cart-filled', 'box', '#16A34A'],
  ['🎫', 'wallet-filled', 'ticket', '#2563EB'],
  ['👑', 'vip-filled', 'crown', '#F59E0B'],
  ['🎂', 'gift-filled', 'cake'],
  ['🎀', 'gift', 'gift', '#DC2626'],
  ['💝', 'heart-filled', 'heart_glow'],
]
const symbols = new Map(
  ROWS.map(([emoji, glyph, picture, color]) => [emoji, { glyph, picture, color: color ?? COLOURS[glyph] ?? USUAL_COLOUR }] as const),
)

const isGlyphName = (text: string) => /^[a-z][a-z\d-]*$/.test(text)

/** For an emoji or a glyph's name; what is neither is a gift. */
export function prizeSymbol(givenIcon?: string | null): PrizeSymbol {
  const icon = givenIcon ?? ''
  const knownSymbol = symbols.get(icon.replaceAll('\uFE0F', ''))
  if (knownSymbol) return knownSymbol
  const glyph = isGlyphName(icon) ? icon : 'gift-filled'
  return { glyph, color: COLOURS[glyph] ?? USUAL_COLOUR }
}

/** The twelve animals with what is said of them, and the records of earlier cards. */
import type { GameRecord } from '@/api/modules/game'
import type { ToldRow } from '@/components/game/fortune/told'
import type { Foreign } from '@/utils/fields'
import { ZODIAC_ANIMALS } from '@/game-kit/birthday/zodiac'
import { textsOf, sayIfKnown } from '@/utils/i18n'
import { TAROT_DECK, type Orientation } from '@/game-kit/rules/tarot'
import { sayMoment } from '@/utils/say-time'
import { inOwnWords } from '@/components/game/fortune/own-words'

/** Glyph and element of each animal, in the order of their years. */
const ROWS: [icon: string, element: string][] = [
  ['circle-filled', '水'],
  ['shop-filled', '土'],
  ['fire-filled', '木'],
  ['heart-filled', '木'],
  ['vip-filled', '土'],
  ['refresh', '火'],
  ['forward', '火'],
  ['smallcircle-filled', '土'],
  ['star-filled', '金'],
  ['calendar-filled', '金'],
  ['home-filled', '土'],
  ['wallet-filled', '水'],
]
/**
 * Joined by position, so the rows must keep the order of ZODIAC_ANIMALS. The ids start at 1: the
 * fifth row, the dragon, gets 5.
 */
export const ZODIAC_SIGNS = ROWS.map(([icon, element], index) => ({ id: index + 1, name: ZODIAC_ANIMALS[index]!, icon, element }))

/** Their pictures, for where there is room for one. */
const PICTURES = ['rat', 'ox', 'tiger', 'rabbit', 'dragon', 'snake', 'horse', 'goat', 'monkey', 'rooster', 'dog', 'pig']

/**
 * Keyed by the glyphs in ROWS; a glyph changed there needs its colour here too, or it falls back
 * to the common one.
 */
const ICON_COLOURS: Record<string, string> = {
  'circle-filled': '#F04452',
  'shop-filled': '#A855F7',
  'fire-filled': '#EA580C',
  'heart-filled': '#EC4899',
  'vip-filled': '#EAB308',
  refresh: '#14B8A6',
  forward: '#3B82F6',
  'smallcircle-filled': '#94A3B8',
  'star-filled': '#F59E0B',
  'calendar-filled': '#6366F1',
  'home-filled': '#EF4444',
  'wallet-filled': '#F97316',
}
export const iconColour = (icon: string): string => ICON_COLOURS[icon] ?? '#7C3AED'

/**
 * From the Chinese name, which the records carry, to the English one.
 */
const CARD_NAMES = Object.fromEntries(TAROT_DECK.map(({ name, english }) => [name, english]))
export const cardName = (name: string) => inOwnWords(CARD_NAMES, name)

const say = textsOf('zodiacTarotPage')
/**
 * The stored name stays Chinese and is the key for finding the animal; only what is shown gets
 * translated, by id. A name that is not among the twelve is shown as it came.
 */
export const signName = (name: string): string => {
  const sign = ZODIAC_SIGNS.find((one) => one.name === name)
  return sign ? sayIfKnown(`zodiacTarotPage.animal${sign.id}`, name) : name
}

/**
 * Keeps the raw orientation beside its translated text, so that code need not compare words that
 * change with the language.
 */
export interface DrawRecord extends ToldRow {
  orientation: Orientation
}

/**
 * The first value that is not empty, as text: '' and '马' give '马'. Zero counts as empty too, and
 * with nothing left the answer is ''.
 */
const textOf = (...values: unknown[]): string => String(values.find(Boolean) ?? '')

/**
 * Turns a record into a row for the list. Fields may come under more than one name, and each may
 * be missing, so an empty record still gives a full row with general words and a star.
 */
export function drawRecord(record: Foreign<GameRecord> & Record<string, unknown>): DrawRecord {
  const zodiac = textOf(record.zodiac, record.zodiac_name)
  // Looks for the name as stored, before any translation.
  const sign = ZODIAC_SIGNS.find(({ name }) => name === zodiac)
  const card = textOf(record.card_name, record.cardName)
  // Only the exact lower-case word counts as reversed; 'REVERSED' or a missing value reads as
  // upright.
  const orientation = record.orientation === 'reversed' ? 'reversed' : 'upright'
  // Ids start at 1 and the pictures at 0: the dragon, 5, takes PICTURES[4] and becomes
  // zodiac_dragon.
  return {
    icon: sign ? `zodiac_${PICTURES[sign.id - 1]}` : 'star-filled',
    name: [zodiac ? signName(zodiac) : say('cardPattern'), card ? cardName(card) : say('result')].join(' · '),
    time: sayMoment(textOf(record.played_at, record.time, record.created_at)),
    result: say(orientation),
    orientation,
  }
}

/** What stands there until the member has drawn. */
export const sampleRecords = (): DrawRecord[] => [
  drawRecord({ zodiac: '龙', card_name: '恋人', time: say('sample1'), orientation: 'upright' }),
  drawRecord({ zodiac: '兔', card_name: '愚者', time: say('sample2'), orientation: 'upright' }),
  drawRecord({ zodiac: '马', card_name: '战车', time: say('sample3'), orientation: 'reversed' }),
]

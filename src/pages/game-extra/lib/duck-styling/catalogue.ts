/** The wardrobe, the styles and the themes. */
import type { TextKeys } from '@/utils/i18n'
import { piecesOf, type WardrobeSlot } from '@/game-kit/wardrobe'
import { capital } from '@/utils/tables'
import { figureIn, readTerms, wholeOf, type RoundTerms } from '../round-config'

/**
 * The highest score follows from these: 3 rounds × 100 points × 4 = 1200.
 */
export const STYLING_RULES = {
  rounds: 3,
  lookSize: 3,
  slotCount: 8,
  wardrobeMin: 8,
  maxScorePerLook: 100,
  /** Points of the game for each point of a look. */
  scoreScale: 4,
  starTwo: 55,
  starThree: 85,
} as const

/**
 * Narrows the text keys to those with a given beginning, so that a misspelt brand key below fails
 * to compile.
 */
type KeyOf<Kind extends string> = Extract<TextKeys['duckStylingPage'], `${Kind}${string}`>

/**
 * Derives the text keys and the layer picture from the slot's name: hat gives layer_hat.png. The z
 * value is independent of the place in the list.
 */
const slot = (name: WardrobeSlot, color: string, z: number, required = false) => {
  const label = `slot${capital(name)}` as const
  return { slot: name, label, hint: `${label}Hint` as const, color, layer: `layer_${name}.png`, z, required }
}
/**
 * The order here becomes that of SLOT_NAMES, and with it the order of the items in a trace, of the
 * pieces in an evaluated look and of the steps in which an outfit is put on.
 */
export const STYLING_SLOTS = [
  slot('top', '#EF8C78', 4, true),
  slot('bottom', '#72B7B2', 2, true),
  slot('accessory', '#E9B85F', 9, true),
  slot('hat', '#C58BE0', 7),
  slot('scarf', '#7FC9AA', 6),
  slot('shoes', '#5B9BE0', 3),
  slot('bag', '#D8A24A', 5),
  slot('glasses', '#9A8CE0', 8),
] as const
export const SLOT_NAMES = STYLING_SLOTS.map(({ slot: name }) => name)
/**
 * Yields top, bottom and accessory. Their number equals lookSize, so a look of just these keeps
 * its full worth.
 */
export const REQUIRED_SLOTS = STYLING_SLOTS.filter(({ required }) => required).map(({ slot: name }) => name)

export const STYLE_TAGS = ['formal', 'casual', 'sport', 'festive', 'warm', 'cool'] as const
export type StyleTag = (typeof STYLE_TAGS)[number]
export const STYLE_TAG_LABELS = Object.fromEntries(STYLE_TAGS.map((tag) => [tag, `tag${capital(tag)}`])) as Record<StyleTag, KeyOf<'tag'>>

/**
 * The weights are matched to STYLE_TAGS by position alone. For commute this gives formal 40,
 * casual 12, sport 4, festive 0, warm 16 and cool 20; reordering the styles would silently change
 * what each theme likes.
 */
const theme = (code: 'commute' | 'date' | 'sport' | 'festival', icon: string, color: string, ...weights: number[]) => {
  const name = `theme${capital(code)}` as const
  return {
    code,
    name,
    hint: `${name}Hint` as const,
    icon,
    color,
    weights: Object.fromEntries(STYLE_TAGS.map((tag, i) => [tag, weights[i]!])),
  }
}
export type StylingTheme = ReturnType<typeof theme>
/** What each style is worth, in the order of the styles. */
export const STYLING_THEMES: readonly StylingTheme[] = [
  theme('commute', 'briefcase', '#E9B85F', 40, 12, 4, 0, 16, 20),
  theme('date', 'heart', '#E27880', 26, 6, 0, 34, 20, 10),
  theme('sport', 'rocket', '#69B7A7', 2, 18, 46, 0, 8, 22),
  theme('festival', 'gift', '#D17B59', 2, 12, 4, 48, 22, 4),
]
/**
 * An unknown code falls back to the first theme, commute, so callers always get weights to score
 * with.
 */
export const themeOf = (code: unknown): StylingTheme => STYLING_THEMES.find((one) => one.code === code) ?? STYLING_THEMES[0]!

/** Three directions that don't go together. */
export const CONFLICT_SIGNATURE = ['formal', 'sport', 'festive'].sort().join('|')

export interface StylingItem {
  id: string
  slot: WardrobeSlot
  /** The first one is its main direction. */
  tags: StyleTag[]
  /** Its picture; without one that of its slot. */
  card: string
  /** Keys of its name, and of the brand that makes it. */
  name: TextKeys['duckStylingPage']
  brand?: TextKeys['duckStylingPage']
}

/** The style of each piece, in the order of the wardrobe: one of each in every slot. */
const STYLES: Record<WardrobeSlot, string> = {
  top: 'cool formal casual sport festive warm',
  bottom: 'casual formal sport festive warm cool',
  accessory: 'festive formal casual sport warm cool',
  hat: 'sport formal casual festive warm cool',
  scarf: 'warm formal casual sport festive cool',
  shoes: 'sport formal casual festive warm cool',
  bag: 'formal casual sport festive warm cool',
  glasses: 'formal casual sport festive warm cool',
}
/**
 * Looked up by the whole id of a piece; one that is not listed has no brand.
 */
const BRANDS: Record<string, KeyOf<'brand'>> = {
  top_04: 'brandQile',
  bottom_05: 'brandYunduo',
  accessory_03: 'brandPembrik',
  hat: 'brandPembrik',
  scarf: 'brandYunduo',
  shoes: 'brandQile',
  bag_02: 'brandPembrik',
  glasses_03: 'brandQile',
}
/**
 * A piece's place in its slot's list picks the word in STYLES, so the second top is formal. Both
 * orders have to stay in step, and a seventh piece in a slot would need a seventh word, or its tag
 * would be undefined.
 */
export const STYLING_CATALOGUE: readonly StylingItem[] = SLOT_NAMES.flatMap((name) =>
  piecesOf(name).map((id, i) => ({
    id,
    slot: name,
    tags: [STYLES[name].split(' ')[i] as StyleTag],
    card: `${id}.png`,
    name: `itemStyle${capital(id.replace('_', ''))}` as KeyOf<'itemStyle'>,
    brand: BRANDS[id],
  })),
)
/**
 * An empty card counts as none: for the slot hat it gives hat.png.
 */
export const itemCardFile = ({ card, slot: name }: Pick<StylingItem, 'card' | 'slot'>) => card || `${name}.png`

export interface StylingConfig extends RoundTerms {
  maxRoundScore: number
  minDurationSeconds: number
}
export const STYLING_CONFIG_DEFAULTS = {
  maxRoundScore: STYLING_RULES.rounds * STYLING_RULES.maxScorePerLook * STYLING_RULES.scoreScale,
  minDurationSeconds: 5,
}

/**
 * A record can lower the maximum but not raise it: 1000 stays 1000, 0 stays 0 and 5000 becomes
 * 1200. The duration is at least one second. The camel-case names are accepted too, which lets a
 * config that was already read pass through here again when a round is scored.
 */
export function readStylingConfig(record?: unknown): StylingConfig {
  const { maxRoundScore: most, minDurationSeconds: seconds } = STYLING_CONFIG_DEFAULTS
  return {
    maxRoundScore: Math.min(most, wholeOf(figureIn(record, ['max_round_score', 'maxRoundScore', 'max_score']), most)),
    minDurationSeconds: Math.max(1, wholeOf(figureIn(record, ['min_duration_seconds', 'minDurationSeconds']), seconds)),
    ...readTerms(record),
  }
}

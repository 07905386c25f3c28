/** How each mascot icon is drawn: the duck and its things by us, all else by the emoji set. */
import { readFileSync } from 'node:fs'
import type { MascotIcon } from '../../src/game-kit/icons/names'
import { XMLNS, place, thing } from './drawing'
import { CROWN, FACES, duckFace, type FaceName } from './duck-face'

/**
 * No width is set here, because the drawings differ in scale: a line of 3 suits the paw's box of
 * 52, one of 4.4 the whole duck.
 */
const LINE = 'stroke="#4A2B16" stroke-linecap="round" stroke-linejoin="round"'
const EGG = 'M12 1.6C17 1.6 21 9 21 14.2C21 19.2 17.1 22.4 12 22.4C6.9 22.4 3 19.2 3 14.2C3 9 7 1.6 12 1.6Z'

/**
 * The file is read when an icon is asked for, not on import, so a missing one fails only then.
 */
const duck = (name: string) => readFileSync(`build/artwork/mascots/${name}.svg`, 'utf8')
/**
 * Unlike the function of this name in paint.ts, it takes a viewBox and sets no size. `place` looks
 * for that viewBox when it fits the result into another drawing.
 */
const drawing = (viewBox: string, content: string) => `<svg ${XMLNS} viewBox="${viewBox}">${content}</svg>`

/** Every rank has a duck of its own. */
const RANKS: Record<string, string> = {
  A: 'duck_hatch',
  2: 'xiaopembrik',
  3: 'main',
  4: 'duck_wave',
  5: 'duck_run',
  6: 'renwuya',
  7: 'duck_egg',
  8: 'duck_eggs',
  9: 'quanyiya',
  10: 'duck_cheer',
  J: 'jifenya',
  K: 'duck_vip_offer',
}
/**
 * The outer tag of `main` is taken off so that the duck can stand in a taller box: the crown's
 * middle peak ends at 22 - 21 * 1.1 = -1.1, above the zero line. `replaceAll` is needed because
 * the band and both side balls are gold.
 */
const queen = () =>
  drawing(
    '-4 -24 248 264',
    duck('main').replace(/^<svg[^>]*>|<\/svg>\s*$/g, '') +
      `<g transform="translate(120 22) scale(1.1)">${CROWN.replaceAll('#FFBC38', '#FF9DB0')}</g><path d="M76 74l-8 -6M164 74l8 -6" stroke-width="4.4" ${LINE}/>`,
  )

/** Rows of small eggs, and the gold one in the middle. */
const cardBack = (from: string, to: string, margin: number) =>
  drawing(
    '0 0 250 350',
    `<defs><radialGradient id="yolk"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></radialGradient></defs>
  <rect width="250" height="350" rx="26" fill="#fff"/><rect x="${margin}" y="${margin}" width="${250 - 2 * margin}" height="${350 - 2 * margin}" rx="${26 - margin / 2}" fill="url(#yolk)"/>
  <g fill="#fff" opacity=".2">${Array.from({ length: 35 }, (_, index) => `<path transform="translate(${28 + (index % 5) * 42 + (Math.floor(index / 5) % 2 ? 14 : 0)} ${30 + Math.floor(index / 5) * 43}) scale(.8)" d="${EGG}"/>`).join('')}</g>
  ${place(duck('gold-egg'), 65, 115, 120)}`,
  )

/**
 * Entries are functions, so nothing is drawn or read before `mascotIcon` calls one. The spreads at
 * the end add the faces and ranks; being last, they would win over an equal name above, and the
 * compiler sees their keys as plain strings. The queen is written out because she is put together,
 * not read from one file.
 */
const own: Partial<Record<MascotIcon, () => string>> = {
  duck_paw: () =>
    drawing(
      '-26 -26 52 52',
      `<path d="M0 22C-5 22 -6 15 -8 8L-21 -8C-25 -14 -17 -20 -12 -15L-7 -11L-5 -18C-3 -24 3 -24 5 -18L7 -11L12 -15C17 -20 25 -14 21 -8L8 8C6 15 5 22 0 22Z" fill="#3D6FA8" stroke-width="3" ${LINE}/><path d="M0 8V-11M-4 9L-13 -5M4 9L13 -5" stroke-width="2.2" opacity=".5" ${LINE}/>`,
    ),
  // The box starts at negative values because `CROWN` is drawn around 0 0.
  duck_crown: () => drawing('-38 -30 76 50', CROWN.replaceAll('#FFBC38', '#1FA37F')),
  gold_egg: () => duck('gold-egg'),
  // The three colours are those of the gold egg's file; if they change there, this egg stays gold.
  heart_egg: () => duck('gold-egg').replace('#FFBC38', '#F2694C').replace('#F0931A', '#D64A31').replace('#95530C', '#8A2A18'),
  celebrate: () => duck('duck_cheer'),
  run: () => duck('duck_run'),
  chick: () => duck('xiaopembrik'),
  // The egg comes last to lie on top. At 54, 36 with a side of 44 its middle is 76, 58, almost the
  // middle of the front card.
  cards: () =>
    drawing(
      '0 0 120 120',
      `<g stroke-width="4" ${LINE}><rect x="16" y="22" width="56" height="78" rx="9" fill="#128270" transform="rotate(-14 44 61)"/><rect x="48" y="20" width="56" height="78" rx="9" fill="#FFFDF8" transform="rotate(10 76 59)"/></g>${place(duck('gold-egg'), 54, 36, 44)}`,
    ),
  // The second thing covers the first where they overlap, here between 46 and 96.
  power_cell: () => drawing('0 0 120 120', place(thing('battery'), 0, 0, 96) + place(thing('electric-plug'), 46, 46, 74)),
  cog_handle: () => drawing('0 0 120 120', place(thing('joystick'), 12, 0, 96) + place(thing('gear'), 50, 50, 70)),
  card_rank_Q: queen,
  // The last number is the white margin, which also sets the inner corners: 16 leaves a field of
  // 218 by 318 with radius 18, while 8 leaves 234 by 334 with radius 22.
  card_back: () => cardBack('#FFC65C', '#F5A623', 16),
  card_back_full: () => cardBack('#FFC65C', '#F5A623', 8),
  blackjack_back_pembrik: () => cardBack('#23A088', '#0B6253', 8),
  ...Object.fromEntries(FACES.map((name) => [name, () => duckFace(name as FaceName)])),
  ...Object.fromEntries(Object.entries(RANKS).map(([rank, name]) => [`card_rank_${rank}`, () => duck(name)])),
}

/** Where the emoji set has another name for the thing. */
const OTHER_NAMES = Object.fromEntries(
  `
  nest nest-with-eggs; spade spade-suit; mahjong mahjong-red-dragon; dice game-die;
  zodiac_rat rat; zodiac_ox ox; zodiac_tiger tiger-face; zodiac_rabbit rabbit-face; zodiac_dragon dragon-face; zodiac_snake snake; zodiac_horse horse-face; zodiac_goat goat;
  zodiac_monkey monkey-face; zodiac_rooster rooster; zodiac_dog dog-face; zodiac_pig pig-face; whale spouting-whale;
  spark_star sparkles; glow_star glowing-star; star_dust dizzy; heart_red red-heart; heart_purple purple-heart; heart_glow sparkling-heart; hearts_ring revolving-hearts; gem gem-stone;
  medal_gold 1st-place-medal; medal_silver 2nd-place-medal; medal_bronze 3rd-place-medal; coin_bag money-bag; gift wrapped-gift; red_packet red-envelope; confetti party-popper; lantern red-paper-lantern;
  target bullseye; question red-question-mark; bulb light-bulb; lightning high-voltage; boom collision; dash dashing-away; muscle flexed-biceps; point_up index-pointing-up; hundred hundred-points;
  keycap keycap-1; step_back right-arrow-curving-left; numbers input-numbers; yinyang yin-yang; cell white-square-button; refresh counterclockwise-arrows-button; shuffle shuffle-tracks-button;
  moon last-quarter-moon-face; full_moon full-moon-face; moon_crescent crescent-moon; wave water-wave; earth globe-showing-asia-australia; map world-map; mountain snow-capped-mountain; beach beach-with-umbrella;
  clover four-leaf-clover; tree deciduous-tree; blossom cherry-blossom; orange tangerine; corn ear-of-corn; cake birthday-cake; coffee hot-beverage; ice_cream soft-ice-cream;
  shop convenience-store; temple classical-building; tower tokyo-tower; ferriswheel ferris-wheel; ufo flying-saucer; plane airplane; car automobile; ship sailboat;
  book open-book; palette artist-palette; frame framed-picture; theater performing-arts; horn loudspeaker; music musical-notes; piano musical-keyboard; headphones headphone; microphone studio-microphone;
  clock alarm-clock; hourglass hourglass-not-done; chart bar-chart; puzzle puzzle-piece; gamepad video-game; box package; screw nut-and-bolt; magnifier magnifying-glass-tilted-left;
  cog gear; plug electric-plug; cabinet file-cabinet; knobs control-knobs; pass identification-card; lock locked; swords crossed-swords; bow bow-and-arrow; fishing fishing-pole; climb person-climbing; hat top-hat; football soccer-ball; billiard_ball pool-8-ball;
  devil smiling-face-with-horns; monster_pixel alien-monster`
    .split(';')
    .map((pair) => pair.trim().split(/\s+/)),
)

/**
 * Looks first for a drawing of our own, then for another name, and last turns underscores into
 * hyphens: `heart_red` becomes `red-heart` by the table, `racing_car` becomes `racing-car` by the
 * rule. A name that the set lacks makes `thing` throw.
 */
export function mascotIcon(name: MascotIcon): string {
  const draw = own[name]
  // `hasOwn` keeps names that objects inherit from counting as entries of the table.
  return draw ? draw() : thing(Object.hasOwn(OTHER_NAMES, name) ? OTHER_NAMES[name]! : name.replaceAll('_', '-'))
}

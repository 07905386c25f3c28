/** The head of the duck, cut from the full figure, in the moods that games show. */

const LINE = 'stroke="#4A2B16" stroke-linecap="round" stroke-linejoin="round"'
/**
 * Drawn twice by `duckFace`: first as a fill, then as a stroke above the shade, so that the line
 * covers the shade's edge. It is even about x = 120, which the eyes and beak count from too.
 */
const HEAD = 'M120 26C158 26 185 50 185 84C185 118 158 142 120 142C82 142 55 118 55 84C55 50 82 26 120 26Z'

/**
 * The glint is moved to the right in both eyes, not mirrored, so the light seems to come from one
 * side.
 */
const openEye = (x: number) =>
  `<ellipse cx="${x}" cy="82" rx="7.8" ry="9.6" fill="#4A2B16"/><circle cx="${x + 2.6}" cy="78" r="3" fill="#fff"/>`
/**
 * SVG's y grows downwards, so a control point at 73 above ends at 87 bends the line up, to 80 in
 * the middle.
 */
const happyEye = (x: number) => `<path d="M${x - 9} 87Q${x} 73 ${x + 9} 87" fill="none" stroke-width="6" ${LINE}/>`
/**
 * The reverse of the happy eye: the control point at 91 lets the line sag from 80 to 85.5.
 */
const shutEye = (x: number) => `<path d="M${x - 9} 80Q${x} 91 ${x + 9} 80" fill="none" stroke-width="6" ${LINE}/>`
const crossEye = (x: number) => `<path d="M${x - 8} 74L${x + 8} 90M${x + 8} 74L${x - 8} 90" fill="none" stroke-width="6" ${LINE}/>`
/**
 * The centres lie 32 to either side of x = 120. Brows in `MOODS` are written out for these places
 * and don't follow if the eyes move.
 */
const both = (eye: (x: number) => string) => eye(88) + eye(152)

const NOSE = '<path d="M-5.5 -4.6v1.4M5.5 -4.6v1.4" stroke="#E97C18" stroke-width="3" stroke-linecap="round"/>'
/**
 * Coordinates count from the beak's middle, which lands on 120, 102. `below` is drawn first, so
 * the upper bill hides the flat top edge of the open mouth.
 */
const beak = (below: string) =>
  `<g transform="translate(120 102) scale(1.08)">${below}<path d="M-29 -1C-24 -8 -13 -11 0 -11C13 -11 24 -8 29 -1C31 4 25 7 19 8C8 11 -8 11 -19 8C-25 7 -31 4 -29 -1Z" fill="#FF9D33" stroke-width="4.4" ${LINE}/>${NOSE}</g>`
const calm = beak(`<path d="M-17 7C-12 21 12 21 17 7Z" fill="#E97C18" stroke-width="4.4" ${LINE}/>`)
const laughing = beak(
  `<path d="M-17 7C-16 22 -8 28 0 28C8 28 16 22 17 7Z" fill="#8C3A1E" stroke-width="4.4" ${LINE}/><path d="M-9.5 22C-6 15 6 15 9.5 22C6 26.5 -6 26.5 -9.5 22Z" fill="#FF9582"/>`,
)
/**
 * This bill has a shape of its own and no lower half, so it can't come from `beak`. Its transform
 * repeats the one there; the two must agree or the mouth jumps between moods.
 */
const pressed = `<g transform="translate(120 102) scale(1.08)"><path d="M-27 4C-25 -6 -13 -11 0 -11C13 -11 25 -6 27 4C28 9 21 11 14 9C5 7 -5 7 -14 9C-21 11 -28 9 -27 4Z" fill="#FF9D33" stroke-width="4.4" ${LINE}/>${NOSE}</g>`

/**
 * Drawn around 0 0, so whoever uses it sets the place. game-icons.ts recolours it by searching for
 * '#FFBC38'; with another gold here, those crowns would keep this colour.
 */
export const CROWN =
  `<path d="M-25 8L-30 -15L-13 -5L0 -21L13 -5L30 -15L25 8C10 12 -10 12 -25 8Z" fill="#FFBC38" stroke-width="4.8" ${LINE}/><circle cy="1" r="3.6" fill="#F2694C"/>` +
  `<circle cx="-30" cy="-16" r="3" fill="#FFBC38" stroke-width="3" ${LINE}/><circle cx="30" cy="-16" r="3" fill="#FFBC38" stroke-width="3" ${LINE}/>`

/** A fool's cap of two colours. */
const cap = (left: string, right: string) =>
  `<g stroke-width="4.8" ${LINE}><path d="M120 40C96 22 70 18 44 34C52 42 60 52 66 66C84 52 100 46 120 46Z" fill="${left}"/><path d="M120 40C144 22 170 18 196 34C188 42 180 52 174 66C156 52 140 46 120 46Z" fill="${right}"/>` +
  `<path d="M90 50C96 26 106 8 120 -4C134 8 144 26 150 50C130 42 110 42 90 50Z" fill="#FFBC38"/><circle cx="44" cy="36" r="8" fill="#FFF1C9"/><circle cx="196" cy="36" r="8" fill="#FFF1C9"/><circle cx="120" cy="-4" r="8" fill="#FFF1C9"/></g>`

const drop = `<path d="M168 88C175 98 178 104 178 109C178 116 174 120 168 120C162 120 158 116 158 109C158 104 161 98 168 88Z" fill="#8FD0F0" stroke-width="4" ${LINE}/>`
/**
 * The clouds reach from about x = 16 to 224, past the usual box of 48 to 192, which is why `puff`
 * brings a wider one.
 */
const steam = `<g fill="#fff" stroke-width="4.4" ${LINE}><path d="M38 100C26 96 14 102 16 112C18 122 32 122 36 116C42 120 50 114 46 106C44 102 42 100 38 100Z"/><path d="M202 100C214 96 226 102 224 112C222 122 208 122 204 116C198 120 190 114 194 106C196 102 198 100 202 100Z"/></g>`
const wing = `<path d="M146 156C138 142 146 126 160 128C172 118 188 128 184 142C180 158 160 168 146 156Z" fill="#FFFDF8" stroke-width="4.8" ${LINE}/>`

/** `box`: what of the drawing is shown, where something reaches beyond the head. */
interface Mood {
  /**
   * These are SVG fragments in the coordinates of the head, and they turn with it.
   */
  eyes: string
  beak: string
  over?: string
  turn?: number
  box?: string
}

/**
 * `satisfies` checks each mood but keeps the literal keys, from which `FaceName` is made. A mood
 * added here also becomes an icon in game-icons.ts, by way of `FACES`.
 */
const MOODS = {
  smile: { eyes: both(happyEye), beak: laughing },
  think: {
    eyes: both(openEye),
    beak: pressed,
    over: `<path d="M78 62Q88 54 98 60M142 56Q152 50 162 60" fill="none" stroke-width="5" ${LINE}/>${wing}`,
    box: '48 0 148 172',
  },
  puff: {
    eyes: both(shutEye),
    beak: pressed,
    over: `<path d="M76 66L98 72M164 66L142 72" stroke-width="5" ${LINE}/>${steam}`,
    box: '8 -20 224 190',
  },
  upside_smile: { eyes: both(openEye), beak: calm, turn: 180 },
  dizzy: { eyes: both(crossEye), beak: laughing, turn: -12 },
  sad: { eyes: both(openEye), beak: pressed, over: `<path d="M76 68L94 60M164 68L146 60" stroke-width="5" ${LINE}/>${drop}` },
  sleep: {
    eyes: both(shutEye),
    beak: calm,
    over: `<path d="M186 40h20l-20 22h20M212 12h14l-14 16h14" fill="none" stroke-width="6" ${LINE}/>`,
    box: '50 0 184 148',
  },
  card_joker_small: { eyes: both(happyEye), beak: calm, over: cap('#128270', '#8FD0F0'), box: '30 -18 180 166' },
  card_joker_big: { eyes: both(happyEye), beak: laughing, over: cap('#F2694C', '#128270'), box: '30 -18 180 166' },
} satisfies Record<string, Mood>

export type FaceName = keyof typeof MOODS
export const FACES = Object.keys(MOODS) as FaceName[]

/**
 * Later parts cover earlier ones, so `over` comes last. The turn is about 120, 74 and leaves the
 * box as it is: at 180 degrees the tuft's top goes from y = 5 to 143, still within the 146 shown.
 */
export function duckFace(name: FaceName): string {
  const { eyes, beak: mouth, over = '', turn = 0, box = '48 0 144 146' }: Mood = MOODS[name]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}"><g transform="rotate(${turn} 120 74)">
    <path d="M111 32C103 20 107 8 120 5C132 3 140 11 136 18C133 23 126 21 126 16C121 19 122 25 127 32Z" fill="#FFFDF8" stroke-width="4.8" ${LINE}/>
    <path d="${HEAD}" fill="#FFFDF8"/><path d="M156 38C174 48 185 64 185 84C185 118 158 142 120 142C104 142 90 138 79 131C130 140 172 118 174 82C174 64 167 50 156 38Z" fill="#F1E1CA"/>
    <path d="${HEAD}" fill="none" stroke-width="5.4" ${LINE}/>
    <ellipse cx="74" cy="104" rx="10" ry="7" fill="#FFB8A0"/><ellipse cx="166" cy="104" rx="10" ry="7" fill="#FFB8A0"/>${eyes}${mouth}${over}</g></svg>`
}

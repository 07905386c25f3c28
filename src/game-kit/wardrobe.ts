/** The duck's wardrobe, as the game, the profile and the server know it: eight slots with six pieces each, drawn to lie on each other. */

/** Each covers those before it. */
export const WARDROBE_LAYERS = ['bottom', 'shoes', 'top', 'bag', 'scarf', 'hat', 'glasses', 'accessory'] as const
export type WardrobeSlot = (typeof WARDROBE_LAYERS)[number]

/** "top", "top_02" up to "top_06". */
export const piecesOf = (slot: WardrobeSlot): string[] => [slot, ...[2, 3, 4, 5, 6].map((n) => `${slot}_0${n}`)]

/** What is worn, as it is drawn: a piece that nobody knows any more looks like the first one of its slot. */
export const wornPieces = (slots?: Partial<Record<string, unknown>>): string[] =>
  WARDROBE_LAYERS.filter((slot) => slots?.[slot]).map((slot) => piecesOf(slot).find((piece) => piece === slots![slot]) ?? slot)

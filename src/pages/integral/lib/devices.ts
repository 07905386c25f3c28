/** The kinds of devices that can be handed in. */
const TILES = '/pages/integral/static/images/recycle'

/**
 * The order matters: categoryOf falls back to the first entry, and useTradeIn starts with its id
 * and borrows its image where a device has no kind.
 */
export const RECYCLE_CATEGORIES = [
  { id: 1, nameKey: 'recycleIndexPage.catPhone', image: `${TILES}/phone.png`, ground: 'sky' },
  { id: 2, nameKey: 'recycleIndexPage.catPad', image: `${TILES}/pad.png`, ground: 'plum' },
  { id: 3, nameKey: 'recycleIndexPage.catLaptop', image: `${TILES}/laptop.png`, ground: 'moss' },
  { id: 4, nameKey: 'recycleIndexPage.catWatch', image: `${TILES}/watch.png`, ground: 'clay' },
  { id: 5, nameKey: 'recycleIndexPage.catEarphone', image: `${TILES}/earphone.png`, ground: 'sand' },
  { id: 6, nameKey: 'recycleIndexPage.catCamera', image: `${TILES}/camera.png`, ground: 'pond' },
] as const

/**
 * An id that is absent or not in the list gives the first entry, so the result is never undefined:
 * 3 finds the laptop, 101 ends at the phone.
 */
export const categoryOf = ({ catId }: { catId?: number }) => RECYCLE_CATEGORIES.find(({ id }) => id === catId) ?? RECYCLE_CATEGORIES[0]

export type RecycleCategory = (typeof RECYCLE_CATEGORIES)[number]

/** What the shop can sell, and what each of its thirty levels asks for. */
import { type TextKey, type KeyPart } from '@/utils/i18n'
import { clamp } from '@/utils/clamp'

export const LAST_LEVEL = 30
export const LAST_SHELF = 6
export const WAVE_SECONDS = 12
/**
 * Upper bounds for the customers of one wave and for a level's target. The target first meets its
 * cap at level 22, where growth alone would give about 21,684.
 */
const [MOST_SHOPPERS, TARGET_CAP] = [800, 20_000]

/**
 * Bands are searched from the top for the first whose `last` reaches the level. They must stay in
 * rising order and the final one must cover `LAST_LEVEL`, or `bandOf` finds nothing.
 */
const SHOP_WAVE_BANDS = [
  { last: 10, waves: 3 },
  { last: 20, waves: 4 },
  { last: 30, waves: 5 },
]
/** `slots` is the least with which the level can be cleared. */
const SHOP_TIERS = [
  { last: 6, tier: 1, nameKey: 'duckShopPage.tierName1', slots: 4 },
  { last: 14, tier: 2, nameKey: 'duckShopPage.tierName2', slots: 5 },
  { last: 22, tier: 3, nameKey: 'duckShopPage.tierName3', slots: 7 },
  { last: 30, tier: 4, nameKey: 'duckShopPage.tierName4', slots: 9 },
] as const

/** For the next shelf, paid from the reserve. */
const SHELF_UPGRADE_COSTS = [20, 40, 80, 160, 320]
/**
 * Slots store an index into this list, and index 1 is the usual price. The highest index, 3, is
 * written out both in `shopPriceMultiplier` and in `setShopSlotPrice`, so a longer list needs both
 * changed.
 */
export const SHOP_PRICE_MULTIPLIERS = [0.8, 1, 1.2, 1.5]

export interface ShopProduct {
  /** Also its picture. */
  id: string
  nameKey: TextKey
  tier: number
  /** What one costs the shop, and what a customer usually pays. */
  cost: number
  price: number
  /**
   * A weight, not a share: the chance that a customer wants this is its popularity divided by the
   * sum over all goods unlocked at the level.
   */
  popularity: number
}
const goods = (
  tier: number,
  id: string,
  name: KeyPart<'duckShopPage', 'product'>,
  cost: number,
  price: number,
  popularity: number,
): ShopProduct => ({
  id,
  nameKey: `duckShopPage.product${name}`,
  tier,
  cost,
  price,
  popularity,
})
export const DUCK_SHOP_PRODUCTS: ShopProduct[] = [
  goods(1, 'egg', 'Egg', 3, 6, 1.2),
  goods(1, 'orange', 'Orange', 3, 7, 1.1),
  goods(1, 'broom', 'Broom', 3, 7, 1.05),
  goods(1, 'puff', 'Puff', 2, 5, 1.25),
  goods(2, 'cake', 'Cake', 5, 11, 1),
  goods(2, 'box', 'Box', 4, 9, 1),
  goods(2, 'watermelon', 'Watermelon', 5, 12, 1.1),
  goods(2, 'heart_red', 'Heartred', 4, 10, 0.95),
  goods(3, 'house', 'House', 8, 18, 0.9),
  goods(3, 'basket', 'Basket', 7, 16, 0.95),
  goods(3, 'gem', 'Gem', 9, 20, 0.9),
  goods(3, 'spark_star', 'Sparkstar', 8, 17, 1.05),
  goods(4, 'gift', 'Gift', 10, 24, 0.85),
  goods(4, 'hearts_ring', 'Heartsring', 12, 28, 0.75),
  goods(4, 'lantern', 'Lantern', 11, 25, 0.85),
  goods(4, 'crown', 'Crown', 13, 30, 0.7),
]

/**
 * Money is rounded after each sum, so that fractions of a cent do not pile up over hundreds of
 * sales.
 */
export const cents = (value: number): number => Math.round(value * 100) / 100
/** A whole number in its range, whatever was stored. */
export const wholeIn = (value: unknown, least: number, most = Infinity): number => clamp(Math.floor(Number(value)) || 0, least, most)

export const productOf = (id: string) => DUCK_SHOP_PRODUCTS.find((product) => product.id === id)
/**
 * Gives a new array each time, which callers may sort without disturbing the list of goods.
 */
export const productsUpTo = (tier: number) => DUCK_SHOP_PRODUCTS.filter((product) => product.tier <= tier)

/**
 * Four slots at shelf level 1, nine at level 6.
 */
export const shopSlotCount = (shelfLevel: number): number => wholeIn(shelfLevel, 1, LAST_SHELF) + 3
/** Nothing for the largest shelf. */
export const shelfUpgradeCost = (shelfLevel: number): number | undefined => SHELF_UPGRADE_COSTS[shelfLevel - 1]

export const shopPriceMultiplier = (index: number): number => SHOP_PRICE_MULTIPLIERS[wholeIn(index, 0, 3)]!
export const shopSalePrice = ({ price }: ShopProduct, index: number): number => cents(price * shopPriceMultiplier(index))
/** How likely a customer pays that much more. */
export const shopBuyChance = (multiplier: number): number => clamp(Math.round((1.9 - 0.9 * multiplier) * 10_000) / 10_000, 0.1, 1)

const bandOf = <Band extends { last: number }>(bands: readonly Band[], level: number) => bands.find(({ last }) => level <= last)!
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0)

/**
 * Works backwards from the target to the crowd that can bring it in. Level 1: target 200, mean
 * price 6.2, factor 0.62, so 200 / 0.62 / 6.2 = 52.03, rounded up to 53 units; over 3 waves that
 * makes 18 customers each, 54 in all, and 0.6 × 200 = 120 to buy stock with. Any input is
 * accepted: text that is no number becomes level 1, and 31 becomes 30.
 */
export function shopLevelPlan(wantedLevel: unknown) {
  const level = wholeIn(wantedLevel, 1, LAST_LEVEL)
  const { tier, nameKey: tierNameKey, slots: slotsNeeded } = bandOf(SHOP_TIERS, level)
  const { waves } = bandOf(SHOP_WAVE_BANDS, level)
  const target = Math.round(Math.min(200 * 1.25 ** (level - 1), TARGET_CAP))
  const products = productsUpTo(tier)
  // The mean price weighted by popularity, since goods that are wanted more often count for more
  // in the takings.
  const referencePrice = cents(
    sum(products.map(({ popularity, price }) => popularity * price)) / sum(products.map(({ popularity }) => popularity)),
  )
  // Not everybody finds what they came for.
  const selectionFactor = 0.62 + (0.08 * (level - 1)) / 29
  // The factor rises from 0.62 at level 1 to 0.7 at level 30. Dividing by it adds customers to
  // make up for those who leave with nothing, and higher levels get a little less of that help.
  const expectedUnits = Math.ceil(target / selectionFactor / referencePrice)
  const customersPerWave = Math.min(Math.ceil(expectedUnits / waves), MOST_SHOPPERS)
  return {
    level,
    target,
    waves,
    seconds: WAVE_SECONDS * waves,
    tier,
    tierNameKey,
    slotsNeeded,
    referencePrice,
    customersPerWave,
    customers: customersPerWave * waves,
    startupCash: Math.round(0.6 * target),
  }
}
export type ShopLevelPlan = ReturnType<typeof shopLevelPlan>

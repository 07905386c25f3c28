/** A day in the shop: slots are filled with goods, customers come in waves, and what they leave behind pays for a larger shelf. */
import { drawRandom, type RandomState } from '@/game-kit/rules/random'
import {
  cents,
  LAST_SHELF,
  productOf,
  productsUpTo,
  shelfUpgradeCost,
  shopBuyChance,
  shopLevelPlan,
  shopPriceMultiplier,
  shopSalePrice,
  shopSlotCount,
  wholeIn,
  type ShopLevelPlan,
  type ShopProduct,
} from './levels'

/**
 * Bounds for what one slot can hold, however few or many customers a wave brings.
 */
const [LEAST_STOCK, MOST_STOCK] = [4, 160]
/**
 * The score is a tenth of the profit, so this is reached at a profit of about 50,000.
 */
export const MAX_SCORE = 5000

export interface ShopSlot {
  /** Empty while nothing lies there. */
  productId: string
  /**
   * Kept when other goods are put into the slot; only the stock is dropped.
   */
  priceIndex: number
  stock: number
}

/**
 * The tally of one wave. `sold` and `lost` add up to `customers`, as each customer counts in
 * exactly one of them.
 */
export interface ShopWave {
  wave: number
  customers: number
  sold: number
  lost: number
  revenue: number
  soldByProduct: Record<string, number>
  lostByProduct: Record<string, number>
}

/**
 * All that a day consists of. The functions here never change a run but return a new one, so the
 * caller must store what comes back or the act is lost.
 */
export interface ShopRun {
  plan: ShopLevelPlan
  shelfLevel: number
  reserve: number
  /**
   * Carried from wave to wave, so the same seed and the same acts give the same day.
   */
  chance: RandomState
  slots: ShopSlot[]
  /** Buys stock; what customers pay does not come back into it. */
  cash: number
  spentOnStock: number
  revenue: number
  sold: number
  lost: number
  customersSeen: number
  wavesDone: number
  status: 'ready' | 'open'
}

/**
 * Callers test `reason` to tell a refusal from success; only without it are the extra facts of a
 * step present.
 */
type Reason =
  | 'bad_slot'
  | 'bad_product'
  | 'locked_product'
  | 'slot_full'
  | 'no_cash'
  | 'already_open'
  | 'not_open'
  | 'no_wave_left'
  | 'max_level'
  | 'no_reserve'
/** The run after an act, or, when it was refused, the same one with the reason. */
export type ShopStep<Facts = object> = { run: ShopRun; reason: Reason } | ({ run: ShopRun; reason?: undefined } & Facts)

/**
 * Starts at index 1, the usual price.
 */
const emptySlot = (): ShopSlot => ({ productId: '', priceIndex: 1, stock: 0 })

/**
 * Everything that may come from a save is brought into range first, and the slots follow from the
 * shelf level. The default seed is fixed, so runs made without one draw the same customers.
 */
export const createShopRun = ({ level = 1 as unknown, shelfLevel = 1, reserve = 0, seed = 20260929 }): ShopRun => {
  const plan = shopLevelPlan(level)
  const shelf = wholeIn(shelfLevel, 1, LAST_SHELF)
  return {
    plan,
    shelfLevel: shelf,
    reserve: wholeIn(reserve, 0),
    chance: { state: Math.floor(seed) >>> 0 },
    slots: Array.from({ length: shopSlotCount(shelf) }, emptySlot),
    cash: plan.startupCash,
    spentOnStock: 0,
    revenue: 0,
    sold: 0,
    lost: 0,
    customersSeen: 0,
    wavesDone: 0,
    status: 'ready',
  }
}

const changeSlot = (run: ShopRun, index: number, change: Partial<ShopSlot>): ShopSlot[] =>
  run.slots.map((slot, i) => (i === index ? { ...slot, ...change } : slot))

/** The more goods share the shelf, the fewer fit of each. */
export function shopSlotCapacity({ plan, slots }: ShopRun): number {
  // Counts slots in use, not different goods: eggs in two slots count twice. At least 1, so that
  // an empty shelf does not divide by zero.
  const filled = Math.max(1, slots.filter(({ productId }) => productId).length)
  // A wave's customers shared among the slots, with 15% to spare. Level 1 has 18 customers: one
  // filled slot holds 21, four hold ceil(5.175) = 6 each.
  return Math.min(MOST_STOCK, Math.max(LEAST_STOCK, Math.ceil((plan.customersPerWave / filled) * 1.15)))
}

/** Other goods throw away what lay there. */
export function setShopSlotProduct(run: ShopRun, index: number, productId: string): ShopStep {
  const slot = run.slots[index]
  if (!slot) return { run, reason: 'bad_slot' }
  const product = productOf(productId)
  if (productId && !product) return { run, reason: 'bad_product' }
  // Goods above the tier of the level are refused, even when a higher level was cleared before.
  if (product && product.tier > run.plan.tier) return { run, reason: 'locked_product' }
  // Choosing the same goods again must keep their stock, so the run comes back untouched. An empty
  // id clears the slot.
  return slot.productId === productId ? { run } : { run: { ...run, slots: changeSlot(run, index, { productId, stock: 0 }) } }
}

/**
 * Never refuses: a price index out of range is clamped, and a slot that does not exist matches
 * nothing.
 */
export const setShopSlotPrice = (run: ShopRun, index: number, priceIndex: number): ShopRun => ({
  ...run,
  slots: changeSlot(run, index, { priceIndex: wholeIn(priceIndex, 0, 3) }),
})

export function restockShopSlot(run: ShopRun, index: number): ShopStep<{ quantity: number; cost: number }> {
  const slot = run.slots[index]
  if (!slot) return { run, reason: 'bad_slot' }
  const product = productOf(slot.productId)
  if (!product) return { run, reason: 'bad_product' }
  // May be below zero. 21 eggs laid in alone stay when three more slots get goods, although the
  // capacity has sunk to 6; the slot then counts as full until enough is sold.
  const room = shopSlotCapacity(run) - slot.stock
  if (room <= 0) return { run, reason: 'slot_full' }
  if (run.cash < product.cost) return { run, reason: 'no_cash' }
  // The check before this makes sure that at least one can be paid for. The slot is filled as far
  // as the cash allows, even if that is not to the top.
  const quantity = Math.min(room, Math.floor(run.cash / product.cost))
  const cost = cents(quantity * product.cost)
  const next = {
    ...run,
    slots: changeSlot(run, index, { stock: slot.stock + quantity }),
    cash: cents(run.cash - cost),
    spentOnStock: cents(run.spentOnStock + cost),
  }
  return { run: next, quantity, cost }
}

/** `blocked`: the money did not reach for all of them. */
export function restockAllSlots(run: ShopRun): ShopStep<{ filled: number; cost: number; blocked: boolean }> {
  // Each slot is bought from the run that the one before left behind, so cash is spent once and
  // earlier slots are served first when it is short.
  let [next, filled, cost, blocked] = [run, 0, 0, false]
  run.slots.forEach(({ productId }, index) => {
    if (!productId) return
    const step = restockShopSlot(next, index)
    // A full slot is simply passed over; only missing cash marks the whole act as blocked. Later
    // slots are still tried, since their goods may be cheaper.
    if (step.reason) return void (blocked ||= step.reason === 'no_cash')
    next = step.run
    filled++
    cost = cents(cost + step.cost)
  })
  return filled ? { run: next, filled, cost, blocked } : { run, reason: blocked ? 'no_cash' : 'slot_full' }
}

export const openShop = (run: ShopRun): ShopStep =>
  run.status === 'open' ? { run, reason: 'already_open' } : { run: { ...run, status: 'open', wavesDone: 0 } }

/**
 * Possible only before the shop opens, and paid from the reserve, not from the day's cash. Adding
 * one slot keeps the number in step with `shopSlotCount`, which gives one more for each shelf
 * level.
 */
export function upgradeShelf(run: ShopRun): ShopStep {
  if (run.status === 'open') return { run, reason: 'already_open' }
  const cost = shelfUpgradeCost(run.shelfLevel)
  if (!cost) return { run, reason: 'max_level' }
  if (run.reserve < cost) return { run, reason: 'no_reserve' }
  return { run: { ...run, shelfLevel: run.shelfLevel + 1, reserve: run.reserve - cost, slots: [...run.slots, emptySlot()] } }
}

/**
 * Draws by weight: a point between 0 and the total is chosen, and each popularity is taken off
 * until nothing is left. On tier 1 the total is 4.6; a draw of 0.6 gives 2.76, egg leaves 1.56,
 * orange 0.46, and broom goes below zero and is picked. Should rounding leave a remainder, the
 * last product is taken.
 */
function pickShopProduct(products: ShopProduct[], total: number, chance: RandomState): ShopProduct {
  let rest = drawRandom(chance) * total
  return products.find(({ popularity }) => (rest -= popularity) <= 0) ?? products.at(-1)!
}

/** Each customer wants one thing, takes it from the first slot that has it, and leaves when it is too dear. */
export function runShopWave(run: ShopRun): ShopStep<{ wave: ShopWave }> {
  if (run.status !== 'open') return { run, reason: 'not_open' }
  if (run.wavesDone >= run.plan.waves) return { run, reason: 'no_wave_left' }
  // The generator and the slots are copied, because the loop below changes them and the run handed
  // in must stay as it was.
  const chance = { ...run.chance }
  const slots = run.slots.map((slot) => ({ ...slot }))
  // Customers choose among all goods the level unlocks, whether or not they are on the shelf.
  // Whoever wants something that is not there is lost.
  const products = productsUpTo(run.plan.tier)
  const total = products.reduce((sum, { popularity }) => sum + popularity, 0)
  const customers = run.plan.customersPerWave
  const wave: ShopWave = { wave: run.wavesDone + 1, customers, sold: 0, lost: 0, revenue: 0, soldByProduct: {}, lostByProduct: {} }

  for (let customer = 0; customer < customers; customer++) {
    const product = pickShopProduct(products, total, chance)
    const slot = slots.find(({ productId, stock }) => productId === product.id && stock > 0)
    // One try only: a customer put off by the price does not look for the same goods in a later,
    // cheaper slot. The second draw is made only if the goods were found, so a different shelf
    // also changes which customers follow.
    const buys = slot && drawRandom(chance) <= shopBuyChance(shopPriceMultiplier(slot.priceIndex))
    const counts = buys ? wave.soldByProduct : wave.lostByProduct
    counts[product.id] = (counts[product.id] ?? 0) + 1
    wave[buys ? 'sold' : 'lost']++
    if (!buys) continue
    slot.stock--
    wave.revenue = cents(wave.revenue + shopSalePrice(product, slot.priceIndex))
  }
  const next = {
    ...run,
    chance,
    slots,
    revenue: cents(run.revenue + wave.revenue),
    sold: run.sold + wave.sold,
    lost: run.lost + wave.lost,
    customersSeen: run.customersSeen + customers,
    wavesDone: wave.wave,
  }
  return { run: next, wave }
}

/**
 * Closing early is noted but costs nothing by itself: the day is cleared whenever the takings
 * reach the target. Stock that was not sold has already been paid for and so lowers the profit.
 */
export function buildShopResult({ plan, revenue, spentOnStock, sold, lost, wavesDone }: ShopRun, closedEarly: boolean) {
  const cleared = revenue >= plan.target
  const profit = cents(revenue - spentOnStock)
  // A quarter of the profit, and 8% of the target on top when cleared. Takings of 210 against 63
  // spent, with a target of 200: 147 × 0.25 rounds to 37, plus 16 makes 53. A loss counts as 0.
  const gain = Math.round(0.25 * Math.max(0, profit)) + (cleared ? Math.round(0.08 * plan.target) : 0)
  return {
    level: plan.level,
    target: plan.target,
    revenue,
    gap: cents(Math.max(0, plan.target - revenue)),
    profit,
    sold,
    lost,
    wavesDone,
    cleared,
    closedEarly,
    score: wholeIn(Math.round(profit / 10), 0, MAX_SCORE),
    /** What goes into the reserve. */
    reserveGain: gain,
  }
}
export type ShopResult = ReturnType<typeof buildShopResult>

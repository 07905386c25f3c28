/*
 * Checks the shop's arithmetic without a page or a clock: the plan of a level, filling slots,
 * serving waves, the result of a day and the reading of a save. Each act returns a new run, so the
 * tests pass runs from one act to the next and can vary a field by spreading it. The final test
 * joins all of it and plays from an empty save to the last level.
 */
import { expect, it } from 'vitest'
import { LAST_LEVEL, productsUpTo, shelfUpgradeCost, shopBuyChance, shopLevelPlan } from './levels'
import {
  buildShopResult,
  createShopRun,
  openShop,
  restockAllSlots,
  restockShopSlot,
  runShopWave,
  setShopSlotPrice,
  setShopSlotProduct,
  upgradeShelf,
  type ShopRun,
} from './rules'
import { applyShopResult, nextShopLevel, normaliseShopSave } from './save'

/**
 * Puts the goods into the slots from the left, one act after another; a refused one would leave
 * the run as it was.
 */
const shelf = (products: string[], run = createShopRun({})): ShopRun =>
  products.reduce((next, product, slot) => setShopSlotProduct(next, slot, product).run, run)

/** A day with the dearest goods, and the shelf filled up before each wave. */
function tradeWell(day: ShopRun) {
  const dearest = productsUpTo(day.plan.tier).sort((one, other) => other.price - one.price)
  let run = openShop(
    shelf(
      dearest.slice(0, day.slots.length).map(({ id }) => id),
      day,
    ),
  ).run
  // Restocking may be refused when the shelf is full or the cash is gone. The run comes back
  // either way, so the loop goes on to the next wave.
  while (run.wavesDone < run.plan.waves) run = runShopWave(restockAllSlots(run).run).run
  return buildShopResult(run, false)
}

it.each([
  [0, { level: 1, target: 200, waves: 3, tier: 1, referencePrice: 6.2, customersPerWave: 18, startupCash: 120 }],
  [6, { target: 610, customersPerWave: 52, startupCash: 366 }],
  [7, { target: 763, tier: 2, referencePrice: 8.23, customersPerWave: 49 }],
  [11, { target: 1863, waves: 4, customersPerWave: 88 }],
  [22, { target: 20_000, waves: 5, seconds: 60, tier: 3 }],
  [31, { level: 30, tier: 4, referencePrice: 14.24 }],
  ['x', { level: 1 }],
])('plans level %s', (level, plan) => expect(shopLevelPlan(level)).toMatchObject(plan))

// With eggs alone on the shelf there is room for ceil(18 × 1.15) = 21. At 3 each that takes 63 of
// the 120 in cash.
it('fills slots as far as room and money reach', () => {
  const one = restockShopSlot(shelf(['egg']), 0)
  expect(one).toMatchObject({ quantity: 21, cost: 63, run: { cash: 57, spentOnStock: 63 } })
  expect(restockShopSlot(one.run, 0).reason).toBe('slot_full')
  // Two coins buy one puff but no egg, so filling all slots succeeds for one and still reports
  // that money ran short.
  const poor = { ...shelf(['puff', 'egg']), cash: 2 }
  expect(restockShopSlot(poor, 1).reason).toBe('no_cash')
  expect(restockAllSlots(poor)).toMatchObject({ filled: 1, cost: 2, blocked: true })
  // A shelf without goods also answers `slot_full`, because no slot there could take anything.
  expect([restockAllSlots(createShopRun({})).reason, restockAllSlots({ ...poor, cash: 1 }).reason]).toEqual(['slot_full', 'no_cash'])
  // Swapping the goods does not bring back the 63 spent.
  expect(setShopSlotProduct(one.run, 0, 'orange').run).toMatchObject({ cash: 57, slots: [{ productId: 'orange', stock: 0 }, {}, {}, {}] })
  expect(['crown', 'gold'].map((id) => setShopSlotProduct(one.run, 0, id).reason)).toEqual(['locked_product', 'bad_product'])
})

it('sells from the first slot that has it, to fewer when it is dear', () => {
  const run = openShop(shelf(['egg', 'egg'])).run
  // Slots without goods get stock here as well, but nobody can want what has no product.
  const stocked = { ...run, slots: run.slots.map((slot) => ({ ...slot, stock: 2 })) }
  const after = runShopWave(stocked).run
  expect(after.slots.slice(0, 2).map(({ stock }) => stock)).toEqual([0, expect.any(Number)])
  // The run handed in keeps its stock: a wave works on copies.
  expect(stocked.slots[0]!.stock).toBe(2)
  expect([0.8, 1, 1.2, 1.5].map(shopBuyChance)).toEqual([1, 1, 0.82, 0.55])

  // More stock than customers, so that price alone decides who buys. Only the first slot is kept,
  // to rule out any sale from another.
  const plenty = (priceIndex: number) => {
    const dear = setShopSlotPrice(run, 0, priceIndex)
    const full = { ...dear, plan: { ...run.plan, customersPerWave: 800 }, slots: dear.slots.map((slot) => ({ ...slot, stock: 900 })) }
    return runShopWave({ ...full, slots: full.slots.slice(0, 1) }).run
  }
  // At the usual price everybody who finds an egg takes it, so the ratio of the two sales comes
  // near the chance of 0.55 for the dearest price.
  expect(plenty(3).sold / plenty(1).sold).toBeCloseTo(0.55, 1)
  expect(plenty(3).revenue / plenty(3).sold).toBeCloseTo(9)
  expect([runShopWave(createShopRun({})).reason, runShopWave({ ...run, wavesDone: 3 }).reason]).toEqual(['not_open', 'no_wave_left'])
})

it('pays a score for the profit, and a share into the reserve', () => {
  const day = (revenue: number, spentOnStock: number) => buildShopResult({ ...createShopRun({}), revenue, spentOnStock }, false)
  expect(day(210, 63)).toMatchObject({ cleared: true, profit: 147, score: 15, reserveGain: 53, gap: 0 })
  // A loss gives no score and takes nothing out of the reserve, though the profit itself is
  // reported below zero.
  expect(day(40, 63)).toMatchObject({ cleared: false, profit: -23, score: 0, reserveGain: 0, gap: 160 })
})

it('reads whatever was stored', () => {
  expect(normaliseShopSave('{')).toMatchObject({ shelfLevel: 1, reserve: 60, clearedLevel: 0 })
  expect(normaliseShopSave([])).toMatchObject({ reserve: 60 })
  // Numbers out of range are pulled to the nearest bound and text counts as 0. The reserve is 0
  // here, not 60, because a readable save that lacks it is not a new one.
  expect(normaliseShopSave('{"shelfLevel":9,"clearedLevel":40,"bestScore":"x"}')).toMatchObject({
    shelfLevel: 6,
    reserve: 0,
    clearedLevel: 30,
    bestScore: 0,
  })
})

// Spends the reserve on shelves before each day, as a careful player would, and asks that the
// shelf then has the slots its level calls for. A level that was missed is tried again with
// another seed.
it('clears all levels with the shelf that its own reserve pays for', () => {
  let save = normaliseShopSave('')
  for (let day = 1; save.clearedLevel < LAST_LEVEL; day++) {
    // Ends the test should a level prove out of reach; otherwise the loop would never stop.
    expect(day).toBeLessThan(45)
    let run = createShopRun({ level: nextShopLevel(save), shelfLevel: save.shelfLevel, reserve: save.reserve, seed: day })
    // The largest shelf has no next cost, and `Infinity` then ends the loop.
    while ((shelfUpgradeCost(run.shelfLevel) ?? Infinity) <= run.reserve) run = upgradeShelf(run).run
    expect(run.slots.length).toBeGreaterThanOrEqual(run.plan.slotsNeeded)
    save = applyShopResult({ ...save, shelfLevel: run.shelfLevel, reserve: run.reserve }, tradeWell(run))
  }
})

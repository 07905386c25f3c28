/** The shelf in the member's hands: what lies in each slot, for how much, and what is bought for it. It can be changed at any time. */
import { computed, ref, shallowRef } from 'vue'
import { type TextKey, type TextKeys } from '@/utils/i18n'
import { useFleeting } from '@/composables/useFleeting'
import { playCoinCue, playErrorCue, playTapCue } from '@/game-kit/sound'
import { productOf } from './levels'
import { createShopRun, restockAllSlots, restockShopSlot, setShopSlotPrice, setShopSlotProduct, upgradeShelf, type ShopRun } from './rules'
import { nextShopLevel, readShopSave, writeShopSave, type ShopSave } from './save'

const SEEDS = 2147483647

interface Notice {
  key: TextKey
  values?: Record<string, string | number>
}

export function useShelf() {
  const save = shallowRef(readShopSave())
  const run = shallowRef(newDay())
  /** The slot whose goods and price are being chosen. */
  const picked = ref<number>()
  const notice = useFleeting<Notice>(2600)
  /** Acts that were accepted today. */
  let events = 0

  /** The goods and prices of the last day stay, but not the stock. */
  function newDay(last?: ShopRun): ShopRun {
    const { shelfLevel, reserve } = save.value
    const day = createShopRun({ level: nextShopLevel(save.value), shelfLevel, reserve, seed: Date.now() % SEEDS })
    return { ...day, slots: day.slots.map((slot, i) => ({ ...slot, ...last?.slots[i], stock: 0 })) }
  }

  function keep(next: ShopSave) {
    save.value = next
    writeShopSave(next)
  }

  const tell = (key: TextKeys['duckShopPage'], values?: Notice['values']) => notice.show({ key: `duckShopPage.${key}`, values })
  function accept(next: ShopRun, cue = playTapCue) {
    run.value = next
    events++
    cue()
  }
  function refuse(key: TextKeys['duckShopPage']) {
    playErrorCue()
    tell(key)
  }

  function restockAll() {
    const step = restockAllSlots(run.value)
    if (step.reason) return refuse(step.reason === 'no_cash' ? 'noCash' : 'restockAllNone')
    accept(step.run, playCoinCue)
    tell(step.blocked ? 'restockAllPartFmt' : 'restockAllDoneFmt', { filled: step.filled, cost: step.cost })
  }

  function restock(slot: number) {
    const step = restockShopSlot(run.value, slot)
    if (step.reason) return refuse(step.reason === 'no_cash' ? 'noCash' : 'slotFull')
    accept(step.run, playCoinCue)
  }

  /** Before the day begins, the next empty slot follows by itself. While customers wait, the goods come with their stock. */
  function place(slot: number, productId: string) {
    const wasEmpty = !run.value.slots[slot]?.productId
    const step = setShopSlotProduct(run.value, slot, productId)
    if (step.reason || step.run === run.value) return
    accept(step.run)
    if (!productId) return
    if (run.value.status === 'open') return restock(slot)
    const empty = run.value.slots.findIndex((other) => !other.productId)
    if (wasEmpty) picked.value = empty < 0 ? undefined : empty
  }

  function price(slot: number, priceIndex: number) {
    if (run.value.slots[slot]?.priceIndex !== priceIndex) accept(setShopSlotPrice(run.value, slot, priceIndex))
  }

  function upgrade() {
    const step = upgradeShelf(run.value)
    if (step.reason) return refuse(step.reason === 'max_level' ? 'upgradeMax' : 'upgradeNoReserve')
    accept(step.run)
    const { shelfLevel, reserve } = step.run
    keep({ ...save.value, shelfLevel, reserve })
    tell('upgradeDoneFmt', { n: shelfLevel })
  }

  return {
    save,
    keep,
    run,
    picked,
    notice,
    tell,
    place,
    price,
    restock,
    restockAll,
    upgrade,
    events: () => events,
    /** What the one gold button does before a day: goods, stock, doors. */
    todo: computed(() => {
      const { slots, cash } = run.value
      if (!slots.some(({ productId }) => productId)) return 'pick'
      return slots.some(({ productId, stock }) => productId && !stock && cash >= productOf(productId)!.cost) ? 'stock' : 'open'
    }),
    prepare() {
      run.value = newDay(run.value)
      events = 0
      notice.clear()
    },
  }
}

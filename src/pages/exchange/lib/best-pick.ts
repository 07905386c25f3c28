import type { CompareItem } from '@/subjects/products/compare-list'

/** The product on which an egg saves the most; the earlier one of equals, none when no value is known. */
export function bestPick(list: CompareItem[]): CompareItem | undefined {
  let best: CompareItem | undefined
  let most = -1
  for (const item of list) {
    // Products added long ago have the figure in their words alone.
    const value = item.savedPerEgg ?? Number.parseFloat(String(item.valuePerEgg).replace(/^¥/, ''))
    if (value > most) [best, most] = [item, value]
  }
  return best
}

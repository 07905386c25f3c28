/** What one use of a punch card takes off a price. App and server work it out in whole fen, by the same rule. */

export interface PunchBenefit {
  reward_type?: string
  /** Yuan that a card takes off, or what it gives back. */
  discount_value?: number | string
  /** "eggs" where it is gold eggs that a use brings. */
  discount_unit?: string
  /** Tenths of the price that are paid: 8.5 leaves 85 %. Nothing, 0 or 10 is the whole price. */
  current_discount?: number | string
}

const fenOf = (yuan: unknown) => Math.round((Number(yuan) || 0) * 100)

/** `amount` in fen. Halves go up. */
export function priceWithCard(amount: number, { reward_type = '', discount_value, current_discount }: PunchBenefit) {
  /** Of ten thousand: a discount may have decimals of its own. */
  const share = Math.round((Number(current_discount) || 10) * 1000)
  const off = ['cash', 'service'].includes(reward_type) ? fenOf(discount_value) : 0
  const payable = share < 10_000 ? Math.floor((amount * share + 5000) / 10_000) : Math.max(0, amount - off)
  return { amount, discount: amount - payable, payable }
}

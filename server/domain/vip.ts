/** What the membership that can be bought gives beside the member's level. The purchase page promises exactly this. */
export const VIP_PERKS = {
  /** More eggs for each sign-in, see domain/signin. */
  signBonus: 5,
  /** Growth comes faster, see domain/growth. */
  growthRate: 2,
  /** Eggs to claim each month, see families/privileges. */
  monthlyGift: 100,
}
// Members-only products are open to VIP members of every level, see domain/orders; taking eggs out is free, see families/wallet.

/** What a store offers to whoever comes in. */
export const STORE_OFFER_ENTRIES = [
  { key: 'coupon', icon: 'gift', colour: '#FF6B35', labelKey: 'squareStoreDetailPage.actCoupon' },
  { key: 'dish', icon: 'shop', colour: '#4B3FE3', labelKey: 'squareStoreDetailPage.actDish' },
  { key: 'drink', icon: 'cart', colour: '#0AA869', labelKey: 'squareStoreDetailPage.actDrink' },
  { key: 'group', icon: 'chat', colour: '#FF9500', labelKey: 'squareStoreDetailPage.actGroup' },
  { key: 'review', icon: 'star', colour: '#F5A623', labelKey: 'squareStoreDetailPage.actReview' },
] as const

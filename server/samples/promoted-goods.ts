/** Under which word distributors find goods of the mall's categories. The others stand under "all" alone. */
export const PROMOTED_CATEGORIES: Record<number, string> = { 1: 'food', 2: 'home' }
/** Single goods that stand elsewhere than their category. */
export const PROMOTED_ELSEWHERE: Record<number, string> = { 20: 'baby', 23: 'clothing', 25: 'digital', 112: 'sports' }

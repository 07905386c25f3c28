import { isUnanswered } from '@/utils/request-key'

/**
 * How many gold eggs a member lacks for something. None while nobody knows how many there are, and none while an answer is missing: they
 * may have gone into this very wish, which can then be asked for again.
 */
export const missingEggs = (price: number, balance?: number): number => (isUnanswered() ? 0 : Math.max(0, price - (balance ?? Infinity)))

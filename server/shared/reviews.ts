/**
 * Shops and the platform decide by the clock. While developing somebody quicker, or stricter, may decide in their place:
 * each subject says here how, and is asked under its name.
 */
import type { Database } from '../family'

type Review = (db: Database, id: number, approve: boolean, reason: string, now: number) => void

export const reviews: Record<string, Review> = {}
export const defineReview = (kind: string, review: Review) => void (reviews[kind] = review)

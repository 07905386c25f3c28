/** A brand's room: its limit and the ground behind its picture. */
import type { BrandRoom } from '@/api/modules/store-queue'
import { numberOf } from '@/utils/fields'

const GROUNDS = ['moss', 'pond', 'clay', 'sky', 'plum', 'sand']

export const seatsOf = ({ max_members }: BrandRoom) => numberOf(max_members) || 50
/** 1 takes members, 2 is full, anything else is closed. */
export const roomStatus = ({ status }: BrandRoom) => numberOf(status)
export const groundOf = ({ id }: BrandRoom) => GROUNDS[numberOf(id) % GROUNDS.length]!

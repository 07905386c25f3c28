/** A brand's room: its limit and the ground behind its picture. */
import type { BrandRoomRecord } from '@/api/modules/brand-room'
import type { BrandRoom } from '@/api/modules/store-queue'
import { countOf, numberOf } from '@/utils/fields'

const GROUNDS = ['moss', 'pond', 'clay', 'sky', 'plum', 'sand']

/** Who is in: counted, or each by name. */
export const joinedIn = ({ current_members, members }: BrandRoomRecord) => countOf(current_members, members?.length)
export const seatsOf = ({ max_members }: BrandRoom) => numberOf(max_members) || 50
/** 1 takes members, 2 is full, anything else is closed. */
export const roomStatus = ({ status }: BrandRoom) => numberOf(status)
export const groundOf = ({ id }: BrandRoom) => GROUNDS[numberOf(id) % GROUNDS.length]!

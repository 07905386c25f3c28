import { bodyOf } from '@/api/helpers'
import type { SigninRanking, SigninRankRow } from '@/api/modules/signin'
import { isPlainObject } from '@/utils/fields'

/** Where the member stands: some answers tell the whole row, others only its number. */
export function ownPlaceIn(answer: Partial<SigninRanking> | undefined): Partial<SigninRankRow> | undefined {
  const { my_rank, myRank } = bodyOf(answer)
  const place = my_rank ?? myRank
  return isPlainObject(place) ? place : Number(place) ? { rank: Number(place) } : undefined
}

/** How a trip went. Where the server keeps no such report, the trip itself tells most of it. */
import { tripApi } from '@/api/modules/trip'
import { tripReviewApi, type TripReview } from '@/api/modules/trip-review'
import { isPlainObject, numberIn, recordOf, rowsOf } from '@/utils/fields'
import { withKept } from '../arrivals'
import { asItStands, readPlan } from '../package'
import { isReached, stopsIn } from '../plan'
import { insideOf, planOf } from '../record'

export async function readReview(planId: number): Promise<TripReview | undefined> {
  // A failed request isn't passed on: it leaves no plan here, and the trip itself is read instead.
  const review = insideOf(await tripReviewApi.getReview(planId).catch(() => undefined))
  // The plan alone decides whether the report counts. Other fields that are missing don't lead to
  // the second way.
  if (isPlainObject(review.plan)) {
    return {
      plan: planOf(review.plan),
      walked_m: numberIn(review, 'walked_m'),
      minutes: numberIn(review, 'minutes'),
      spent_yuan: numberIn(review, 'spent_yuan'),
      costs: numberIn(review, 'costs'),
      photos: rowsOf(review.photos),
      meal_coupon: numberIn(recordOf(review.meal_coupon), 'item_id') ? review.meal_coupon! : null,
    }
  }
  // From here on the figures are put together from the trip.
  const trip = await readPlan(planId)
  if (!trip) return undefined
  const { days, isKept } = trip
  const plan = isKept ? asItStands(trip.plan, days) : trip.plan
  // Only stops that were reached, and reached on foot, add their distance.
  const walked_m = withKept(stopsIn(days))
    .filter((stop) => isReached(stop) && stop.transit_mode === 'walk')
    .reduce((sum, { distance_m }) => sum + distance_m, 0)
  // Photos that couldn't be fetched stay undefined, which differs from an empty list.
  const { photos } = insideOf(await tripApi.getPhotos(planId).catch(() => undefined))
  // For a kept trip both sums are left out rather than given as zero.
  const costs = isKept ? {} : { spent_yuan: trip.ledger_total_yuan, costs: trip.ledgers.length }
  return { plan, walked_m, minutes: 0, ...costs, photos: photos && rowsOf(photos), meal_coupon: null }
}

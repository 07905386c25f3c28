/** What came of a trip. */
import type { tripReviewApi } from '@/api/modules/trip-review'
import { answers, defineFamily } from '../../family'
import { MINUTE } from '../../time'
import { claimPack, mealOffer } from '../meal-pack'
import { walkedMetres } from '../reached'
import { costsOf, daysOf, photosOf, stopsOf, tripIn, tripRecord, type TripStop } from '../trips'

/**
 * Sums up a trip from its stops, costs and photos, and lets the member claim a meal coupon for one
 * of its stops. Time is taken day by day, from the first stop reached to the last, so the nights
 * between don't count.
 */
function minutesOn(stops: TripStop[]): number {
  // Stops not reached fall out here; a 0 among the times would stretch the day back to 1970.
  const hours = stops.flatMap(({ arrived_at }) => arrived_at || [])
  // Without times, Math.max would give -Infinity. One stop gives 0 minutes; 9:00, 10:30 and 12:00
  // give 180.
  return hours.length ? Math.round((Math.max(...hours) - Math.min(...hours)) / MINUTE) : 0
}

export default defineFamily({
  spoken: { '/trip/plans/:id/': 'coupons.name coupons.use_condition' },
  routes: {
    'GET /trip/plans/:id/review': answers<typeof tripReviewApi.getReview>((call) => {
      const { db, now } = call
      const trip = tripIn(call)
      const costs = costsOf(db, trip.id)
      return {
        plan: tripRecord(db, trip, now),
        walked_m: walkedMetres(db, trip),
        minutes: daysOf(trip, stopsOf(db, trip.id)).reduce((sum, stops) => sum + minutesOn(stops), 0),
        spent_yuan: costs.reduce((sum, { fen }) => sum + fen, 0) / 100,
        costs: costs.length,
        photos: photosOf(db, trip.id),
        meal_coupon: mealOffer(db, trip),
      }
    }),
    'POST /trip/plans/:id/meal-coupon': answers<typeof tripReviewApi.claimMealCoupon>((call) =>
      call.db.transaction(() => claimPack(call.db, tripIn(call), call.input.id('item_id'), call.now)),
    ),
  },
})

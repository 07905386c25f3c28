/** Keeping a brand for later. */
import type { brandApi } from '@/api/modules/brand'
import { brandFavorites, isFavoriteBrand, setFavoriteBrand } from '../brand-favorites'
import { namedBrand } from '../../brands/brands'
import { answers, defineFamily, type Call } from '../../family'

/**
 * The id is passed apart from the call because the status route takes visitorId, which may be
 * undefined, and the writing routes memberId.
 */
const stateOf = ({ db }: Call, memberId: number | undefined, brandId: number) => ({
  is_favorited: isFavoriteBrand(db, memberId, brandId),
  favorite_count: brandFavorites(db, brandId),
})

/**
 * The transaction holds the favourite and its recorded action together. The state is read after
 * it, so the count in the answer already includes this change.
 */
function set(call: Call, isFavorite: boolean) {
  const { db, memberId, now } = call
  const { id } = namedBrand(call)
  db.transaction(() => setFavoriteBrand(db, memberId, id, isFavorite, now))
  return stateOf(call, memberId, id)
}

export default defineFamily({
  routes: {
    'POST /brand/favorite': answers<typeof brandApi.favoriteBrand>((call) => set(call, true)),
    'POST /brand/unfavorite': answers<typeof brandApi.unfavoriteBrand>((call) => set(call, false)),
    'GET /brand/favorite/status': answers<typeof brandApi.getBrandFavorite>((call) => stateOf(call, call.visitorId, namedBrand(call).id)),
  },
})

/** The creator programme, as far as other pages ask about it. */
import { brandLevelOf, brandsJoinedBy } from '../domain/brand-members'
import { defineFamily } from '../family'

export default defineFamily({
  routes: {
    'GET /daren/info': ({ db, memberId }) => ({
      brands: brandsJoinedBy(db, memberId).map(({ growth, ...brand }) => ({
        ...brand,
        brand_id: brand.id,
        member_level: brandLevelOf(growth).name,
      })),
    }),
  },
})

/** The creator programme, as far as other pages ask about it. */
import type { darenApi } from '@/api/modules/daren'
import { brandLevelOf, brandsJoinedBy } from '../domain/brand-members'
import { answers, defineFamily } from '../family'

export default defineFamily({
  routes: {
    'GET /daren/info': answers<typeof darenApi.getDarenInfo>(({ db, memberId }) => ({
      brands: brandsJoinedBy(db, memberId).map(({ growth, ...brand }) => ({
        ...brand,
        brand_id: brand.id,
        member_level: brandLevelOf(growth).name,
      })),
    })),
  },
})

/** With whom creators are in touch: the brands that they follow. Fans and cooperations have addresses of their own. */
import type { darenApi } from '@/api/modules/daren'
import type { Brand } from '../../brands/brands'
import { FOUND, idsWith } from '../../shared/find-words'
import { answers, defineFamily, listPage } from '../../family'

export default defineFamily({
  routes: {
    'GET /daren/network': answers<typeof darenApi.getDarenNetwork>(({ db, memberId, input }) =>
      listPage(
        db,
        `SELECT b.* FROM follow f JOIN brand b ON b.id = f.target_id
          WHERE f.kind = 'brand' AND f.member_id = :memberId AND b.id ${FOUND} ORDER BY f.created_at DESC, f.rowid`,
        { memberId, found: idsWith(db, input.text('keyword', '', 50), 'brand', ['name', 'slogan', 'category']) },
        input.page(20),
        ({ id, name, logo, slogan }: Brand) => ({ id, name, logo, description: slogan }),
      ),
    ),
  },
})

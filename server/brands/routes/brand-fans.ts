/** Who follows a brand, the newest first. */
import type { brandApi } from '@/api/modules/brand'
import { namedBrand } from '../brands'
import { balanceOf, eggsShown } from '../../eggs/ledger'
import { cardOf, type Member } from '../../members/members'
import { memberMarks } from '../../community/member-marks'
import { answers, defineFamily, listPage } from '../../family'
import { timeText } from '../../time'

export default defineFamily({
  routes: {
    'GET /brand/fans': answers<typeof brandApi.getBrandFans>((call) => {
      const { db, input, visitorId, now } = call
      const brand = namedBrand(call)
      const page = listPage(
        db,
        `SELECT m.*, f.created_at AS followed_at FROM follow f JOIN member m ON m.id = f.member_id
          WHERE f.kind = 'brand' AND f.target_id = :id AND m.disabled_at IS NULL ORDER BY f.created_at DESC, m.id`,
        { id: brand.id },
        input.page(20),
        (member: Member & { followed_at: number }) => ({
          ...cardOf(member),
          ...memberMarks(db, member, now),
          signature: member.signature,
          points: eggsShown(balanceOf(db, member.id), member.id, visitorId),
          follow_time: timeText(member.followed_at),
        }),
        // Whoever leaves follows nobody any more.
        "SELECT COUNT(*) FROM follow WHERE kind = 'brand' AND target_id = :id",
      )
      // The same number as on the brand's home: it counts those from before the app, too.
      return { ...page, total: brand.fans, pagination: { ...page.pagination, total: brand.fans } }
    }),
  },
})

/** Gold eggs between a member and one brand. They lie in the member's one book: a brand has none of its own. */
import type { brandApi } from '@/api/modules/brand'
import { namedBrand } from '../brands'
import { balanceOf, KINDS, type Kind } from '../../eggs/ledger'
import { answers, defineFamily, listPage } from '../../family'
import { timeText } from '../../time'

export default defineFamily({
  spoken: { '/brand-integral/detail': 'source_type_text' },
  routes: {
    'GET /brand-integral/balance': answers<typeof brandApi.getIntegralBalance>(({ db, memberId }) => ({
      balance: balanceOf(db, memberId),
    })),
    'GET /brand-integral/detail': answers<typeof brandApi.getIntegralDetail>((call) =>
      listPage(
        call.db,
        "SELECT * FROM ledger WHERE member_id = :memberId AND account = 'eggs' AND brand_id = :brandId ORDER BY id DESC",
        { memberId: call.memberId, brandId: namedBrand(call).id },
        call.input.page(20),
        ({
          id,
          kind,
          title,
          amount,
          balance,
          created_at,
        }: Record<'id' | 'amount' | 'balance' | 'created_at', number> & { kind: Kind; title: string }) => ({
          id,
          source_type: kind,
          source_type_text: title || KINDS[kind],
          change_amount: amount,
          balance_after: balance,
          created_at: timeText(created_at),
        }),
      ),
    ),
  },
})

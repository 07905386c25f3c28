/** The props that a member has. */
import type { userApi } from '@/api/modules/user'
import { propsOf, wearProp } from '../props'
import { answers, defineFamily, type Call } from '../../family'
import { PROP_LOOKS } from '../../samples/products'
import { timeText } from '../../time'

const wear =
  (isWorn: boolean) =>
  ({ db, memberId, input }: Call) => {
    wearProp(db, memberId, input.id(), isWorn)
    return { message: isWorn ? '已佩戴' : '已取下' }
  }

export default defineFamily({
  spoken: { '/integral/props/my': 'prop_name' },
  routes: {
    'GET /integral/props/my': answers<typeof userApi.getMyProps>(({ db, memberId, input }) => {
      const propType = input.text('prop_type', '')
      return propsOf(db, memberId)
        .filter(({ type }) => !propType || type === propType)
        .map(({ id, name, type, quantity, acquired_at, worn }) => ({
          id,
          prop_name: name,
          prop_type: type,
          prop_look: PROP_LOOKS[id],
          quantity,
          is_equipped: !!worn,
          acquired_at: timeText(acquired_at),
        }))
    }),
    'POST /integral/props/:id/equip': answers<typeof userApi.equipProp>(wear(true)),
    'POST /integral/props/:id/unequip': answers<typeof userApi.unequipProp>(wear(false)),
  },
})

/** The member's delivery addresses. */
import { REFUSED } from '@/api/codes'
import type { userApi } from '@/api/modules/user'
import { answers, defineFamily, refuse, type Call } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { addressOf, addressRecord, makeDefault, passDefault, usualAddress } from '../addresses'
import { Input } from '../../input'

const ownAddress = ({ db, memberId, input }: Call) =>
  addressOf(db, memberId, input.id()) ?? refuse(REFUSED.addressMissing, '收货地址不存在')

const fieldsOf = (input: Input) => ({
  consignee: input.text('consignee', '', 30) || refuse(REFUSED.badEntry, '请填写收货人'),
  phone: input.text('phone', undefined, 20),
  province: input.text('province', '', 20),
  city: input.text('city', '', 20),
  district: input.text('district', '', 20),
  detail: input.text('detail_address', '', 120) || refuse(REFUSED.badEntry, '请填写详细地址'),
})

const MOST = 30

export default defineFamily({
  routes: {
    'GET /user/addresses': answers<typeof userApi.getAddressList>(({ db, memberId }) => ({
      list: db
        .all<Parameters<typeof addressRecord>[0]>('SELECT * FROM address WHERE member_id = :memberId ORDER BY is_default DESC, id DESC', {
          memberId,
        })
        .map(addressRecord),
    })),
    'GET /user/addresses/default': answers<typeof userApi.getDefaultAddress>(({ db, memberId }) => {
      const address = usualAddress(db, memberId)
      return address ? addressRecord(address) : null
    }),
    'GET /user/addresses/:id': answers<typeof userApi.getAddressDetail>((call) => addressRecord(ownAddress(call))),
    'POST /user/addresses': answers<typeof userApi.addAddress>((call) => {
      const { db, memberId, input } = call
      const add = () => {
        const count = db.value<number>('SELECT COUNT(*) FROM address WHERE member_id = :memberId', { memberId })!
        if (count >= MOST) refuse(REFUSED.notNow, `最多保存 ${MOST} 个地址`)
        const id = db.insert('address', { member_id: memberId, ...fieldsOf(input) })
        // The first address is the one to use.
        if (!count || input.flag('is_default')) makeDefault(db, memberId, id)
        return addressRecord(addressOf(db, memberId, id)!)
      }
      // Whoever has deleted it meanwhile wants it anew.
      return answerOnce(call, add, ({ id }) => !!addressOf(db, memberId, id))
    }),
    'PUT /user/addresses/:id': answers<typeof userApi.updateAddress>((call) => {
      const { db, memberId, body } = call
      const stored = ownAddress(call)
      // What was not sent stays as it is; what was sent empty is empty.
      const input = new Input([body, addressRecord(stored)])
      db.update('address', stored.id, fieldsOf(input))
      if (input.flag('is_default')) makeDefault(db, memberId, stored.id)
      else if (stored.is_default) passDefault(db, memberId, stored.id)
      return addressRecord(ownAddress(call))
    }),
    'PUT /user/addresses/:id/default': answers<typeof userApi.setDefaultAddress>((call) =>
      makeDefault(call.db, call.memberId, ownAddress(call).id),
    ),
    'DELETE /user/addresses/:id': answers<typeof userApi.deleteAddress>((call) => {
      const { db, memberId } = call
      const { id, is_default } = ownAddress(call)
      db.transaction(() => {
        if (is_default) passDefault(db, memberId, id)
        db.run('DELETE FROM address WHERE id = :id', { id })
      })
    }),
  },
})

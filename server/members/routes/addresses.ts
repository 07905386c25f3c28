/** The member's delivery addresses. */
import { REFUSED } from '@/api/codes'
import type { userApi } from '@/api/modules/user'
import { answers, defineFamily, refuse } from '../../family'
import { answerOnce } from '../../eggs/requests'
import { addressRecord, usualAddress, type Address } from '../addresses'
import { Input } from '../../input'
import { ownList } from '../../shared/own-list'

const addresses = ownList<Address>('address', { missing: '收货地址不存在', full: '最多保存 30 个地址' }, 30, REFUSED.addressMissing)

const fieldsOf = (input: Input) => ({
  consignee: input.text('consignee', '', 30) || refuse(REFUSED.badEntry, '请填写收货人'),
  phone: input.text('phone', undefined, 20),
  province: input.text('province', '', 20),
  city: input.text('city', '', 20),
  district: input.text('district', '', 20),
  detail: input.text('detail_address', '', 120) || refuse(REFUSED.badEntry, '请填写详细地址'),
})

export default defineFamily({
  routes: {
    'GET /user/addresses': answers<typeof userApi.getAddressList>(({ db, memberId }) => ({
      list: addresses.all(db, memberId).map(addressRecord),
    })),
    'GET /user/addresses/default': answers<typeof userApi.getDefaultAddress>(({ db, memberId }) => {
      const address = usualAddress(db, memberId)
      return address ? addressRecord(address) : null
    }),
    'GET /user/addresses/:id': answers<typeof userApi.getAddressDetail>((call) => addressRecord(addresses.ownEntry(call))),
    'POST /user/addresses': answers<typeof userApi.addAddress>((call) => {
      const { input } = call
      const add = () => addressRecord(addresses.add(call, fieldsOf(input), input.flag('is_default')))
      return answerOnce(call, add, (address) => addresses.holds(call, address))
    }),
    'PUT /user/addresses/:id': answers<typeof userApi.updateAddress>((call) => {
      // What was not sent stays as it is; what was sent empty is empty.
      const input = new Input([call.body, addressRecord(addresses.ownEntry(call))])
      return addressRecord(addresses.change(call, fieldsOf(input), input.flag('is_default')))
    }),
    'PUT /user/addresses/:id/default': answers<typeof userApi.setDefaultAddress>((call) => void addresses.makeDefault(call)),
    'DELETE /user/addresses/:id': answers<typeof userApi.deleteAddress>((call) => void addresses.remove(call)),
  },
})

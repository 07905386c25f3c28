import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { userApi } from '@/api/modules/user'
import { useAddressForm } from './useAddressForm'

it('saves once, and leaves the region of an address that could not be loaded alone', async () => {
  vi.spyOn(userApi, 'getAddressDetail').mockRejectedValue(new Error('offline'))
  const update = vi.spyOn(userApi, 'updateAddress').mockResolvedValue({} as never)
  const { form, open, save, saving } = useAddressForm(({ name }) => name ? undefined : 'addressEditPage.errName', 'addressEditPage.saved')
  await open('7')
  await save()
  expect(update).not.toHaveBeenCalled()

  Object.assign(form, { name: ' 林小满 ', phone: '1', detail: '小河路' })
  save()
  save()
  await flushPromises()
  expect(update.mock.calls).toEqual([['7', { consignee: '林小满', phone: '1', detail_address: '小河路', is_default: false }]])
  expect(saving.value).toBe(true)
})

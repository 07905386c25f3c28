import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { useAddressPicker } from './useAddressPicker'

const address = { id: 3, phone: '13800000001', province: '浙江省', city: '杭州市', district: '拱墅区' }

it('takes over one address, and only while the page waits for it', () => {
  const chosen = vi.fn()
  const onCancel = vi.fn()
  const { open, release } = useAddressPicker(chosen, { onCancel })
  open()
  open({ url: '/pages/user/address-select?select=1' })
  expect(onCancel).toHaveBeenCalledTimes(1)

  uni.$emit('address-selected')
  uni.$emit('address-selected', address)
  uni.$emit('address-selected', { ...address, id: 4 })
  expect(chosen.mock.calls).toEqual([[address]])

  open()
  release()
  uni.$emit('address-selected', address)
  expect(chosen).toHaveBeenCalledTimes(1)
  expect(onCancel).toHaveBeenCalledTimes(1)
})

it('tells when the member came back without one, or never got there', async () => {
  const onCancel = vi.fn()
  const { open, cancelPending } = useAddressPicker(() => {}, { onCancel })
  open()
  cancelPending()
  cancelPending()
  expect(onCancel).toHaveBeenCalledTimes(1)

  platform.fails('navigateTo', 'page not found')
  open()
  await vi.waitFor(() => expect(onCancel).toHaveBeenCalledTimes(2))
})

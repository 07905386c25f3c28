/*
 * Runs the address form against a mocked API, to show when it may save and what it keeps between
 * visits. The first test takes one form through failed, empty and successful loads and then saves;
 * the second leaves the page unsaved and comes back.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import { openModel } from '@tests/open-page'
import { userApi } from '@/api/modules/user'
import { useAddressForm } from './useAddressForm'

it('saves an address once, and only one that has loaded', async () => {
  const load = vi.spyOn(userApi, 'getAddressDetail').mockRejectedValueOnce(new Error('offline'))
  vi.spyOn(userApi, 'getAddressList').mockRejectedValueOnce(new Error('offline'))
  const update = vi.spyOn(userApi, 'updateAddress').mockResolvedValue({} as never)
  const { form, isReady, isMissing, open, retry, save, saving } = useAddressForm(
    ({ name }) => (name ? undefined : 'addressEditPage.errName'),
    'addressEditPage.saved',
  )
  await open('7')
  Object.assign(form, { name: '林小满', phone: '1', detail: '小河路' })
  await save()
  // Detail and list both failed, so the form never became ready and save returned before any
  // update.
  expect([isReady.value, update.mock.calls]).toEqual([false, []])

  const list = vi.spyOn(userApi, 'getAddressList').mockResolvedValueOnce({ list: [] })
  load.mockRejectedValueOnce(new Error('404'))
  await retry()
  // A list that answers without the address proves it missing; a failed request proves nothing.
  expect(isMissing.value).toBe(true)
  list.mockResolvedValueOnce({ list: [{ id: 7, consignee: '林小满' }] } as never)
  load.mockRejectedValueOnce(new Error('404'))
  await retry()
  // The detail still fails, but the list knows the address, and that is enough to fill the form.
  expect([isMissing.value, form.name]).toEqual([false, '林小满'])

  load.mockResolvedValue({
    id: 7,
    consignee: '林小满',
    phone: '1',
    province: '浙江省',
    city: '杭州市',
    district: '',
    detail: '小河路',
    is_default: 1,
  } as never)
  await retry()
  form.name = ' 小满 '
  save()
  // The second call comes while the first is still running and must not send another update.
  save()
  await flushPromises()
  expect(update.mock.calls).toEqual([
    ['7', { consignee: '小满', phone: '1', province: '浙江省', city: '杭州市', district: '', detail_address: '小河路', is_default: true }],
  ])
  // Still busy after the update, because the action also waits for leaving the page.
  expect(saving.value).toBe(true)
})

it('shows an address as it is stored to whoever left it without saving, and a new one as it was left', async () => {
  vi.spyOn(userApi, 'getAddressDetail').mockResolvedValue({ id: 7, consignee: '林小满', phone: '1' } as never)
  const visit = async (id?: string) => {
    const { page, model } = await openModel(() => useAddressForm(() => undefined, 'addressEditPage.saved'))
    await model.open(id)
    const found = model.form.name
    model.form.name = '小满'
    await flushPromises()
    page.unmount()
    return found
  }
  // Each visit types a new name and leaves. Unloading drops what was typed for address 7, but the
  // draft of a new address waits for the next visit.
  expect([await visit('7'), await visit('7'), await visit(), await visit()]).toEqual(['林小满', '林小满', '', '小满'])
})

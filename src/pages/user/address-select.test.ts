import { beforeEach, expect, it } from 'vitest'
import { callHook, openPage } from '@tests/open-page'
import { platform } from '@tests/platform'
import { userApi } from '@/api/modules/user'
import { saveSession } from '@/utils/auth'
import AddressSelect from './address-select.vue'

const address = (id: number) => ({ id, name: `收件人${id}`, phone: '13800000001', is_default: Number(id === 1) })
beforeEach(() => saveSession('token', { id: 1 }))

it('begins at the address in use, and turns to one that was just added', async () => {
  platform.api({ 'GET /user/addresses': [1, 2].map(address), 'POST /user/addresses': {} })
  const page = await openPage(AddressSelect, { id: '2' })
  const chosen = () => page.findAll('.pk-check').map((mark) => mark.classes('is-on'))
  expect(chosen()).toEqual([false, true])

  platform.api({ 'GET /user/addresses': [1, 3, 2].map(address) })
  await userApi.addAddress({} as never)
  await callHook(page, 'show')
  expect(chosen()).toEqual([false, true, false])
})

import { expect, it } from 'vitest'
import { openModel } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { saveSession } from '@/utils/auth'
import '../texts-sessions'
import { scanInfoOf, sessionOf, venueOf } from './records'
import { useVenueForm } from './useVenueForm'
import { useVenueScan } from './useVenueScan'
import { useVenueSession } from './useVenueSession'

it('reads figures that came as text, and lets the merchant act where nobody says whose shop it is', () => {
  expect(sessionOf({ id: '5', amount: '46.50', order_status: '0', can_manage: undefined } as object)).toMatchObject({
    id: 5,
    amount: 46.5,
    order_status: 0,
    can_manage: true,
    is_free: false,
  })
  expect(sessionOf({ can_manage: false }).can_manage).toBe(false)
  expect(venueOf({ status: 0, hourly_rate: null })).toMatchObject({ status: 0, capacity: 4, hourly_rate: null })
  expect(scanInfoOf({ venue: { name: '球桌' }, order: null } as object)).toMatchObject({ order: null, is_first_scan: false, obstacle: '' })
})

it.each([
  ['nothing', null, undefined],
  ['a record alone', { id: 5 }, '已添加'],
  ['a result', { code: 0, data: { id: 5 } }, '已添加'],
  ['a result with the code of the web', { code: 200, data: { id: 5 } }, '已添加'],
  ['a refusal', { code: 400, message: '名称重复' }, '名称重复'],
])('says what became of a new venue when %s comes back', async (_, answer, words) => {
  saveSession('token', { id: 1 })
  platform.api({ 'GET /venue-type/list': { data: [] }, 'POST /venue/create': () => answer as object })
  const { form, open, save } = useVenueForm()
  await open(0)
  Object.assign(form, { venue_type_id: 5, venue_name: '窗边' })
  await Promise.race([save(), new Promise((resolve) => setTimeout(resolve, 300))])
  expect(platform.calls('showToast').at(-1)?.title).toBe(words)
})

it('lets the member try to begin where the server says no instead of telling about the venue', async () => {
  platform.api({ 'POST /venue-scan/handle': { code: 500, message: '场地维护中' } })
  const { info, scan } = useVenueScan()
  await scan({ venue_id: '3' })
  expect(info.value).toMatchObject({ refusal: '场地维护中', order: null })
  platform.api({ 'POST /venue-scan/handle': { code: -1, message: '今天不开' } })
  await scan({ venue_id: '5' })
  expect(info.value).toMatchObject({ refusal: '今天不开' })
  platform.api({ 'POST /venue-scan/handle': fail(500, '', 500) })
  await scan({ venue_id: '4' })
  expect(info.value).toBeUndefined()
})

it('lets the member end a session that does not load: its clock runs on', async () => {
  saveSession('token', { id: 1 })
  platform.answers('showModal', { confirm: true })
  platform.api({ 'GET /venue/order/detail': fail(404, '', 404), 'POST /venue-scan/end': { code: 0, data: { amount: 6 } } })
  const { model } = await openModel(useVenueSession)
  await model.open(7)
  await model.end()
  expect(platform.requests.filter(({ method }) => method === 'POST').map(({ data }) => data)).toMatchObject([{ order_id: 7 }])
})

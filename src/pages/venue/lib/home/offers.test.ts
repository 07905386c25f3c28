import { mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import AppButton from '@/components/common/AppButton.vue'
import { saveSession } from '@/utils/auth'
import DeviceSamples from './DeviceSamples.vue'
import { useDining } from './useDining'
import { askCenter, useMemberCards } from './useMemberCards'
import { useTicketEntry } from './useTicketEntry'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

const brand = () => ({ brandId: 7, homepageId: 7, askedHomepageId: 0, name: '一盏茶社' })
const opened = () => platform.calls('navigateTo').map(({ url }) => String(url))

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('token', { id: 1 })
})

it.each([
  [true, true],
  [1, true],
  ['1', true],
  [0, false],
  [false, false],
  ['', false],
  ['yes', false],
])('invites to hand in tickets when the server says %o: %o', async (enabled, isOn) => {
  platform.api({ 'GET /ticket/entry': { enabled, store_id: 16 }, 'GET /integral-products': { list: [{ id: 1, title: '绿茶' }] } })
  const { entry, products, load, open } = useTicketEntry(brand)
  await load()
  open()
  await vi.waitFor(() => expect(opened()).toHaveLength(Number(isOn)))
  expect([entry.value.enabled, products.value.count, products.value.list.length]).toEqual([isOn, null, Number(isOn)])
  if (isOn) expect(opened()[0]).toMatch(/intake\?brand_id=7&merchant_id=7&store_id=16&title=%E4/)
})

it('claims a sample once for two taps, and opens its code', async () => {
  vi.useFakeTimers()
  platform.api({ 'POST /brand-benefit/claim': { already_claimed: true, order_id: 5 } })
  const { claimSample } = useDining(brand)
  const sample = { id: 3, product_id: 24, kind: 'device', claimed: false }
  await Promise.all([claimSample(sample), claimSample(sample)])
  expect([platform.requests.filter(({ path }) => path === '/brand-benefit/claim').length, sample.claimed]).toEqual([1, true])
  expect(platform.calls('showToast').at(-1)).toMatchObject({ title: '已展示取货码' })
  await vi.advanceTimersByTimeAsync(400)
  expect(opened()).toEqual(['/pages/trade/popup-store/pickup?orderId=5'])
  vi.useRealTimers()
})

it('offers no code for a sample that was fetched', async () => {
  const sample = { id: 24, product_id: 24, kind: 'device', claimed: true }
  const other = { ...sample, id: 25, product_id: 25 }
  platform.api({
    'GET /community/brand-home/7': {},
    'GET /brand-benefit/list': {
      device_benefits: [sample, other],
      my: [
        { ...other, status: 'available' },
        { ...sample, status: 'used' },
      ],
    },
  })
  const { samples, load } = useDining(brand)
  await load(Promise.resolve(undefined))
  const buttons = mount(DeviceSamples, { props: { items: samples.value, claiming: [] } }).findAllComponents(AppButton)
  expect(buttons.map((button) => button.text())).toEqual(['取货码'])
})

it('shows no membership where the brand has no levels', async () => {
  platform.api({ 'GET /brand/member-center': { levels: [], member: { is_member: true } }, 'GET /consumer/claim/profile': { found: true } })
  const { card, claim, load } = useMemberCards(brand)
  await load(askCenter(brand()))
  expect([card.visible, claim.visible]).toEqual([false, false])
})

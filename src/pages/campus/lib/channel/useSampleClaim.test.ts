/*
 * Follows a claim from the tap to the code on the page: who is led elsewhere, what a repeated
 * request carries and when the code appears or goes. The first two tests call useSampleClaim
 * directly with a mocked reload, the others open whole pages and look at their text. `platform`
 * plays the server: platform.api sets the answers and may change them halfway through a test,
 * while platform.requests and platform.calls tell what was sent and opened. The order of these
 * changes is what each test is about, so moving one changes its meaning.
 */
import { flushPromises } from '@vue/test-utils'
import { expect, it, vi } from 'vitest'
import '../texts-channel'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { CAMPUS_REFUSED } from '@/api/codes/campus'
import { saveSession } from '@/utils/auth'
import ActivityPage from '../../activity-detail.vue'
import BrandPage from '../../brand-detail.vue'
import SchoolPage from '../../detail.vue'
import SampleCard from './SampleCard.vue'
import { useSampleClaim } from './useSampleClaim'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: () => true }))

/**
 * Cuts off the query, so the expected paths don't depend on what a page is handed in its address.
 */
const opened = () => platform.calls('navigateTo').map(({ url }) => String(url).split('?')[0])

it('leads visitors to the login, and whoever is no student to the verification', async () => {
  const reload = vi.fn(() => Promise.resolve())
  await useSampleClaim(() => false, reload).claim({ id: 1 })
  expect(opened()).toEqual(['/pages/login/index'])

  // From here on there is a token, so claim() gets past the login and asks isStudent, which says
  // no without any request.
  saveSession('token', { id: 1 })
  await useSampleClaim(() => false, reload).claim({ id: 1 })
  // The channel didn't say it, but the server knows.
  platform.api({ 'POST /campus/sample/claim': fail(CAMPUS_REFUSED.notStudent, '先认证学生身份') })
  // undefined is not false: the claim is sent, and the refusal set above leads to the
  // verification.
  await useSampleClaim(() => undefined, reload).claim({ id: 1 })
  // slice(1) drops the login of the first step. One verification comes from isStudent, the other
  // from the server's refusal.
  expect(opened().slice(1)).toEqual(['/pages/campus/verify', '/pages/campus/verify'])
  // A refusal for want of proof returns before the branch that reloads after other refusals.
  expect(reload).not.toHaveBeenCalled()
})

it('asks again with the same key after a lost answer, and shows the code before it says so', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const reload = vi.fn(() => Promise.resolve())
  const { claim } = useSampleClaim(() => true, reload)
  // Status 500 leaves open whether the sample was taken, which is why the next try must carry the
  // same key.
  platform.api({ 'POST /campus/sample/claim': fail(500, '', 500) })
  await claim({ id: 1 })
  platform.api({ 'POST /campus/sample/claim': { claim_id: 1, pickup_code: '482106' } })
  await claim({ id: 1 })
  const keys = platform.requests.map(({ data }) => (data as { idempotency_key: string }).idempotency_key)
  // Two requests share one key, so the set has size 1, and reload ran once, for the claim that
  // succeeded.
  expect([new Set(keys).size, reload.mock.calls.length]).toEqual([1, 1])
})

it('marks what was claimed, also where the page can not be read again', async () => {
  saveSession('token', { id: 1 })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  platform.api({
    'GET /campus/channel/context': { user: { student_verified: 1 } },
    'GET /campus/channel/brands/3': { id: 3, name: '茶社', activities: [{ id: 5, name: '新茶', status: 2, rights_remain: 4 }] },
    'POST /campus/sample/claim': { claim_id: 9, pickup_code: '482913' },
  })
  const page = await openPage(BrandPage, { id: '3' })
  await flushPromises()
  // Set after the page was read and before the claim: the code can then come from nowhere but the
  // sample handed to reload.
  platform.api({ 'GET /campus/channel/brands/3': fail(500, '', 500) })
  page.findComponent(SampleCard).vm.$emit('claim')
  await flushPromises()
  expect(page.findComponent(SampleCard).text()).toContain('482 913')
})

it.each([
  ['school', SchoolPage, { key: 'canal' }],
  ['brand', BrandPage, { id: '3' }],
  ['event', ActivityPage, { id: '5' }],
])('holds out no code any more on the page of the %s once the sample is handed out', async (_, Page, query) => {
  // Unlike the plain token of the other tests, this one has three parts divided by dots.
  saveSession('a.b.c', { id: 1 })
  const answerWith = (status: number) => {
    const activity = { id: 5, name: '新茶', status: 2, rights_remain: 4, my_claim: { claim_id: 9, pickup_code: '482913', status } }
    platform.api({
      'GET /university/canal': { univ_key: 'canal', school_name: '运河大学' },
      'GET /campus/canal/placements': { items: [activity] },
      'GET /campus/channel/brands/3': { id: 3, name: '茶社', activities: [activity] },
      'GET /campus/channel/activities/5': activity,
    })
  }
  // Status 0 is a claim whose code is still shown, 2 one whose sample has been handed out. The
  // code itself stays in both answers, so the page must go by the status.
  answerWith(0)
  const page = await openPage(Page, query)
  await vi.waitFor(() => expect(page.text()).toContain('482 913'))
  answerWith(2)
  // Nothing is tapped here: the notification alone has to make the page read again and find the
  // new status.
  uni.$emit('ws:notification', { biz_type: 'verified_code' })
  await vi.waitFor(() => expect(page.text()).not.toContain('482 913'))
})

import { beforeEach, expect, it, test, vi } from 'vitest'
import '../texts-scenes'
import { openPage } from '@tests/open-page'
import { fail, platform } from '@tests/platform'
import { CAMPAIGN_OVER } from '@/api/codes/scene'
import type { ParticipationDetail } from '@/api/modules/scene'
import { clearSession, saveSession } from '@/utils/auth'
import ScanJoin from '../../scene/scan-join/index.vue'
import { joinRoute } from './join'
import { claimState, readParticipation, stepOf } from './steps'
import { codeIdIn, useSceneScan } from './useSceneScan'

vi.mock('@/utils/route-guard/registered-pages', () => ({ isRegisteredPage: (url: string) => url.startsWith('/pages/') }))

test.each([
  ['7001', 7001],
  ['https://a.cn/s/888/9', 888],
  ['https://a.cn/pages/social/hub/index?qr_code_id=7001', 7001],
  ['https://a.cn/7/x?qr_code_id=9', 9],
  ['https://a.cn/s/a1', undefined],
])('%s is the code %s', (text, id) => expect(codeIdIn(text)).toBe(id))

test.each([
  [true, undefined, 'needAction'],
  [true, 1, 'needVerify'],
  [true, 2, 'ready'],
  [false, 0, 'needAction'],
  [false, 1, 'ready'],
  [false, 3, 'issued'],
  [true, 0, 'over', '已经结束'],
  [false, 1, 'ready', '店关了'],
])('verified by staff: %s, at step %s: %s', (staff_verify_required, action_status, state, closed_reason = '') =>
  expect(claimState({ campaign: { staff_verify_required }, participation: { action_status, closed_reason } } as ParticipationDetail)).toBe(
    state,
  ),
)

it('reads a participation that leaves things out', () => {
  const read = readParticipation({ data: { campaign: { name: '茶' }, participation: { action_status: '1', verify_code: 1234 } } })
  expect(read).toMatchObject({ campaign: { benefit_package: { benefits: [] } }, participation: { verify_code: '1234' } })
  expect([claimState(read), stepOf(read.participation.action_status).word]).toEqual(['ready', 'Completed'])
  expect(claimState(readParticipation({ campaign: null, participation: null }))).toBe('needAction')
})

test.each([
  ['queue', '11', '/pages/trade/dine-in/queue?store_id=11'],
  ['vote', ' 2 ', '/pages/marketing/vote/index?id=2'],
  ['elsewhere', '11', '/pages/square/store-detail?id=11'],
  ['queue', 'https://a.cn/square/task/7', '/pages/task/detail?id=7'],
  ['queue', '一句话', ''],
])('%s with %s opens %j', (scene, code, route) => expect(joinRoute(scene, code)).toBe(route))

const SCAN = 'POST /scene/scan'
const sent = () => platform.requests.map(({ data }) => data)
async function scan(result: string) {
  platform.answers('scanCode', { result })
  const model = useSceneScan()
  await model.scan()
  await vi.waitFor(() => expect(model.parsing.value).toBe(false))
  return model
}
beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  platform.api({ [SCAN]: { campaign: { name: '茶', qr_code_id: 7 } } })
})

it('sends what was scanned, and finds a campaign only where the server names one', async () => {
  const { result, campaign, reset } = await scan('https://a.cn/s/888')
  expect(sent()).toEqual([{ qr_code_id: 888, scene: 'https://a.cn/s/888' }])
  expect(result.value).toMatchObject({ code: 200, message: 'ok' })
  reset()
  expect([result.value.code, campaign.value!.name]).toEqual([0, '茶'])

  for (const [answer, message] of [
    [() => null, /问问店员/],
    [{}, /问问店员/],
    [{ campaign: null }, /问问店员/],
    [fail(CAMPAIGN_OVER, '已经结束'), /结束/],
    [fail(500, '', 500), /再试一次/],
  ] as const) {
    platform.api({ [SCAN]: answer })
    expect((await scan('5')).result.value).toMatchObject({ code: -1, message: expect.stringMatching(message) })
  }
  const requestCount = sent().length
  for (const text of ['https://a.cn/s', '一句话']) expect((await scan(text)).result.value.code).toBe(-1)
  expect(sent()).toHaveLength(requestCount)
})

it('takes a number that was typed, and leaves a visitor the choice to log in first', async () => {
  const model = useSceneScan()
  model.confirm()
  expect([platform.calls('showToast').length, sent().length]).toEqual([1, 0])
  model.typed.value = '42'
  model.confirm()
  await vi.waitFor(() => expect(sent()).toEqual([{ qr_code_id: 42 }]))

  clearSession()
  expect((await scan('42')).result.value.code).toBe(0)
  expect(sent()).toHaveLength(1)
  expect(platform.calls('navigateTo')[0]!.url).toContain('/pages/login/index')
})

it("tells of whoever's code brings a member further", async () => {
  const tell = vi.fn()
  uni.$on('link:scanned', tell)
  platform.answers('scanCode', { result: 'https://a.cn/s/0123456789ab' })
  const page = await openPage(ScanJoin, { scene: 'order' })
  await page.get('.frame').trigger('click')
  await vi.waitFor(() => expect(tell).toHaveBeenCalledWith({ sales_key: '0123456789ab' }))
})

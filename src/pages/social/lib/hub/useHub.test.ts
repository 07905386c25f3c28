import { beforeEach, expect, it, vi } from 'vitest'
import { REFUSED } from '@/api/codes'
import '../texts-scenes'
import { fail, platform } from '@tests/platform'
import { REVIEW_MISSING } from '@/api/codes/scene'
import type { HubModule } from '@/api/modules/hub'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { saveSession } from '@/utils/auth'
import { useHub } from './useHub'

const [HUB, COMPLETE, CODE] = ['GET /hub/7', 'POST /hub/module/complete', 'POST /hub/module/physical-verify-code']
const task = (id: number, sort_order?: number): HubModule => ({ id, type: 'favorite', title: '', description: '', sort_order, brand_id: 3 })
const REWARD = { ...task(4, 4), type: 'physical_reward', benefit: '茶点' }
const record = (more = {}) => ({
  data: {
    header: {},
    modules: [task(2, 2), task(3), task(1, 1), REWARD],
    user_module_status: {},
    verify_code: '',
    campaign_id: 9,
    benefit_stats: { completed: 1, total: 4, points: 5 },
    ...more,
  },
})
const sent = (method = 'POST') => platform.requests.filter((request) => request.method === method)

async function openHub(query = { id: '7' } as Record<string, string>) {
  const hub = useHub()
  hub.start(query)
  await vi.waitFor(() => expect(hub.state.value).not.toBe('loading'))
  return hub
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  saveSession('a.b.c', { id: 1 })
  platform.api({ [HUB]: record(), [COMPLETE]: { message: '好', points: 20 }, [CODE]: { verify_code: '2222', verify_until: '' } })
})

it('opens the last id that is given, and asks for none without one', async () => {
  const { hub } = await openHub({ qr_code_id: '5', id: '7' })
  expect(hub.value!.modules.map(({ id }) => id)).toEqual([3, 1, 2, 4])
  const requestCount = sent('GET').length
  expect((await openHub({ qr_code_id: '7', id: 'abc' })).state.value).toBe('missing')
  expect(sent('GET')).toHaveLength(requestCount)
})

it('reads a record that leaves things out, and names what the tapped card brings', async () => {
  const second = { ...REWARD, id: 5, benefit: undefined, label: '帆布袋' }
  platform.api({
    [HUB]: {
      data: { header: null, user_module_status: [], modules: [REWARD, second, null], benefit_stats: { points: '5' }, verify_code: 4321 },
    },
  })
  const model = await openHub()
  expect(model.hub.value).toMatchObject({ header: { name: '' }, benefit_stats: { completed: undefined, points: 5 }, verify_code: '4321' })
  await model.showCode(second)
  expect([model.isCodeOpen.value, model.benefit.value]).toEqual([true, '帆布袋'])
  platform.api({ [HUB]: {} })
  expect((await openHub()).state.value).toBe('error')
})

it('does a task once, however often it is tapped, and counts it though the next load fails', async () => {
  const model = await openHub()
  platform.api({ [HUB]: fail(500, '', 500) })
  await Promise.all([model.complete(task(2)), model.complete(task(2))])
  expect(sent().map(({ data }) => data)).toEqual([{ qr_code_id: 7, campaign_id: 9, module_id: 2 }])
  expect([useRewardPopup().popup, model.isResultOpen.value]).toMatchObject([{ title: '好', amount: 20 }, false])
  expect(model.hub.value).toMatchObject({ user_module_status: { 2: 'completed' }, benefit_stats: { completed: 2, points: 25 } })
})

it('tells of no success where there was none, and offers to write the review that is missing', async () => {
  const model = await openHub()
  platform.api({ [COMPLETE]: fail(REFUSED.notClaimable, '已经结束') })
  await model.complete(task(2))
  platform.api({ [COMPLETE]: fail(REVIEW_MISSING, '先写评价') })
  platform.answers('showModal', { confirm: false })
  await model.complete(task(2))
  expect(platform.calls('showModal')).toHaveLength(1)
  expect([model.isResultOpen.value, model.hub.value!.benefit_stats.completed]).toEqual([false, 1])
})

it('shows the code that is known as long as it is good, until the staff have read it', async () => {
  platform.api({ [HUB]: record({ verify_code: '1111', verify_until: '2099-01-01 10:00:00' }) })
  const model = await openHub()
  await model.showCode(REWARD)
  expect([model.isCodeOpen.value, model.hub.value!.verify_code, sent().length]).toEqual([true, '1111', 0])
  const closed = await openHub()
  platform.api({ [HUB]: record({ user_module_status: { 4: 'completed' } }) })
  for (const { refresh, result, isResultOpen, isCodeOpen } of [model, closed]) {
    await refresh()
    await vi.waitFor(() => expect([isResultOpen.value, isCodeOpen.value]).toEqual([true, false]))
    expect(result.value).toMatchObject({ success: true, data: { benefit: '茶点' } })
  }

  platform.api({ [HUB]: record({ verify_code: '1111', verify_until: '2020-01-01 10:00:00' }) })
  const later = await openHub()
  await later.showCode(REWARD)
  expect([later.isCodeOpen.value, later.hub.value!.verify_code]).toEqual([true, '2222'])
  // It runs out while it is held out.
  platform.api({ [HUB]: record(), [CODE]: { verify_code: '3333', verify_until: '' } })
  await later.refresh()
  await vi.waitFor(() => expect([later.isCodeOpen.value, later.hub.value!.verify_code]).toEqual([true, '3333']))
  platform.api({ [CODE]: fail(500, '', 500) })
  const lost = await openHub()
  await lost.showCode(REWARD)
  expect(lost.isCodeOpen.value).toBe(false)
})

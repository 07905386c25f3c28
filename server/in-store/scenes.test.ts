import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { COUPON_REFUSED } from '@/api/codes/coupon'
import { balanceOf } from '../eggs/ledger'
import { openServer, type TestServer } from '../testing'
import { DAY, MINUTE } from '../time'
import { closeShops } from '../members/leaving'
import {
  NEWCOMER,
  POTTERY_ADMIN,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_CLERK,
  TEA_HOUSE_OWNER,
} from '../samples/members'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
const TEA = { qr_code_id: 7001, campaign_id: 1 }
const complete = (member: Member, module_id: number, place = TEA) => member.post('/hub/module/complete', { ...place, module_id })
const rewardCode = (member: Member) => member.post('/hub/module/physical-verify-code', TEA)
const verify = (code: string) => server.logIn(TEA_HOUSE_CLERK).post('/staff/brand/verify', { brand_id: 7, code, action: 'scene_verify' })

it('leads from the code on the table to the benefits', async () => {
  const guest = server.logIn(NEWCOMER)
  expect(await guest.post('/scene/scan', { qr_code_id: 9 })).toBeNull()
  expect((await guest.post('/scene/scan', { qr_code_id: 7001, scene: '7001' })).campaign).toMatchObject({
    qr_code_id: 7001,
    name: '一盏茶的工夫',
  })
  await guest.post('/scene/scan', { qr_code_id: 7001 })
  const { list } = await guest.get('/scene/my-participations?page=1&per_page=50')
  expect(list).toMatchObject([{ campaign_name: '一盏茶的工夫', action_status: 0 }])
  const claim = () => guest.post('/scene/claim-benefits', { participation_id: list[0].id })

  await expect(rewardCode(guest)).rejects.toMatchObject({ message: '先完成其他任务，再来领取' })
  const before = balanceOf(server.db, NEWCOMER)
  expect(await complete(guest, 101)).toEqual({ message: '任务完成', points: 5 })
  expect(await complete(guest, 101)).toEqual({ message: '任务完成', points: 5 })
  // With the task to keep this brand, which is the first one of the day.
  expect(balanceOf(server.db, NEWCOMER)).toBe(before + 5 + 15 + 5)
  await expect(claim()).rejects.toMatchObject({ message: '请先让店员核销' })
  // Each task brings what it promised.
  const { modules } = (await guest.get('/hub/7001')).data
  for (const id of [102, 103, 104]) {
    const { reward = '' } = modules.find((module: { id: number }) => module.id === id)
    expect([id, (await complete(guest, id)).points ?? 0]).toEqual([id, Number.parseInt(reward) || 0])
  }

  const { data: hub } = await guest.get('/hub/7001')
  expect(hub).toMatchObject({ benefit_stats: { completed: 4, total: 5 }, verify_code: '', user_module_status: { 101: 'completed' } })
  expect(hub.user_module_status[106]).toBeUndefined()
  const { verify_code: old } = await rewardCode(guest)
  expect((await guest.get('/hub/7001')).data.verify_code).toBe(old)
  server.pass(31 * MINUTE)
  await expect(verify(old)).rejects.toMatchObject({ code: COUPON_REFUSED.codeOver })
  await verify((await rewardCode(server.logIn(NEWCOMER))).verify_code)

  const back = server.logIn(NEWCOMER)
  expect((await back.get(`/scene/participation/${list[0].id}`)).participation).toMatchObject({ action_status: 2 })
  const eggs = balanceOf(server.db, NEWCOMER)
  const claims = Array.from({ length: 20 }, () => back.post('/scene/claim-benefits', { participation_id: list[0].id }))
  expect(new Set((await Promise.all(claims)).map(({ issued }) => issued))).toEqual(new Set([2]))
  expect(balanceOf(server.db, NEWCOMER)).toBe(eggs + 20)
  await expect(rewardCode(back)).rejects.toMatchObject({ message: '这份奖励已经领过了' })
})

it('takes only what belongs together, from whom it belongs to', async () => {
  const guest = server.logIn(TEA_HOUSE_ANALYST)
  await expect(complete(guest, 201)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(complete(guest, 101, { ...TEA, campaign_id: 2 })).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(complete(guest, 105)).rejects.toMatchObject({ message: '这个任务不在这里完成' })
  await expect(complete(guest, 401, { qr_code_id: 2001, campaign_id: 4 })).rejects.toMatchObject({ message: '这个活动已经结束' })
  await expect(guest.get('/scene/participation/1')).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(guest.post('/scene/claim-benefits', { participation_id: 1 })).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('pays nothing to the people of the shop, and gives a guest all that has not run out', async () => {
  const owner = server.logIn(TEA_HOUSE_OWNER)
  expect(await complete(owner, 101)).toEqual({ message: '任务完成' })

  const guest = server.logIn(POTTERY_ADMIN)
  await complete(guest, 201, { qr_code_id: 1001, campaign_id: 2 })
  const [{ id }] = (await guest.get('/scene/my-participations')).list
  server.db.run('UPDATE brand_benefit SET total = 0 WHERE id = 1')
  const before = balanceOf(server.db, POTTERY_ADMIN)
  expect(await guest.post('/scene/claim-benefits', { participation_id: id })).toEqual({ issued: 2 })
  expect(balanceOf(server.db, POTTERY_ADMIN)).toBe(before + 15)
  const { campaign } = await guest.get(`/scene/participation/${id}`)
  expect(campaign.benefit_package.benefits.map(({ is_gone }: { is_gone?: boolean }) => !!is_gone)).toEqual([false, false, true])
})

it('lets nobody wait for a coupon that has run out', async () => {
  const guest = server.logIn(POTTERY_MANAGER)
  server.db.run('UPDATE coupon SET total = 0 WHERE id = 5')
  expect(await complete(guest, 102)).toEqual({ message: '这张券领不到了，任务照样算完成' })
  for (const id of [101, 103, 104]) await complete(guest, id)
  expect(await rewardCode(guest)).toMatchObject({ verify_code: expect.any(String) })
})

it('asks nobody for a word of the staff where nobody looks after the shop', async () => {
  const { logIn, pass, close } = await openServer()
  const guest = logIn(POTTERY_ADMIN)
  await complete(guest, 101)
  pass(3 * DAY)
  const back = logIn(POTTERY_ADMIN)
  const [{ id, verify_code }] = (await back.get('/scene/my-participations')).list
  expect(verify_code).toBeUndefined()
  expect((await back.get(`/scene/participation/${id}`)).campaign).toMatchObject({ staff_verify_required: false })
  expect(await back.post('/scene/claim-benefits', { participation_id: id })).toEqual({ issued: 2 })
  await close()
})

it('lets a guest whose shop has closed collect the eggs, and ends what nobody began', async () => {
  const [worker, idler] = [server.logIn(POTTERY_OWNER), server.logIn(TEA_HOUSE_ADMIN)]
  for (const guest of [worker, idler]) await guest.post('/scene/scan', { qr_code_id: 7001 })
  await complete(worker, 101)
  closeShops(server.db, TEA_HOUSE_OWNER, server.now())
  server.db.update('member', 7, { disabled_at: server.now() })

  const open = async (guest: Member) => {
    const { id } = (await guest.get('/scene/my-participations')).list[0]
    return { id, ...(await guest.get(`/scene/participation/${id}`)) }
  }
  expect((await open(idler)).participation).toMatchObject({ action_status: 0, closed_reason: '这家店已经关了' })
  const { id, campaign } = await open(worker)
  expect(campaign).toMatchObject({ staff_verify_required: false, benefit_package: { benefits: [{ value: '+20' }] } })
  const before = balanceOf(server.db, POTTERY_OWNER)
  expect(await worker.post('/scene/claim-benefits', { participation_id: id })).toEqual({ issued: 1 })
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before + 20)
  const { participation, campaign: collected } = await open(worker)
  expect([participation.closed_reason, collected]).toEqual([undefined, campaign])

  // Nor does anybody take the code of a set meal whose money went back.
  const buyer = server.logIn()
  const [{ id: meal }] = (await buyer.get(`/orders?keyword=${encodeURIComponent('双人午后茶点')}`)).list
  expect(await buyer.get(`/orders/${meal}`)).toMatchObject({ verify_code: '' })
})

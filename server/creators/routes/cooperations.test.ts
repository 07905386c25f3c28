import { afterAll, beforeEach, expect, it } from 'vitest'
import { admitCreator } from '../creators'
import { MEMBER_DAY } from '../../eggs/unseen-work'
import { CREATOR, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY, HOUR, MINUTE, momentOf } from '../../time'

let server: TestServer
beforeEach(async () => void (server = await openServer()))
afterAll(() => server.close())

it('is answered once, fulfilled, sent back, and paid in money by whoever has seen the work', async () => {
  admitCreator(server.db, TEA_HOUSE_MANAGER, server.now())
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const { list } = await member.get('/daren/cooperations?status=pending')
  expect(list).toHaveLength(2)
  const { id, reward } = list[0]
  const [path, work] = [`/daren/cooperation/${id}`, { content_url: 'https://example.com/1' }]
  const one = async () => (await member.get(`/daren/cooperations?id=${id}`)).info

  await expect(member.post(`${path}/deliver`, work)).rejects.toThrow('不可提交')
  await expect(server.logIn(CREATOR).post(`${path}/respond`, { action: 'accept' })).rejects.toThrow('不存在')
  // The answer got lost: who asks again hears the same.
  const accept = () => member.post(`${path}/respond`, { action: 'accept' })
  expect([await accept(), await accept()]).toEqual([{ status: 'active' }, { status: 'active' }])
  await expect(member.post(`${path}/respond`, { action: 'reject' })).rejects.toThrow('回复过')

  await expect(member.post(`${path}/deliver`, { content_url: 'javascript:alert(1)' })).rejects.toThrow('有效的作品链接')
  const deliver = () => member.post(`${path}/deliver`, work)
  expect([await deliver(), await deliver()]).toEqual([{ status: 'reviewing' }, { status: 'reviewing' }])
  await expect(member.post(`${path}/deliver`, { content_url: 'https://example.com/2' })).rejects.toThrow('不可提交')
  const look = (approve: boolean, reason = '') =>
    server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind: 'cooperation', id, approve, reason } })
  await look(false, '少一张照片')
  expect(await one()).toMatchObject({ status: 'active', remark: '少一张照片', content_url: work.content_url })

  await deliver()
  await look(true)
  expect(await one()).toMatchObject({ status: 'completed', settled_reward: reward, is_settling: true })
  expect((await member.get('/daren/commission')).summary).toMatchObject({ total_commission: reward, available_commission: 0 })
})

it('brings eggs that only buy things, day by day, where nobody has seen the work', async () => {
  admitCreator(server.db, TEA_HOUSE_OWNER, server.now())
  const member = server.logIn(TEA_HOUSE_OWNER)
  const [{ id, reward }] = (await member.get('/daren/cooperations?status=pending')).list
  await member.post(`/daren/cooperation/${id}/respond`, { action: 'accept' })
  await member.post(`/daren/cooperation/${id}/deliver`, { content_url: 'https://example.com/invented' })
  const eggs = async () => {
    const { available_integral, withdrawable_integral } = await member.get('/integral/account')
    return [available_integral, withdrawable_integral]
  }
  const [all, free] = await eggs()
  const passed = async (time: number) => {
    server.pass(time)
    return eggs()
  }
  expect(await passed(3 * MINUTE)).toEqual([all + MEMBER_DAY, free])
  expect(await passed(3 * MINUTE)).toEqual([all + MEMBER_DAY, free])
  expect(await passed(DAY)).toEqual([all + 2 * MEMBER_DAY, free])
  const { info } = await member.get(`/daren/cooperations?id=${id}`)
  expect(info).toMatchObject({ status: 'completed', settled_eggs: 2 * MEMBER_DAY, eggs_to_come: Math.round(reward * 100) - 2 * MEMBER_DAY })
  expect(info).not.toHaveProperty('settled_reward')
  expect((await member.get('/daren/ranking?type=tasks')).my_ranking).toMatchObject({ value: 1 })
})

it('waits for an answer to the end of the last day that it names, and no longer', async () => {
  const one = async () => (await server.logIn(CREATOR).get('/daren/cooperations?id=1')).info
  server.pass(momentOf(`${(await one()).end_time.slice(0, 10)} 23:00:00`) - server.now())
  expect(await one()).toMatchObject({ status: 'pending' })
  server.pass(2 * HOUR)
  expect(await one()).toMatchObject({ status: 'cancelled' })
  await expect(server.logIn(CREATOR).post('/daren/cooperation/1/respond', { action: 'accept' })).rejects.toThrow('回复过')
})

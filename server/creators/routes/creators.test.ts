import { beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { DAREN_REFUSED } from '@/api/codes/daren'
import { CREATOR, PLAIN_MEMBER, POTTERY_MANAGER, STUDENT, TEA_HOUSE_MANAGER } from '../../samples/members'
import { openServer, uploaded } from '../../testing'
import { DAY } from '../../time'

let server: Awaited<ReturnType<typeof openServer>>
beforeEach(async () => (server = await openServer()))

const verify = (...members: number[]) => members.forEach((id) => server.db.update('member', id, { verified: 2 }))
const wish = { reason: '喜欢逛早市', proof_materials: '[]' }

it('lets in whoever was invited and has shown who they are, once', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  expect(await member.get('/daren/check')).toMatchObject({ invite_fast_track: true, eligible: false, need_realname: true })
  await expect(member.post('/daren/apply', wish)).rejects.toMatchObject({ message: '先完成实名认证，再来申请' })
  verify(1)
  const answers = await Promise.allSettled([member.post('/daren/apply', wish), member.post('/daren/apply', wish)])
  expect(answers.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  expect(await member.get('/user/profile')).toMatchObject({ is_daren: 0, daren_status: 0 })
  expect(await member.get('/daren/invites')).toEqual({ is_daren: false, invites: [] })

  server.pass(60_000)
  expect(await member.get('/user/profile')).toMatchObject({ is_daren: 1, daren_level: 1, daren_level_text: '新芽达人' })
  expect(await member.get('/daren/invites')).toEqual({ is_daren: true, invites: [] })
  await expect(member.post('/daren/apply', wish)).rejects.toMatchObject({ message: '你已经是达人了' })
})

it('asks everybody else for more than each threshold', async () => {
  verify(6, 9)
  const count = (table: string, row: object) => server.db.insert(table, row as Record<string, number>)
  // Member 6 has one fan, who meets no threshold of one.
  await expect(server.logIn(TEA_HOUSE_MANAGER).post('/daren/apply', wish)).rejects.toMatchObject({ code: REFUSED.badRequest })
  for (const fan of [1, 2]) count('follow', { member_id: fan, kind: 'member', target_id: 9, created_at: 0 })
  expect(await server.logIn(STUDENT).get('/daren/check')).toMatchObject({
    eligible: false,
    current_followers: 2,
    current_content: 4,
    current_likes: 7,
  })
  const post_id = server.db.value<number>("SELECT id FROM post WHERE member_id = 9 AND source = 'user'")!
  for (const member_id of [101, 102, 103, 104]) count('post_like', { post_id, member_id })
  expect(await server.logIn(STUDENT).get('/daren/check')).toMatchObject({ eligible: true, suggested_level: 1 })
  await server.logIn(STUDENT).post('/daren/apply', wish)
})

it('certifies creators under the name and number they were verified with, and keeps neither', async () => {
  const idCard = '110101199203181234'
  const form = { realName: '沈一', phone: '13800000000', idCard, socialAccount: '', reason: '写了很久', idImage: uploaded() }
  await expect(server.logIn(PLAIN_MEMBER).post('/daren/apply', form)).rejects.toMatchObject({ code: DAREN_REFUSED.notCreator })
  const creator = server.logIn(CREATOR)
  server.db.update('member', 2, { verified: 0 })
  await creator.post('/user/realname/submit', { real_name: '沈一', id_card: idCard })
  server.pass(60_000)
  for (const change of [{ realName: '沈二' }, { idCard: '110101199203181242' }])
    await expect(creator.post('/daren/apply', { ...form, ...change })).rejects.toMatchObject({ code: REFUSED.badEntry })
  await creator.post('/daren/apply', form)
  const applications = JSON.stringify(server.db.all('SELECT * FROM creator_application'))
  expect([applications.includes(idCard), applications.includes('沈一'), applications.includes('13800000000')]).toEqual([
    false,
    false,
    false,
  ])
  server.pass(60_000)
  expect(await creator.get('/daren/info')).toMatchObject({ is_certified: true, level: 2 })
  const photo = () => server.db.has('SELECT 1 FROM upload WHERE member_id = 2')
  const before = photo()
  server.pass(31 * DAY)
  await server.visitor.get('/universities')
  expect([before, photo()]).toEqual([true, false])
})

it('pays each achievement once, and lets only earned badges be worn', async () => {
  const creator = server.logIn(CREATOR)
  const { rewarded, list, stats } = await creator.get('/daren/achievement')
  expect(rewarded).toBe(stats.total_points)
  expect(list[0]).toMatchObject({ name: '第一单', unlocked: true, progress: 100 })
  // What was reached stays, and is not paid again, when others leave.
  server.db.run("DELETE FROM follow WHERE kind = 'member' AND target_id = 2")
  expect(await creator.get('/daren/achievement')).toMatchObject({ rewarded: 0, stats })

  await expect(creator.post('/daren/badges/toggle', { badge_config_id: 8, equip: 1 })).rejects.toMatchObject({ code: REFUSED.badRequest })
  await creator.post('/daren/badges/toggle', { badge_config_id: 1, equip: 1 })
  const worn = (await creator.get('/daren/badges')).list.filter(({ is_equipped }: { is_equipped: number }) => is_equipped)
  expect(worn.map(({ id }: { id: number }) => id)).toEqual([1, 4])
  expect(await server.logIn(PLAIN_MEMBER).get('/daren/achievement')).toMatchObject({ list: [], rewarded: 0 })
})

it('counts new fans in the charts as in the figures above them', async () => {
  await server.logIn(STUDENT).post(`/community/users/${CREATOR}/follow`)
  const { profile, weekTrend, monthTrend } = await server.logIn(CREATOR).get('/daren/statistics')
  const sum = (points: { value: number }[]) => points.reduce((all, { value }) => all + value, 0)
  expect([sum(weekTrend), sum(monthTrend)]).toEqual([profile.weekNew, profile.monthGrowth])
  expect(profile.monthGrowth).toBeGreaterThan(0)
})

it('paints no portrait of a few fans, which would tell who they are', async () => {
  const countParts = async () =>
    Object.keys(await server.logIn(CREATOR).get('/daren/statistics')).filter((name) => /^(gender|age|region|tags|activeHours)$/.test(name))
      .length
  const before = await countParts()
  server.db.run("DELETE FROM follow WHERE kind = 'member' AND target_id = 2 AND member_id NOT IN (1, 3, 4, 5)")
  expect([before, await countParts()]).toEqual([5, 0])
})

it('ranks creators by what they did in the period', async () => {
  const member = server.logIn(CREATOR)
  const week = await member.get('/daren/ranking?type=income&period=week&per_page=2')
  expect(week).toMatchObject({ list: [{ rank: 1, user_id: POTTERY_MANAGER, value: 420 }, { rank: 2 }], my_ranking: { user_id: CREATOR } })
  const rest = await member.get('/daren/ranking?type=income&period=week&per_page=2&page=2')
  expect(rest.list[0].rank).toBe(3)
  const { list } = await member.get('/daren/ranking?type=income&period=all')
  expect(list.find(({ user_id }: { user_id: number }) => user_id === 11).value).toBe(680)
})

import { afterAll, beforeEach, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { leaveAnnouncements } from '../daren-applications'
import { claimLink } from '../delivered-work'
import { book } from '../../eggs/ledger'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST, POTTERY_OWNER, STUDENT, TEA_HOUSE_MANAGER, TEA_HOUSE_OWNER } from '../../samples/members'
import { openServer, uploaded, type TestServer } from '../../testing'
import { MINUTE } from '../../time'

let server: TestServer
beforeEach(async () => void (server = await openServer()))
afterAll(() => server.close())

const review = (kind: string, id: number, approve: boolean, reason = '') =>
  server.app.inject({ method: 'POST', url: '/dev/review', payload: { kind, id, approve, reason } })
const announcement = (id: number) => server.visitor.get(`/daren/announcements/${id}`)
const cardOf = async (member: ReturnType<TestServer['logIn']>, fans_count = 800) =>
  (await member.post('/daren-cards', { nickname: '阿桥', platform: 'xiaohongshu', card_url: 'https://example.com/a', fans_count })).id

it('pays for work that was confirmed, after it was sent back once', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const [wish, before] = [{ card_id: await cardOf(member), idempotency_key: 'a' }, await announcement(3)]
  const { id } = await member.post('/daren/announcements/3/apply', wish)
  // The answer got lost: the same wish gets it again.
  expect(await member.post('/daren/announcements/3/apply', wish)).toEqual({ id })
  expect((await announcement(3)).taken_count).toBe(before.taken_count + 1)
  await expect(member.post(`/daren/applications/${id}/submit`, { content_url: 'https://example.com/1' })).rejects.toThrow('不可提交')

  server.pass(3 * MINUTE)
  const work = { content_url: 'https://example.com/1', content_screenshot: uploaded() }
  expect(await member.get(`/daren/applications/${id}`)).toMatchObject({ status: 1, reward: '¥45-120' })
  await expect(member.post(`/daren/applications/${id}/submit`, work)).rejects.toThrow('请选择内容形式')
  await expect(member.post(`/daren/applications/${id}/submit`, { ...work, content_url: 'javascript:alert(1)' })).rejects.toThrow(
    '有效的作品链接',
  )
  const handIn = () => member.post(`/daren/applications/${id}/submit`, { ...work, actual_content_type: 1, idempotency_key: 'work' })
  await handIn()
  await handIn()
  await review('work', id, false, '少一张门头')
  expect(await member.get(`/daren/applications/${id}`)).toMatchObject({ status: 1, remark: '少一张门头', content_url: work.content_url })

  // The post was mended, its link is the same.
  await handIn()
  await review('work', id, true)
  const record = await member.get(`/daren/applications/${id}`)
  expect(record).toMatchObject({ status: 3, settlement_status: 1 })
  expect(record.reward_cash_issued).toBeGreaterThanOrEqual(45)
  // The video that might have come costs nothing any more.
  server.pass(6 * MINUTE)
  expect((await member.get(`/daren/applications/${id}`)).settlement_status).toBe(2)
  const others = server.logIn(POTTERY_OWNER)
  await expect(others.get(`/daren/applications/${id}`)).rejects.toThrow('不存在')
})

it('lets nobody in who may not apply, and gives the last place to one', async () => {
  const [member, creator] = [server.logIn(TEA_HOUSE_MANAGER), server.logIn(POTTERY_ANALYST)]
  const small = { card_id: await cardOf(member, 50) }
  const [card] = (await creator.get('/daren-cards')).list
  server.db.run('UPDATE brand SET owner_id = 6 WHERE id = (SELECT brand_id FROM daren_announcement WHERE id = 5)')
  for (const [id, wish, why] of [
    [1, small, '粉丝'],
    [7, { card_id: await cardOf(member, 2000) }, '达人等级'],
    [1, { card_id: card.id }, '名片'],
    [11, small, '粉丝'],
    [21, small, '暂停'],
    [5, small, '自己发布'],
    [23, small, '不存在'],
  ] as const)
    await expect(member.post(`/daren/announcements/${id}/apply`, wish)).rejects.toThrow(why)

  server.db.run('UPDATE daren_announcement SET total_quota = taken_count + 1 WHERE id = 14')
  const wishes = await Promise.allSettled([
    member.post('/daren/announcements/14/apply', small),
    creator.post('/daren/announcements/14/apply', { card_id: card.id }),
  ])
  expect(wishes.map(({ status }) => status).sort()).toEqual(['fulfilled', 'rejected'])
  expect(await announcement(14)).toMatchObject({ budget_status: 1 })
  const { list } = await member.get('/daren/applications')
  await review('application', list[0].id, false)
  expect(await announcement(14)).toMatchObject({ budget_status: 0 })
})

const draft = {
  title: '食堂新菜试吃',
  announcement_type: 4,
  platform_tags: ['wechat', 'elsewhere'],
  total_quota: 3,
  reward_integral: 100,
  total_budget: null,
  deadline_time: '2026-05-03 23:59:59',
}
/** What announcements moved: the member's own eggs, and those set aside. */
const eggs = (memberId: number) =>
  ['eggs', 'frozen'].map((account) =>
    server.db.value<number>(
      `SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE member_id = :memberId AND account = :account
          AND (source LIKE 'announcement-budget:%' OR source LIKE 'application:%')`,
      { memberId, account },
    )!,
  )

it('holds the eggs of an announcement once, pays work from them and gives back the rest', async () => {
  const [writer, creator] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const { id } = await writer.post('/daren/announcements', draft)
  await expect(creator.get(`/daren/announcements/${id}`)).rejects.toThrow('不存在')
  await expect(creator.put(`/daren/announcements/${id}`, draft)).rejects.toThrow('不存在')

  const send = () => writer.post(`/daren/announcements/${id}/audit`)
  await Promise.all([send(), send()])
  expect(eggs(PLAIN_MEMBER)).toEqual([-300, 300])
  await expect(writer.put(`/daren/announcements/${id}`, draft)).rejects.toThrow('不能再修改')
  await review('announcement', id, false)
  expect(eggs(PLAIN_MEMBER)).toEqual([0, 0])

  await writer.put(`/daren/announcements/${id}`, { ...draft, title: '食堂新菜，试吃三天' })
  await send()
  server.pass(2 * MINUTE)
  expect(await announcement(id)).toMatchObject({ title: '食堂新菜，试吃三天', status: 2, platform_tags: ['wechat'] })
  const application = await creator.post(`/daren/announcements/${id}/apply`, {
    card_id: await cardOf(creator),
    apply_message: JSON.stringify({ phone: '13800000003' }),
  })
  await review('application', application.id, true)
  await creator.post(`/daren/applications/${application.id}/submit`, { content_url: 'HTTP://example.com/1', actual_content_type: 1 })
  server.pass(3 * 24 * 60 * MINUTE)
  expect(await creator.get(`/daren/applications/${application.id}`)).toMatchObject({ status: 3, settlement_status: 2, reward: '100 金蛋' })
  expect([eggs(PLAIN_MEMBER), eggs(POTTERY_ANALYST)]).toEqual([
    [-100, 0],
    [100, 0],
  ])
  expect(await announcement(id)).toMatchObject({ status: 5 })

  // Only who pays sees the work, and nobody how to reach its creator.
  const { eggs: sums, creators } = await writer.get(`/daren/announcements/${id}`)
  expect([sums, creators]).toEqual([{ held: 0, paid: 100, returned: 200 }, [expect.objectContaining({ status: 3, nickname: '阿桥' })]])
  expect(creators[0]).toMatchObject({ content_url: 'HTTP://example.com/1', card_url: 'https://example.com/a', fans_count: 800 })
  expect(JSON.stringify(creators)).not.toContain('13800000003')
  for (const other of [creator, server.visitor]) expect(await other.get(`/daren/announcements/${id}`)).not.toHaveProperty('creators')
  const notices = (await writer.get('/notifications/list')).list.map(({ content }: { content: string }) => content)
  for (const words of ['阿桥报名了', 'HTTP://example.com/1', '付给达人 100 枚', '200 枚金蛋退回来了'])
    expect(notices).toContainEqual(expect.stringContaining(words))
})

it('tells a writer where a promised sample goes once the creator is chosen, and reminds of the work before its place is gone', async () => {
  const [writer, creator] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const { id } = await writer.post('/daren/announcements', { ...draft, gift_description: '一份样品' })
  await writer.post(`/daren/announcements/${id}/audit`)
  server.pass(2 * MINUTE)
  const wish = { card_id: await cardOf(creator), apply_message: JSON.stringify({ phone: '13800000003' }) }
  await expect(creator.post(`/daren/announcements/${id}/apply`, wish)).rejects.toThrow('地址')
  const about = { name: '周', phone: '13800000003', address: '竹竿巷 1 号' }
  const application = await creator.post(`/daren/announcements/${id}/apply`, { ...wish, apply_message: JSON.stringify(about) })
  const seen = async () => (await writer.get(`/daren/announcements/${id}`)).creators[0].receiver
  server.pass(60 * MINUTE)
  expect(await seen()).toBeUndefined()
  const choose = (member: typeof writer) => member.post(`/daren/applications/${application.id}/choose`, { approve: true })
  await expect(choose(creator)).rejects.toThrow('不存在')
  await choose(writer)
  expect(await seen()).toEqual(about)

  // Fourteen days after the last day to apply.
  expect(await creator.get(`/daren/applications/${application.id}`)).toMatchObject({ work_due_time: '2026-05-17 23:59:59' })
  // Sessions do not last that long.
  const countNotices = async (title: string) =>
    (await server.logIn(POTTERY_ANALYST).get('/notifications/list')).list.filter((notice: { title: string }) => notice.title === title)
      .length
  const DAYS = 24 * 60 * MINUTE
  server.pass(Date.parse('2026-05-16T12:00:00+08:00') - server.now())
  expect([await countNotices('作品快到期了'), await countNotices('名额收回了')]).toEqual([1, 0])
  server.pass(2 * DAYS)
  expect([await countNotices('作品快到期了'), await countNotices('名额收回了')]).toEqual([1, 1])
  const { creators } = await server.logIn(PLAIN_MEMBER).get(`/daren/announcements/${id}`)
  expect(creators[0]).not.toHaveProperty('receiver')
  expect(creators[0]).toMatchObject({ status: 5, reason: '作品没有按时交' })
})

it('leaves whoever is chosen late the whole of the day that they read', async () => {
  const [writer, creator] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const { id } = await writer.post('/daren/announcements', { ...draft, gift_description: '一份样品' })
  await writer.post(`/daren/announcements/${id}/audit`)
  server.pass(2 * MINUTE)
  const wish = { card_id: await cardOf(creator), apply_message: JSON.stringify({ address: '竹竿巷 1 号' }) }
  const application = await creator.post(`/daren/announcements/${id}/apply`, wish)
  server.pass(Date.parse('2026-05-05T09:30:00+08:00') - server.now())
  await server.logIn(PLAIN_MEMBER).post(`/daren/applications/${application.id}/choose`, { approve: true })
  expect(await server.logIn(POTTERY_ANALYST).get(`/daren/applications/${application.id}`)).toMatchObject({
    work_due_time: '2026-05-19 23:59:59',
  })
})

it('ends an announcement whose writer chooses nobody for its samples', async () => {
  const [writer, creator] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const { id } = await writer.post('/daren/announcements', { ...draft, gift_description: '一份样品' })
  await writer.post(`/daren/announcements/${id}/audit`)
  server.pass(2 * MINUTE)
  const wish = { card_id: await cardOf(creator), apply_message: JSON.stringify({ address: '竹竿巷 1 号' }) }
  const application = await creator.post(`/daren/announcements/${id}/apply`, wish)
  const moments = ['2026-05-06T12:00:00+08:00', '2026-05-07T12:00:00+08:00'].map(Date.parse)
  const states = []
  for (const moment of moments) {
    server.pass(moment - server.now())
    states.push([
      (await server.logIn(POTTERY_ANALYST).get(`/daren/applications/${application.id}`)).status,
      (await announcement(id)).status,
    ])
  }
  expect(states).toEqual([
    [0, 2],
    [4, 5],
  ])
  expect(eggs(PLAIN_MEMBER)).toEqual([0, 0])
})

it('lets nobody down when an account closes', async () => {
  const [writer, creator, late] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_OWNER)]
  const { id } = await writer.post('/daren/announcements', draft)
  await writer.post(`/daren/announcements/${id}/audit`)
  server.pass(2 * MINUTE)
  const [done, open] = await Promise.all(
    [creator, late].map(async (member) => member.post(`/daren/announcements/${id}/apply`, { card_id: await cardOf(member) })),
  )
  await review('application', done.id, true)
  await creator.post(`/daren/applications/${done.id}/submit`, { content_url: 'https://example.com/1', actual_content_type: 1 })
  const places = (await announcement(14)).taken_count
  await creator.post('/daren/announcements/14/apply', { card_id: await cardOf(creator) })

  server.db.transaction(() => leaveAnnouncements(server.db, PLAIN_MEMBER, server.now()))
  expect(await creator.get(`/daren/applications/${done.id}`)).toMatchObject({ status: 3, reward: '100 金蛋' })
  expect(await late.get(`/daren/applications/${open.id}`)).toMatchObject({ status: 5 })
  expect([eggs(PLAIN_MEMBER), eggs(POTTERY_ANALYST)]).toEqual([
    [-100, 0],
    [100, 0],
  ])
  leaveAnnouncements(server.db, POTTERY_ANALYST, server.now())
  expect((await announcement(14)).taken_count).toBe(places)
  expect(server.db.all("SELECT 1 FROM announcement_application WHERE member_id = 3 AND (message <> '{}' OR content_url <> '')")).toEqual([])
})

it('refuses what cannot be paid or shown', async () => {
  const writer = server.logIn(PLAIN_MEMBER)
  const brand = server.db.one<{ name: string }>('SELECT name FROM brand WHERE id = 1')
  for (const [change, why] of [
    [{ title: ' ' }, '标题'],
    [{ total_quota: 0 }, '总预算'],
    [{ reward_integral: 0 }, '奖励'],
    [{ deadline_time: '2026-02-31 23:59:59' }, '截止日'],
    [{ school_scope: 1, school_ids: [1, 10558] }, '10558'],
    [{ school_scope: 1, school_ids: [] }, '院校'],
  ] as const)
    await expect(writer.post('/daren/announcements', { ...draft, ...change })).rejects.toThrow(why)
  for (const [change, why] of [
    [{ total_budget: 0.5 }, '不够付'],
    [{ reward_integral: 3334 }, '每天一共最多 10000'],
    [{ brand_name: `${brand!.name} 官方` }, '的人能用'],
    ...['\u200b', '\u3164', '\u115f', '\u3000', '\t', '·', '-'].map(
      (gap) => [{ brand_name: [...brand!.name].join(gap) }, '的人能用'] as const,
    ),
    ...['官 方', '总部', '官號'].map((says) => [{ title: `${brand!.name}-${says}招募探店` }, '的人能用'] as const),
    [{ deadline_time: '2026-04-30 23:59:59' }, '已经过了'],
    [{ deadline_time: '2027-05-03 23:59:59' }, '90 天'],
  ] as const) {
    const { id } = await writer.post('/daren/announcements', { ...draft, ...change })
    await expect(writer.post(`/daren/announcements/${id}/audit`)).rejects.toThrow(why)
  }
  await expect(writer.post('/daren/announcements', { ...draft, total_budget: '0x64' })).rejects.toThrow('total_budget')

  server.db.run('UPDATE member SET growth = 0 WHERE id = 1')
  const { id } = await writer.post('/daren/announcements', { ...draft, reward_integral: 0, gift_description: '一块香皂' })
  await expect(writer.post(`/daren/announcements/${id}/audit`)).rejects.toThrow('升到青铜')
})

it('shows an announcement for a school to its students alone', async () => {
  const writer = server.logIn(PLAIN_MEMBER)
  const { id } = await writer.post('/daren/announcements', { ...draft, title: '只找本校同学', school_scope: 1, school_ids: [1] })
  await writer.post(`/daren/announcements/${id}/audit`)
  await review('announcement', id, true)
  const path = `/daren/announcements/${id}`
  const finds = async (caller: typeof writer) => (await caller.get('/daren/announcements?keyword=只找本校同学')).total
  // 9 studies there, 4 elsewhere, and 7 did once.
  expect(
    await Promise.all(
      [writer, server.logIn(STUDENT), server.logIn(POTTERY_OWNER), server.logIn(TEA_HOUSE_OWNER), server.visitor].map(finds),
    ),
  ).toEqual([1, 1, 0, 0, 0])
  expect(await server.logIn(STUDENT).get(path)).toMatchObject({ title: '只找本校同学' })
  for (const other of [server.logIn(POTTERY_OWNER), server.logIn(TEA_HOUSE_OWNER), server.visitor])
    await expect(other.get(path)).rejects.toMatchObject({ code: REFUSED.notThere })
  await expect(server.logIn(POTTERY_OWNER).post(`${path}/favorite`)).rejects.toMatchObject({ code: REFUSED.notThere })
  expect(await writer.get(path)).toMatchObject({ schools: [{ school_id: 1, school_name: '运河大学' }] })
})

it('counts what announcements hold as given that day, and lets one member have five of them', async () => {
  const writer = server.logIn(CREATOR)
  book(server.db, { memberId: CREATOR, amount: 20_000, kind: 'recharge', title: '', source: 'test:2' }, server.now())
  const giveableEggs = async () => (await writer.get('/integral-transfer/settings')).today_amount_remaining
  const before = await giveableEggs()
  const send = async (reward_integral: number) => {
    const { id } = await writer.post('/daren/announcements', { ...draft, total_quota: 1, reward_integral, gift_description: '样品' })
    await writer.post(`/daren/announcements/${id}/audit`)
    return id
  }
  await review('announcement', await send(3000), false)
  expect(await giveableEggs()).toBe(before)
  await send(before - 1)
  expect(await giveableEggs()).toBe(1)
  await expect(send(2)).rejects.toThrow('今天还剩 1 枚')
  for (let i = 0; i < 4; i++) await send(0)
  await expect(send(0)).rejects.toThrow('同时最多有 5 条')
})

const WORKS: [work: string, sameAgain: string[]][] = [
  ['example.com/Note/1?from=a', ['HTTP://Example.com/Note/1/#top', 'https://m.example.com./%4eote/1?from=b']],
  ['example.com/read2?thread=1&b=2', ['https://example.com/read2?b=2&thread=1&utm_source=x']],
  ['example.com/read2?thread=2&b=2', []],
  ['www.douyin.com/user/MS4w12?modal_id=7301', ['https://www.douyin.com./video/7301', 'https://www.iesdouyin.com/share/video/7301/?x=1']],
  ['www.douyin.com/user/MS4w12?modal_id=7302', []],
  ['mp.weixin.qq.com/s?__biz=MzA=&mid=22&idx=1&sn=a', ['https://mp.weixin.qq.com/s?__biz=MzA=&mid=22&idx=1&sn=a&scene=2&x=1']],
  ['mp.weixin.qq.com/s?__biz=MzA=&mid=22&idx=2&sn=b', []],
  ['www.xiaohongshu.com/explore/65a1b2c3d4e5f60718293a4b', ['https://xiaohongshu.com/discovery/item/65a1b2c3d4e5f60718293a4b?id=2']],
]
it('takes each work once, however its link is written', () => {
  for (const [work] of WORKS) claimLink(server.db, `https://${work}`, work)
  for (const [work, again] of WORKS) {
    claimLink(server.db, `https://${work}`, work)
    for (const link of again) expect(() => claimLink(server.db, link, 'cooperation:901'), link).toThrow('已经交过了')
  }
})

it('lets a writer choose among more creators than there are places, without those whom they have blocked', async () => {
  const [writer, early, late] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST), server.logIn(POTTERY_OWNER)]
  const { id } = await writer.post('/daren/announcements', { ...draft, total_quota: 1, gift_description: '一份样品' })
  await writer.post(`/daren/announcements/${id}/audit`)
  server.pass(2 * MINUTE)
  const apply = async (creator: typeof early) =>
    (
      await creator.post(`/daren/announcements/${id}/apply`, {
        card_id: await cardOf(creator),
        apply_message: JSON.stringify({ address: '竹竿巷 1 号' }),
      })
    ).id
  const [first, second] = [await apply(early), await apply(late)]
  await writer.post(`/community/users/${TEA_HOUSE_MANAGER}/block`)
  await expect(apply(server.logIn(TEA_HOUSE_MANAGER))).rejects.toThrow('暂时不能')
  await writer.post(`/daren/applications/${second}/choose`, { approve: true })
  await expect(writer.post(`/daren/applications/${first}/choose`, { approve: true })).rejects.toThrow('满')
  expect(await announcement(id)).toMatchObject({ taken_count: 1 })
})

it('lets a member who pays choose creators, and send a work back once', async () => {
  const [writer, creator] = [server.logIn(PLAIN_MEMBER), server.logIn(POTTERY_ANALYST)]
  const { id } = await writer.post('/daren/announcements', draft)
  await writer.post(`/daren/announcements/${id}/audit`)
  server.pass(2 * MINUTE)
  const application = await creator.post(`/daren/announcements/${id}/apply`, { card_id: await cardOf(creator) })
  const answer = (approve: boolean, by = writer) =>
    by.post(`/daren/applications/${application.id}/choose`, { approve, reason: '不是我们的菜' })
  const handIn = (content_url: string) =>
    creator.post(`/daren/applications/${application.id}/submit`, { content_url, actual_content_type: 1 })
  server.pass(60 * MINUTE)
  await expect(handIn('https://example.com/x0')).rejects.toThrow()
  await answer(true)
  await handIn('https://example.com/x1')
  server.pass(60 * MINUTE)
  await expect(answer(false, creator)).rejects.toThrow()
  expect(await answer(false)).toEqual({ status: 1 })
  await handIn('https://example.com/x2')
  await expect(answer(false)).rejects.toThrow('一次')
  expect(eggs(POTTERY_ANALYST)).toEqual([0, 0])
  server.pass(3 * 24 * 60 * MINUTE)
  expect((await server.logIn(POTTERY_ANALYST).get(`/daren/applications/${application.id}`)).status).toBe(3)
  expect(eggs(POTTERY_ANALYST)).toEqual([100, 0])
})

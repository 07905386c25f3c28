/*
 * Checks through the routes that badge levels are paid once and that a broken streak costs no
 * level. Both tests share one server, its database and its clock, so sign-ins and passed days
 * carry over from the first to the second; each therefore works with a member of its own. Time
 * moves only by server.pass, and payments are read straight from the ledger.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { NEWCOMER, PLAIN_MEMBER } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * Counts the calls that succeeded; a failed one lowers the number instead of ending the test at
 * once.
 */
const together = <Result,>(count: number, work: () => Promise<Result>) =>
  Promise.allSettled(Array.from({ length: count }, work)).then((all) => all.filter(({ status }) => status === 'fulfilled').length)

it('pays each level of a badge once, and nothing for what members brought along', async () => {
  const badges = (member: { get: (path: string) => Promise<{ achievements: { achievement_type: string }[]; rewarded: number }> }) =>
    member.get('/tasks/getAchievements')
  // Looking at the badges also pays what is due, so 0 shows that levels reached before the
  // server's first moment stay unpaid.
  for (const id of [1, 2, 3, 11]) expect(await badges(server.logIn(id))).toMatchObject({ rewarded: 0 })

  const newcomer = server.logIn(NEWCOMER)
  for (let day = 0; day < 3; day++) {
    await server.logIn(NEWCOMER).post('/signin')
    server.pass(DAY)
  }
  // The streak, and the tasks that the sign-ins finished: paid by then, not by looking.
  const paid = () => server.db.all("SELECT amount FROM ledger WHERE member_id = 12 AND source GLOB 'badge:*'")
  expect(paid()).toEqual([{ amount: 10 }, { amount: 10 }])
  // All ten must succeed and still leave two payments, since each level is looked up in the ledger
  // by its source before it is paid.
  expect(await together(10, () => badges(newcomer))).toBe(10)
  expect(paid()).toHaveLength(2)
  const { achievements } = await badges(newcomer)
  expect(achievements.find(({ achievement_type }) => achievement_type === 'streak_days')).toMatchObject({
    achievement_level: 1,
    current_value: 4,
    next_level_info: { target: 7 },
    reward_granted: 1,
  })

  // Tasks that prove themselves are always accepted.
  for (let task = 1; task <= 12; task++)
    server.db.run(
      "INSERT INTO participation (task_id, member_id, round, status, joined_at, changed_at) VALUES (:task, 12, 'x', 4, 0, :now)",
      {
        task,
        now: server.now(),
      },
    )
  // 15 tasks are enough for the first level, which asks for 10, but not for the second, which asks
  // for 30. So the record shows 15 of 30 tasks instead of a percentage.
  const rate = (await badges(server.logIn(NEWCOMER))).achievements.find(({ achievement_type }) => achievement_type === 'high_success_rate')
  expect(rate).toMatchObject({ achievement_level: 1, current_value: 12 + 3, target_value: 30 })
})

it('begins a row of days anew once one was missed, and keeps the levels that it had reached', async () => {
  const member = () => server.logIn(PLAIN_MEMBER)
  const rowsOf = async () => {
    const [badge] = (await member().get('/tasks/getAchievements')).achievements
    const { list } = await member().get('/game/my-achievements')
    return [badge, ...list.slice(-2)].map(({ current_value, target_value }) => `${current_value}/${target_value}`)
  }
  server.db.run('DELETE FROM signin WHERE member_id = 1')
  for (let day = 0; day < 8; day++) {
    await member().post('/signin')
    server.pass(DAY)
  }
  // Today has no sign-in yet, but yesterday has, so the row of 8 still stands.
  expect(await rowsOf()).toEqual(['8/30', '8/7', '8/30'])
  server.pass(DAY)
  // Now yesterday is empty too and the row falls to 0. The next goal stays 30, because the levels
  // for 3 and 7 days were reached before.
  expect(await rowsOf()).toEqual(['0/30', '7/7', '0/30'])
  await member().post('/signin')
  expect(await rowsOf()).toEqual(['1/30', '7/7', '1/30'])
})

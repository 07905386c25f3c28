// @vitest-environment node
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { CREATOR, PLAIN_MEMBER, POTTERY_ANALYST } from './samples/members'
import { loadFamilies } from './load-families'
import { signinState } from './tasks/signin'
import { openServer } from './testing'
import { DAY, HOUR, momentOf } from './time'

const START = momentOf('2026-05-01 10:00:00')
let folder: string
beforeAll(() => void (folder = mkdtempSync(join(tmpdir(), 'renewal-'))))
afterAll(() => rmSync(folder, { recursive: true, force: true }))

async function on<Result>(day: number, look: (server: Awaited<ReturnType<typeof openServer>>) => Promise<Result>): Promise<Result> {
  const server = await openServer(START + day * DAY, folder)
  return look(server).finally(() => server.close())
}

const LISTS = {
  '/signin/ranking': 5,
  '/game/leaderboard?period=weekly': 5,
  '/game/feed': 10,
  '/task/ranking': 5,
  '/donate/ranking': 3,
  '/daren/ranking': 3,
  '/geo/listicles/daily-hot': 4,
  '/geo/listicles/weekly-top': 5,
  '/challenge/list': 3,
  '/trials/brands': 3,
  '/votes': 5,
  '/campus/jobs': 8,
  '/home/hot-tasks': 5,
  '/home/high-reward-tasks': 5,
}

it('has something to show after a week, a month and a quarter, and a member keeps what they did', async () => {
  const ownDeeds = { task_id: 0, signed: '', said: 0 }
  const seen: string[] = []
  for (const day of [0, 1, 8, 35, 100])
    await on(day, async (server) => {
      const member = server.logIn(PLAIN_MEMBER)
      const counted = await Promise.all(
        Object.keys(LISTS).map(async (url) => {
          const answer = await member.get(url)
          return [url, (Array.isArray(answer) ? answer : (answer.list ?? answer.items)).length] as const
        }),
      )
      expect(
        counted.filter(([url, count]) => count < LISTS[url as keyof typeof LISTS]),
        `day ${day}`,
      ).toEqual([])
      expect((await member.get('/campus/channel/home')).activities.length, `day ${day}`).toBeGreaterThan(2)
      expect((await member.get('/hub/4001')).data.closed_reason, `day ${day}`).toBeUndefined()
      const since = (time: string) => (server.now() - momentOf(time)) / DAY
      const polls: number[] = (await member.get('/votes')).list.map(({ created_at }: { created_at: string }) => since(created_at))
      expect(Math.max(...polls), `day ${day}`).toBeLessThan(31)
      const signedTogether = server.db.value<number>("SELECT MAX(created_at) FROM post WHERE source = 'checkin'")!
      expect(server.now() - signedTogether, `day ${day}`).toBeLessThan(3 * DAY)
      const announced: { deadline_time?: string }[] = (await member.get('/daren/announcements')).list
      expect(announced.filter(({ deadline_time }) => deadline_time && since(deadline_time) < 0).length, `day ${day}`).toBeGreaterThan(5)

      // What friends have bought comes to its end, and what it brings to the member who invited them.
      const { list: brought } = await member.get('/distribution/commission-summary')
      const isLate = ({ is_frozen, time }: { is_frozen: boolean; time: string }) => is_frozen && since(`${time}:00`) > 14
      expect(brought.filter(isLate), `day ${day}`).toEqual([])

      // Others have written since, streaks have grown or are broken, and whoever logs in as one of them has nothing to collect.
      const latestPost = "SELECT id FROM post WHERE source = 'user' ORDER BY created_at DESC LIMIT 1"
      const longest = (await server.visitor.get('/signin/ranking')).list.slice(0, 3)
      seen.push([server.db.value(latestPost), ...longest.map(({ days }: { days: number }) => days)].join())
      for (let id = CREATOR; id <= 12; id++) {
        const { tiers, milestones } = signinState(server.db, id, server.now())
        expect([...tiers, ...milestones].filter(({ can_claim }) => can_claim)).toEqual([])
      }

      // What waited before the app began is decided after a while.
      expect(server.db.value('SELECT status FROM participation WHERE id = 9'), `day ${day}`).toBe(day < 2 ? 2 : 4)

      // Nothing is paid twice for having begun anew.
      if (!day) {
        const row = { member_id: PLAIN_MEMBER, task_id: 0, status: 2, round: '', joined_at: server.now(), changed_at: server.now() }
        ownDeeds.task_id = server.db.value<number>(
          `SELECT id FROM task WHERE ends_at > 0 AND period = 'once' AND id NOT IN (SELECT task_id FROM participation WHERE member_id = 1)`,
        )!
        server.db.insert('participation', { ...row, task_id: ownDeeds.task_id })
        server.db.run('UPDATE task SET taken = taken + 1 WHERE id = :task_id', ownDeeds)
      }
      expect(server.db.value('SELECT ends_at > :now FROM task WHERE id = :task_id', { ...ownDeeds, now: server.now() })).toBe(1)
      await expect(member.post(`/tasks/${ownDeeds.task_id}/claim`)).rejects.toMatchObject({ code: expect.any(Number) })
      // Sign-ins of somebody who came stay on their days, and so does what they said below the posts of others.
      ownDeeds.said ||= server.db.value<number>('SELECT MAX(created_at) FROM comment WHERE member_id = 1')!
      expect(server.db.value('SELECT MAX(created_at) FROM comment WHERE member_id = 1')).toBe(ownDeeds.said)
      ownDeeds.signed ||= server.db.value<string>('SELECT MAX(day) FROM signin WHERE member_id = 1')!
      expect(server.db.value('SELECT MAX(day) FROM signin WHERE member_id = 1')).toBe(ownDeeds.signed)
    })
  expect(new Set(seen).size, seen.join(' ')).toBe(5)
})

it('gives as many rows at each hour, else a table would stand still until the hour of its first day', async () => {
  const hours = Array.from({ length: 24 }, (_, hour) => START + 9 * DAY + hour * HOUR)
  for (const [name, { renews, firstData }] of await loadFamilies()) {
    const counted = (now: number) => Object.keys(renews ?? {}).map((table) => firstData!(now, 'test', START)[table]?.length)
    expect(new Set(hours.map((now) => `${name} ${counted(now).join()}`))).toEqual(new Set([`${name} ${counted(START).join()}`]))
  }
})

it('finds out who came from data that is older than its notes', async () => {
  await on(101, async ({ db, ...server }) => {
    server.logIn(POTTERY_ANALYST)
    db.script(
      "DROP TABLE sample_member; DELETE FROM made_tables WHERE name = 'members/sample-members'; DELETE FROM given_row WHERE table_name = 'sample_member'",
    )
  })
  await on(102, async ({ db }) => {
    expect(db.all('SELECT member_id FROM sample_member WHERE has_come ORDER BY member_id')).toEqual([
      { member_id: PLAIN_MEMBER },
      { member_id: POTTERY_ANALYST },
    ])
  })
})

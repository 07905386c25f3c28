import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { REFUSED } from '@/api/codes'
import { TASK_REFUSED } from '@/api/codes/task'
import type { KnownGame } from '@/game-kit/catalogue/registry'
import { gameRounds } from '../eggs/opening-eggs'
import { momentOf } from '../time'
import { openServer, type TestServer } from '../testing'
import { boardOf, WEEK_PRIZES } from './game-boards'
import { GAME_ROWS, gameOf, LISTED_GAMES } from './game-rows'
import { leftToday } from './round-worth'
import { defineRound } from './special-rounds'
import { balanceOf } from '../eggs/ledger'
import {
  CREATOR,
  NEWCOMER,
  POTTERY_ADMIN,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  STUDENT,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_ANALYST,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../samples/members'

/** Games of these tests alone, one for each rule: those of the app may change their rows. */
const EXAMPLES = vi.hoisted(() => ({
  plain: {},
  priced: { price: 30, freeRounds: 1, dailyLimit: 3 },
  costly: { price: 10 },
  duel: { pays: ['win', 'draw'] },
  endless: { isEndless: true, most: 1000, fastest: 10 },
  walls: { countsOn: true, most: 1000, fastest: 10 },
  levels: { paysOnceFor: ['scene', 'level_id'] },
  steep: { times: { hard: 1.2 } },
  kept: { paysWhenLeft: true },
  away: { paysForTimeAway: true, secondsPerEgg: 10 },
  riddle: { hintsSolve: true },
  hunt: { used: { figure: 'found_alone', all: 100 } },
  nest: { eggsPer100: 0 },
  glance: { most: 900, fastest: 0.5 },
  to_come: {},
}))
vi.mock('@/generated/games', async (original) => {
  const { games } = await original<{ games: KnownGame[] }>()
  const example = (code: string): KnownGame => ({ code, name: [code, code], category: 'skill', icon: 'star', page: `/pages/${code}` })
  return { games: [...games, ...Object.keys(EXAMPLES).map(example)] }
})
vi.mock('../game-pages', () => ({ hasGamePage: (code: string) => code !== 'to_come' }))

defineRound('nest', {
  started: ({ input }) => ({ session_no: input.text('action') }),
  settled: ({ round, input }) => ({ eggs: round.mark ? 0 : input.integer('egg_count'), versus_reward: 1 }),
})

let server: TestServer
beforeAll(async () => {
  server = await openServer()
  for (const [code, row] of Object.entries(EXAMPLES)) Object.assign(gameOf(code), row)
})
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
const start = (member: Member, game_type: string, more = {}) => member.post('/game/play/start', { game_type, ...more })
const finish = (member: Member, { session_id }: { session_id: number }, score: number, more = {}) =>
  member.post('/game/play/finish', { session_id, score, duration_seconds: 600, ...more })

const weekOf = async (member: Member): Promise<number> => (await member.get('/game/leaderboard?period=weekly')).my_score

it('settles a round once, and answers as before whoever asks again with a better score', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const before = balanceOf(server.db, TEA_HOUSE_ADMIN)
  const round = await start(member, 'plain', { idempotency_key: 'a' })
  expect(round).toMatchObject({ entry_cost: 0, reward_rule: { mode: 'score', points_per_100_score: 2, max_reward_per_round: 24 } })
  expect(await start(member, 'plain', { idempotency_key: 'a' })).toEqual(round)

  server.pass(30_000)
  await expect(finish(server.logIn(CREATOR), round, 1)).rejects.toMatchObject({ code: REFUSED.notThere })
  const answers = await Promise.all([finish(member, round, 700), finish(member, round, 700), finish(member, round, 4000)])
  expect(answers[0]).toMatchObject({ reward_points: 14, ranking: expect.any(Number) })
  expect(answers).toEqual([answers[0], answers[0], answers[0]])
  // With the task to play once today, and the first step of the day.
  expect(balanceOf(server.db, TEA_HOUSE_ADMIN)).toBe(before + 14 + 8 + 5)
  // One that the app has no page for, and those whose result only the server draws.
  for (const game of ['no_such_game', 'to_come', 'lucky_wheel', 'scratch', 'slot', 'blind_box'])
    await expect(start(member, game)).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('pays a second once, however many rounds were open in it', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  const open = await Promise.all(Array.from({ length: 10 }, () => start(member, 'plain')))
  server.pass(60_000)
  const rewards = []
  for (const round of open) rewards.push((await finish(member, round, 9000)).reward_points)
  expect(rewards).toEqual([0, 0, 0, 0, 0, 0, 0, 0, 0, 24])

  // Nor does it count twice on the week's board, whose first places bring eggs.
  const before = await weekOf(member)
  const others = await Promise.all(['levels', 'plain', 'kept'].map((game) => start(member, game)))
  server.pass(60_000)
  for (const round of others) await finish(member, round, 5000)
  expect(await weekOf(member)).toBe(before + 50)
})

it('counts the break before a round that is won at a glance, and no second twice', async () => {
  const member = server.logIn(POTTERY_ADMIN)
  const before = await weekOf(member)
  server.pass(60_000)
  const rewards = []
  for (const rest of [60_000, 1200, 0]) {
    server.pass(rest)
    const round = await start(member, 'glance')
    server.pass(900)
    const { reward_points, reward_limit } = await finish(member, round, 900)
    rewards.push([round.reward_rule.seconds_before, reward_points, reward_limit])
  }
  expect(rewards).toEqual([
    [3, 3, undefined],
    [1.2, 2, undefined],
    [0, 0, 'pace'],
  ])
  // Nor do four such rounds, the last of which ends as another begins, bring all their 9 points of the week.
  const round = await start(member, 'glance')
  server.pass(900)
  const next = await start(member, 'plain')
  server.pass(60_000)
  for (const each of [round, next]) await finish(member, each, 900)
  expect(await weekOf(member)).toBe(before + 6)
})

it('pays rounds whose settlements come late for the time in which they were played', async () => {
  const member = server.logIn(STUDENT)
  const played: Awaited<ReturnType<typeof start>>[] = []
  for (let i = 0; i < 3; i++) {
    played.push(await start(member, 'plain'))
    server.pass(60_000)
  }
  const rewards = []
  for (const round of played.reverse()) rewards.push((await finish(member, round, 9000)).reward_points)
  expect(rewards).toEqual([24, 24, 24])
})

it.each([
  ['more than the rules allow', 'link_game', 600, 6951, {}],
  ['more than one reaches in that time', 'link_game', 10, 6000, {}],
  ['no number that adds up', 'plain', 600, Number.MAX_VALUE, {}],
  ['given up', 'link_game', 60, 900, { result: 'cancelled' }],
  ['begun again', 'link_game', 60, 900, { result: 'restart' }],
  ['left by its exit', 'link_game', 60, 900, { result: 'lose', exit_reason: 'exit' }],
  ['faster than any round without an end', 'endless', 60, 6001, {}],
  ['ended at once', 'link_game', 1, 0, { result: 'lose' }],
])('counts a round nowhere: %s', async (_, game, seconds, score, more) => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  const figures = async () => {
    const [stats, feed, records, { my_score }] = await Promise.all(
      ['/game/stats', '/game/feed', '/game/records', `/game/leaderboard?game_id=${game}`].map((path) => member.get(path)),
    )
    return [stats, feed.total, records.total, my_score, server.db.one(`SELECT COUNT(*) AS done FROM action WHERE member_id = 7`)]
  }
  const before = await figures()
  const round = await start(member, game)
  server.pass(seconds * 1000)
  expect(await finish(member, round, score, more)).toMatchObject({ reward_points: 0 })
  expect(await figures()).toEqual(before)
})

it('pays for a minute of tapping by limits of its own, and keeps it off all boards', async () => {
  const member = server.logIn(TEA_HOUSE_ANALYST)
  const figures = () =>
    Promise.all(
      ['/game/leaderboard?period=weekly', '/game/leaderboard?game_id=jiugongge', '/game/hall-stats', '/game/feed'].map((path) =>
        member.get(path),
      ),
    ).then(([week, board, { list }, feed]) => [week.my_score, board.my_score, list, feed.total])
  const before = await figures()
  for (const game_type of ['jiugongge', 'pk']) {
    const round = await start(member, game_type, { page: 'play' })
    server.pass(60_000)
    expect(await finish(member, round, 270)).toMatchObject({ reward_points: 0, ranking: 0 })
  }
  expect(await figures()).toEqual(before)
  await expect(start(member, 'no_such_game', { page: 'play' })).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('lets no more than ten rounds a day add to the growth', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  const growth = () => server.db.value<number>('SELECT growth FROM member WHERE id = 7')!
  const after: number[] = []
  for (let round = 0; round < 13; round++) {
    const session = await start(member, 'link_game')
    server.pass(20_000)
    expect(await finish(member, session, 300)).not.toMatchObject({ reward_points: 0 })
    after.push(growth())
  }
  expect(after[5]).toBeGreaterThan(after[0]!)
  expect(after.slice(9)).toEqual(Array(4).fill(after[9]))
})

it('pays more for a harder board, as the one that began', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  for (const [difficulty, eggs] of [
    ['easy', 18],
    ['medium', 21],
    ['expert', 36],
    ['constructor', 18],
  ]) {
    const round = await start(member, 'link_game', { difficulty })
    server.pass(90_000)
    expect(await finish(member, round, 945, { difficulty: 'expert' })).toMatchObject({ reward_points: eggs })
  }
})

it('foretells the eggs of a harder round as it pays them, to the last of the day', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  server.pass(86_400_000)
  let reward
  do {
    const { reward_rule: rule, ...round } = await start(member, 'steep', { difficulty: 'hard' })
    server.pass(90_000)
    reward = (await finish(member, round, 900)).reward_points
    expect(Math.floor(Math.min(9 * rule.points_per_100_score, rule.max_reward_per_round))).toBe(reward)
  } while (reward === 21)
})

it('takes a price after the free rounds, once for one key, and lets nobody beyond the limits', async () => {
  const member = server.logIn(POTTERY_OWNER)
  const before = balanceOf(server.db, POTTERY_OWNER)
  expect(await start(member, 'priced')).toMatchObject({ entry_cost: 0 })
  const paid = await start(member, 'priced', { idempotency_key: 'x' })
  expect(await start(member, 'priced', { idempotency_key: 'x' })).toEqual(paid)
  expect(balanceOf(server.db, POTTERY_OWNER)).toBe(before - 30)

  // What was given up is no round, but has its price.
  await finish(member, paid, 0, { result: 'cancelled' })
  expect((await member.get('/game/records')).list[0]).toMatchObject({ game_type: 'priced', cost_points: 30, reward_points: 0 })
  await start(member, 'priced')
  await start(member, 'priced')
  await expect(start(member, 'priced')).rejects.toThrow('次数')

  server.db.run('UPDATE game_round SET cost = 4990 WHERE id = :session_id', paid)
  server.db.run("UPDATE game_round SET mark = 'left' WHERE member_id = 4 AND game = 'priced'")
  await expect(start(member, 'priced')).rejects.toThrow('上限')
  const poor = server.logIn(NEWCOMER)
  server.db.run('DELETE FROM ledger WHERE member_id = 12')
  await start(poor, 'priced')
  await expect(start(poor, 'priced')).rejects.toThrow('余额不足')
})

it.each([
  ['a result that pays', 'duel', 60, 900, {}, { result: 'draw' }, 18, 900],
  ['one that does not', 'duel', 60, 900, {}, { result: 'lose' }, 0, 0],
  ['two people on one phone', 'duel', 60, 900, { mode: 'friend' }, { result: 'win' }, 0, 0],
  ['two people, of whom only its end tells', 'duel', 60, 900, {}, { result: 'win', mode: 'friend' }, 0, 0],
  ['the way out of a game that pays for it', 'kept', 60, 900, {}, { result: 'cancelled' }, 18, 900],
  ['more than the usual best, in good time', 'endless', 600, 60_000, {}, {}, 24, 60_000],
])('pays and ranks a round by the rules of its game: %s', async (_, game, seconds, score, opening, ending, eggs, place) => {
  const member = server.logIn(POTTERY_MANAGER)
  server.db.run('DELETE FROM game_round WHERE member_id = 11')
  const round = await start(member, game, opening)
  server.pass(seconds * 1000)
  expect((await finish(member, round, score, ending)).reward_points).toBe(eggs)
  expect([(await member.get('/game/records')).total, (await member.get(`/game/leaderboard?game_id=${game}`)).my_score]).toEqual([1, place])
})

it('lets a won round count on into the next one, and no other', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  server.db.run('DELETE FROM game_round WHERE member_id = 11')
  const play = async (score: number) => {
    const round = await start(member, 'walls')
    server.pass(60_000)
    return (await finish(member, round, score, { result: 'win' })).reward_points
  }
  // Only its new points are paid.
  expect([await play(600), await play(1600), await play(1000), await play(1600)]).toEqual([12, 0, 20, 12])
  expect((await member.get('/game/leaderboard?game_id=walls')).my_score).toBe(1600)
  // Nor from a score that nobody can reach, nor twice from the same wall.
  expect([await play(1e8), await play(1e8), await play(1000), await play(1000), await play(2000), await play(2000)]).toEqual([
    0, 0, 20, 20, 20, 0,
  ])
  const again = await start(member, 'walls')
  expect((await finish(member, again, 1000, { result: 'win' })).reward_points).toBe(0)
  expect((await member.get('/game/leaderboard?game_id=walls')).my_score).toBe(2000)
})

it('pays a game that goes on without its player for the time since its last eggs, and no moment twice', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  server.db.run('DELETE FROM game_round WHERE member_id = 11')
  const visit = async (seconds = 0) => {
    const round = await start(member, 'away')
    server.pass(seconds * 1000)
    return (await finish(member, round, 5000)).reward_points
  }
  const best = async () => (await member.get('/game/leaderboard?game_id=away')).my_score
  // The first visit, when nothing can lie ready yet, a minute in which nothing is settled, and a night away.
  expect([await visit(), await visit(), await best(), await visit(50), await best()]).toEqual([0, 0, 0, 5, 5000])
  server.pass(8 * 3600_000)
  const open = [await start(member, 'away'), await start(member, 'away')]
  expect(open[0]!.reward_rule).toMatchObject({ eggs_per_second: 0.1, seconds_before: 8 * 3600 })
  const rewards = []
  for (const round of open) rewards.push((await finish(member, round, 5000)).reward_points)
  expect([...rewards, await visit()]).toEqual([24, 0, 0])
})

it('pays a fixed level once a day, and says why not again', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const play = async (level_id: string, more = {}) => {
    const round = await start(member, 'levels', { level_id, ...more })
    server.pass(60_000)
    const { reward_points, reward_limit } = await finish(member, round, 500)
    return [round.reward_rule.mode, reward_points, reward_limit]
  }
  const paid = ['score', 10, undefined]
  expect([await play('7'), await play('7'), await play('8')]).toEqual([paid, ['none', 0, 'deal'], paid])
  expect([await play('7', { scene: 'fridge' }), await play('7', { scene: 'fridge' })]).toEqual([paid, ['none', 0, 'deal']])
  // 0 is a game that is dealt anew each time, and so is a generated level.
  server.pass(86_400_000)
  expect([await play('0'), await play('0')]).toEqual([paid, paid])
  expect([await play('7', { level_kind: 'generated' }), await play('7', { level_kind: 'generated' })]).toEqual([paid, paid])
})

it('counts only what a round brings beyond its price, and the free rounds down', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  server.db.run('DELETE FROM game_round WHERE member_id = 11')
  const eggsLeft = () => leftToday(server.db, POTTERY_MANAGER, server.now()).eggs
  const before = eggsLeft()
  const round = await start(member, 'costly')
  server.pass(10_000)
  expect([(await finish(member, round, 900)).reward_points, eggsLeft()]).toEqual([18, before - 8])
  const free = async () => (await member.get('/game/tasks?game_type=priced')).list[0].free_left
  expect([await free(), (await start(member, 'priced')).free_left, await free()]).toEqual([1, 0, 0])
})

it('lets a game do more at its start and end than count a score, once', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const before = balanceOf(server.db, POTTERY_MANAGER)
  const open = () => start(member, 'nest', { action: 'collect', idempotency_key: 'nest' })
  const round = await open()
  expect([round.session_no, await open()]).toEqual(['collect', round])
  server.pass(60_000)
  const settle = () => finish(member, round, 300, { egg_count: 3 })
  expect([await settle(), await settle()]).toEqual(Array(2).fill(expect.objectContaining({ reward_points: 3, versus_reward: 1 })))
  expect(balanceOf(server.db, POTTERY_MANAGER)).toBe(before + 3)
})

it('promises no more than the day still holds, then lets members play for fun', async () => {
  const member = server.logIn(NEWCOMER)
  const won = []
  const isDayFull = async () => (await member.get('/game/detail-stats?game_type=plain')).is_day_full
  const low = await start(member, 'plain')
  server.pass(60_000)
  expect([(await finish(member, low, 10)).reward_limit, await isDayFull()]).toEqual(['score', false])
  for (let i = 0; i < 6; i++) {
    const round = await start(member, 'plain')
    server.pass(60_000)
    const { reward_points, reward_limit } = await finish(member, round, 9000)
    won.push([round.reward_rule.max_reward_per_round, reward_points, reward_limit])
  }
  // 100 eggs a day on the first level.
  expect(won.slice(0, 4)).toEqual(Array(4).fill([24, 24, undefined]))
  expect(won.slice(4)).toEqual([
    [4, 4, 'day'],
    [0, 0, 'day'],
  ])
  expect(await isDayFull()).toBe(true)
  // Neither a higher score nor a round without hints would bring any.
  for (const game of ['plain', 'riddle']) {
    const last = await start(member, game)
    server.pass(60_000)
    expect([last.reward_rule.mode, (await finish(member, last, 10, { hints_used: 1 })).reward_limit]).toEqual(['none', 'day'])
  }
  server.pass(24 * 3600_000)
  expect((await start(member, 'plain')).reward_rule.mode).toBe('score')
})

it('shows players on the boards of a day and a week that have just begun', async () => {
  const ownServer = await openServer(momentOf('2026-05-11 00:00:30'))
  const [game] = gameRounds(ownServer.now())
    .filter(({ created_at }) => created_at >= momentOf('2026-05-11'))
    .map((round) => round.game)
  for (const query of ['period=weekly', 'period=daily', `period=weekly&game_id=${game}`])
    expect((await ownServer.visitor.get(`/game/leaderboard?${query}`)).total, query).toBeGreaterThan(1)
  await ownServer.close()
})

it('gives the first three of a week their eggs on Monday, once', async () => {
  const ownServer = await openServer(momentOf('2026-05-10 23:00:00'))
  const [monday, end] = ['2026-05-04', '2026-05-11'].map((day) => momentOf(`${day} 00:00:00`))
  // The rounds of whoever plays best are made up: the prize goes to whoever comes next.
  const [best, ...first] = boardOf(ownServer.db, '', { since: monday, until: end, size: 4 }).places
  ownServer.db.run("UPDATE game_round SET no = 'played' || id WHERE member_id <> :id", { id: best!.user_id })
  ownServer.logIn(best!.user_id)
  const paid = () => ownServer.db.all("SELECT member_id, amount FROM ledger WHERE source LIKE 'game-week:%' ORDER BY id")
  await ownServer.visitor.get('/game/feed')
  expect(paid()).toEqual([])
  ownServer.pass(2 * 3600_000)
  await ownServer.visitor.get('/game/feed')
  ownServer.pass(60_000)
  await ownServer.visitor.get('/game/feed')
  expect(paid()).toEqual(first.map(({ user_id }, i) => ({ member_id: user_id, amount: WEEK_PRIZES[i] })))
  await ownServer.close()
})

it('brings nothing to whoever touched nothing, or was given the answer', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const played = async (game: string, more: object) => {
    const round = await start(member, game)
    server.pass(60_000)
    const { reward_points, reward_limit } = await finish(member, round, 500, more)
    return [reward_points, reward_limit]
  }
  expect(await played('plain', { touch_count: 0 })).toEqual([0, 'untouched'])
  expect(await played('plain', { touch_count: 1 })).toEqual([10, undefined])
  // An app that counts no touches, and a game that goes on while nobody looks.
  expect(await played('plain', {})).toEqual([10, undefined])
  expect(await played('away', { touch_count: 0 })).toEqual([6, undefined])
  expect(await played('riddle', { hints_used: 1 })).toEqual([0, 'hint'])
  expect(await played('riddle', { hints_used: 0 })).toEqual([10, undefined])
  expect(await played('hunt', { hints_used: 3, found_alone: 0 })).toEqual([0, 'hint'])
  expect(await played('hunt', { hints_used: 1, found_alone: 50 })).toEqual([5, undefined])
})

it('has words for each game that is listed, and no others', () => {
  const listed = new Set(LISTED_GAMES.map(({ code }) => code))
  expect(Object.keys(GAME_ROWS).filter((code) => !listed.has(code))).toEqual([])
  const silent = LISTED_GAMES.filter(({ code, line, about }) => !(code in EXAMPLES) && ![...line, ...about].every(Boolean))
  expect(
    silent.map(({ code }) => code),
    'say what they are in a row of server/games, with `line` and `about`',
  ).toEqual([])
  expect(new Set(LISTED_GAMES.map(({ id }) => id)).size).toBe(listed.size)
})

it('opens a chest once for one key, and further ones for a watched video alone', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const before = balanceOf(server.db, POTTERY_ANALYST)
  const open = (key: string, video_watch_id?: string) =>
    member.post('/welfare/chest/open', { idempotency_key: key, video_completed: true, video_watched_seconds: 99, video_watch_id })
  const [first, again] = await Promise.all([open('k1'), open('k1')])
  expect(again).toEqual(first)
  expect(balanceOf(server.db, POTTERY_ANALYST)).toBe(before + first.reward_integral)
  await expect(open('k2')).rejects.toMatchObject({ code: TASK_REFUSED.notMet })

  server.pass(61_000)
  const { chest } = await member.get('/welfare/chest-status')
  await expect(open('k2', chest.video_watch_token)).rejects.toMatchObject({ message: '完整看完视频才能打开' })
  server.pass(15_000)
  await expect(open('k2', 'made-up')).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
  expect(await open('k2', chest.video_watch_token)).toMatchObject({ opened_seq: 2 })
  server.pass(61_000)
  await expect(open('k3', chest.video_watch_token)).rejects.toMatchObject({ code: TASK_REFUSED.notMet })
})

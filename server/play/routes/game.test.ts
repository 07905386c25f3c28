/*
 * Plays rounds through the public routes and checks what lists, boards, statistics and feeds make
 * of them. The tests share one server, and most rounds belong to the same newcomer, so scores pile
 * up from test to test. Where earlier rounds would show, a test reads the figure first and
 * compares with it afterwards. Each round also moves the shared clock on.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { CREATOR, NEWCOMER, PLAIN_MEMBER, STUDENT } from '../../samples/members'
import { openServer, type TestServer } from '../../testing'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

/**
 * Plays one whole round: start, a minute on the server's clock, finish. What is in more, such as
 * difficulty or board size, goes with the start; the result goes with the finish and may be left
 * out.
 */
const play = async (memberId: number, game_type: string, score: number, more = {}, result?: string) => {
  const member = server.logIn(memberId)
  const { session_id } = await member.post('/game/play/start', { game_type, ...more })
  server.pass(60_000)
  return member.post('/game/play/finish', { session_id, score, result })
}

it('finds games by code, old names and number, and those that show a brand’s products', async () => {
  const list = async (query = '') => (await server.visitor.get(`/game/tasks${query}`)).list
  // The old name linklink leads to the game whose code is link_game.
  const [link] = await list('?game_type=linklink')
  expect(link).toMatchObject({ game_type: 'link_game', max_reward_per_round: 48, content: expect.stringContaining('两次弯') })
  // The dearest prize equals the most that a round can bring, 48.
  expect(link.prize_pool.map(({ value_numeric }: { value_numeric: number }) => value_numeric)).toEqual([48, 24, 12])
  expect(await list(`?game_id=${link.id}`)).toEqual([link])
  expect((await list('?game_type=lucky-wheel')).map(({ game_type }: { game_type: string }) => game_type)).toEqual(['lucky_wheel'])
  expect((await list()).some(({ game_type }: { game_type: string }) => game_type === 'pk')).toBe(false)
  expect(await server.visitor.get('/game/tasks?brand_id=4')).toMatchObject({ configured: true, list: expect.arrayContaining([link]) })
  // A brand nobody knows is no error: the answer is an empty list that says it isn't configured.
  expect(await server.visitor.get('/game/tasks?brand_id=999')).toEqual({ configured: false, list: [] })
})

it('counts a slide puzzle without a named board for the older page', async () => {
  const member = server.logIn(NEWCOMER)
  // Has to be read before the first puzzle is played, since the field only appears with a round.
  expect(await member.get('/game/stats')).not.toHaveProperty('best_grid_puzzle')
  await play(NEWCOMER, 'grid_puzzle', 130)
  // The better score has a named board, so it must not push the 130 out of the older page's
  // figure, though it does count among the total games.
  await play(NEWCOMER, 'grid_puzzle', 900, { board_size: 4 })
  expect(await member.get('/game/stats')).toMatchObject({ best_grid_puzzle: '130', total_games: 2 })
  // The round without a board size is found under this name, and the one with a size under
  // grid_puzzle. That is why the next check sees one round, of 900.
  expect((await member.get('/game/leaderboard?game_id=jiugongge')).my_score).toBe(130)
  expect(await member.get('/game/stats?game_type=grid_puzzle')).toMatchObject({ high_score: 900, played_count: 1 })
  // A game never played answers with zeros.
  expect(await member.get('/game/stats?game_type=tower_defense')).toMatchObject({ high_score: 0, played_count: 0, total_points: 0 })
})

it('gives a team its tenth of levels that were won only', async () => {
  // A tenth of 537 is 53.7, rounded down to 53. The lost round would have added 89.
  await play(NEWCOMER, 'team_match3', 537, {}, 'win')
  await play(NEWCOMER, 'team_match3', 890, {}, 'lose')
  expect(await server.logIn(NEWCOMER).get('/game/stats')).toMatchObject({ teamScore: 53 })
})

it('ranks all games together by how close each best round came to the best possible one', async () => {
  const score = async () => (await server.logIn(NEWCOMER).get('/game/leaderboard')).my_score
  const before = await score()
  await play(NEWCOMER, 'link_game', 1200, { difficulty: 'hard' })
  // The weaker round comes second and must neither replace the better one nor add to it.
  await play(NEWCOMER, 'link_game', 500, { difficulty: 'hard' })
  expect(await score()).toBe(before + 50)
  // Weekly prizes are for the board of all games together; that of a single game names none.
  expect((await server.visitor.get('/game/leaderboard?game_id=link-game&period=weekly')).rewards).toEqual({})
  expect((await server.visitor.get('/game/leaderboard?period=weekly')).rewards).toEqual({ weekly: { 1: 50, 2: 30, 3: 20 } })
  // The query is put right behind the 2, so board('0') asks for limit=20, long enough to hold both
  // short pages.
  const board = (query: string) => server.visitor.get(`/game/leaderboard?limit=2${query}`)
  const [{ list: first, total }, { list: second }, all] = await Promise.all([board(''), board('&page=2'), board('0')])
  // Two pages of two must join up to the first four places, with none missing or told twice.
  expect([...first, ...second]).toEqual(all.list.slice(0, 4))
  expect(total).toBe(all.total)
})

it('ranks luck by the best try and readings by their number, and lets neither count among scores', async () => {
  const place = async (query: string) => (await server.logIn(NEWCOMER).get(`/game/leaderboard?${query}`)).my_score
  // Taken before the draws and readings, which must leave it as it is.
  const together = await place('')
  // Written straight into the table, as a real draw would leave the value to chance. The board has
  // to show the better one, 20, and not the sum of 25.
  for (const value of [5, 20])
    server.db.insert('draw', { member_id: NEWCOMER, game: 'guaguale', name: '', type: 'integral', value, created_at: server.now() })
  // Two readings count as 2, whatever their score of 900.
  for (let i = 0; i < 2; i++) await play(NEWCOMER, 'daily_tarot', 900)
  expect(await Promise.all(['game_id=scratch', 'game_id=daily-tarot&period=weekly', ''].map(place))).toEqual([20, 2, together])
})

it('compares friends, who follow each other, and without any those who play about as well', async () => {
  const names = ({ list }: { list: { user_id: number }[] }) => list.map(({ user_id }) => user_id).sort((one, other) => one - other)
  const friends = await server.logIn(PLAIN_MEMBER).get('/game/friends-board')
  expect([friends.mode, names(friends)]).toEqual(['friends', [1, 2, 4, 6]])
  // Whoever stands below the end of the list reads the place among all friends.
  const shorter = await server.logIn(PLAIN_MEMBER).get('/game/friends-board?limit=2')
  // Two entries are listed, yet the rank is the same as in the full list.
  expect([shorter.list.length, shorter.my_rank]).toEqual([2, friends.my_rank])
  // The newcomer has no friends to compare with, so the board falls back to members who play about
  // as well.
  await play(NEWCOMER, 'link_game', 5000)
  expect(await server.logIn(NEWCOMER).get('/game/friends-board?limit=5')).toMatchObject({ mode: 'similar', list: { length: 5 } })

  // The easier page of the game stands on its board for less.
  expect((await server.logIn(NEWCOMER).get('/game/leaderboard?game_id=link-game')).my_score).toBe(1750)
  // Puts the newcomer ahead of the others, so each candidate is already beaten and no gap is left.
  await play(NEWCOMER, 'link_game', 2300, { difficulty: 'expert' })
  const { list } = await server.logIn(NEWCOMER).get('/game/challenge-candidates?game_type=link_game&limit=3')
  expect(list).toHaveLength(3)
  expect(list.every(({ beaten, gap }: { beaten: boolean; gap: number }) => beaten && !gap)).toBe(true)

  const feed = await server.logIn(PLAIN_MEMBER).get('/game/feed?scope=friends&limit=100')
  expect(new Set(feed.list.map(({ nickname }: { nickname: string }) => nickname))).toEqual(new Set(['阿栗', '木木', '何知夏']))
  // A visitor follows nobody and gets an empty list, not an error.
  expect((await server.visitor.get('/game/feed?scope=following')).list).toEqual([])
})

it.each(['/game/feed?limit=100', '/tasks/activities?page_size=100'])(
  'tells on which day somebody did something, and nothing of the blocked: %s',
  async (news) => {
    const reader = server.logIn(STUDENT)
    // Checks that each entry tells a bare day without a time, and returns the names. The two lists
    // keep day and name in different fields, hence the alternatives.
    const read = async () => {
      const { list } = await reader.get(news)
      for (const { played_at, time } of list) expect(played_at ?? time).toMatch(/^\d{4}-\d\d-\d\d$/)
      return new Set(list.map(({ nickname, user }: { nickname?: string; user?: { nickname: string } }) => nickname ?? user?.nickname))
    }
    // The name must be there at first, or its absence after the block would prove nothing.
    expect(await read()).toContain('阿栗')
    await reader.post('/community/users/2/block')
    const names = await read()
    // Others must still be listed: an empty feed would hide the blocked member too.
    expect([names.has('阿栗'), names.size > 1]).toEqual([false, true])
    // The second list runs on the same server and expects to see this member again.
    await reader.post('/user/unblock', { user_id: CREATOR })
  },
)

it('asks for a birthday once, and keeps it to itself', async () => {
  const member = server.logIn(NEWCOMER)
  const capture = (birthday: string) => member.post('/game/profile/capture', { birthday, game_type: 'bazi' })
  // Empties the birthday in the profile, so that the first capture has nothing known to fall back
  // on.
  server.db.run("UPDATE member SET birthday = '' WHERE id = 12")
  // A month 13 doesn't exist, and the other two aren't before the server's today.
  for (const day of ['1990-13-45', '2026-05-01', '2199-01-01']) await expect(capture(day)).rejects.toMatchObject({ code: REFUSED.badEntry })
  // So early in February the dragon's year hasn't begun yet, so the animal is still the rabbit of
  // the year before.
  expect(await capture('2024-02-03')).toEqual({ birthday: '2024-02-03', zodiac: '兔', birthday_written: true })
  // The second answer repeats the day kept first, and says that nothing was written.
  expect(await capture('1990-05-06')).toEqual({ birthday: '2024-02-03', zodiac: '兔', birthday_written: false })
  // Friends are reminded of the one in the profile.
  expect(await member.get('/user/profile')).toMatchObject({ birthday: '' })
})

it('lends six pictures of a brand for a board of six kinds, or none', async () => {
  const pieces = async (query: string) => (await server.visitor.get(`/game/materials?${query}`)).list.length
  // A known brand's pictures are cut to exactly six; a brand without any gives none, so the game
  // shows its own.
  expect([await pieces('game_type=match3&brand_id=4'), await pieces('game_type=match3&brand_id=999')]).toEqual([6, 0])
  // No brand is named here, so no products are looked up.
  expect(await pieces('game_type=duck_merge')).toBe(0)
})

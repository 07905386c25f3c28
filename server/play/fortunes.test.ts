/*
 * Asks a test server for fortunes, birthday readings and zodiac draws, and checks that answers
 * repeat where they should and that eggs are booked once. The tests share one server and its
 * database. Payments are compared as differences in the ledger, so what a member had before
 * doesn't matter.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { rememberMember } from '../members/former-logins'
import { addMember } from '../members/members'
import { NEWCOMER, STUDENT } from '../samples/members'
import { openServer, type TestServer } from '../testing'
import { dailyFortune, LEVELS, starSignOf } from './fortunes'

let server: TestServer
beforeAll(async () => void (server = await openServer()))
afterAll(() => server.close())

/**
 * SUM over no rows is NULL, so COALESCE gives 0 for a member without any egg entries.
 */
const eggs = (memberId: number) =>
  server.db.value<number>("SELECT COALESCE(SUM(amount), 0) FROM ledger WHERE member_id = :memberId AND account = 'eggs'", { memberId })!

it('tells a day’s fortune by star sign and date, and pays for sharing it once a day', async () => {
  // The day before the first start, that start itself, and the end of December, which shares its
  // sign with early January.
  expect(['1990-01-19', '1990-01-20', '1990-12-31'].map(starSignOf)).toEqual([0, 1, 0])
  // Hits in 2000 days, divided by 100, are days out of twenty, the unit of `days`: a level with 4
  // should come up about 400 times.
  const days = Array.from({ length: 2000 }, (_, day) => dailyFortune(`day ${day}`, 3).level)
  for (const { level, days: share } of LEVELS) expect(days.filter((drawn) => drawn === level).length / 100).toBeCloseTo(share, -1)

  const member = server.logIn(NEWCOMER)
  const first = await member.get('/game/fortune?type=today')
  expect(await member.get('/game/fortune?type=today')).toEqual(first)
  const before = eggs(NEWCOMER)
  expect([await member.post('/game/fortune/share'), await member.post('/game/fortune/share')]).toEqual([{ reward: 2 }, { reward: 0 }])
  expect(eggs(NEWCOMER)).toBe(before + 2)
})

it('pays for the first birthday reading, and twice as much on the birthday itself', async () => {
  const read = (memberId: number, birthday: string) => server.logIn(memberId).get(`/game/fortune/birthday?birthday=${birthday}`)
  // Eight hours are added so that the UTC text shows the date at UTC+8: 17:00 UTC on the 3rd is
  // already the 4th there.
  const today = new Date(server.now() + 8 * 3_600_000).toISOString().slice(5, 10)
  server.db.run('UPDATE member SET birthday = :birthday WHERE id = 12', { birthday: `1990-${today}` })
  expect(await read(NEWCOMER, `1990-${today}`)).toMatchObject({ element: '金', points: 20 })
  expect(await read(NEWCOMER, `1990-${today}`)).toMatchObject({ points: 0 })

  // An answer may get lost: until the round is settled, the same eggs are told again, and paid once.
  const { session_id } = await server.logIn(STUDENT).post('/game/play/start', { game_type: 'birthday_gift' })
  const before = eggs(STUDENT)
  const reading = { element: '土', points: 10 }
  // Both readings fall into the open round, so both tell 10 points while the ledger grows by 10 in
  // all. Finishing the round settles it, and the reading after that tells 0.
  expect([await read(STUDENT, '2000-02-03'), await read(STUDENT, '2000-02-03')]).toMatchObject([reading, reading])
  expect(eggs(STUDENT)).toBe(before + 10)
  await server.logIn(STUDENT).post('/game/play/finish', { session_id, score: 0, duration_seconds: 1 })
  expect(await read(STUDENT, '2000-02-03')).toMatchObject({ points: 0 })
  await expect(read(STUDENT, '2199-01-01')).rejects.toMatchObject({ code: REFUSED.badEntry })

  // Nothing of this is paid to whoever closes the account and joins again.
  const { db, now } = server
  // Read before the column is cleared, because the new account joins with the same number.
  const phone = db.value<string>('SELECT phone FROM member WHERE id = 9')!
  rememberMember(db, STUDENT, now())
  db.update('member', 9, { phone: null })
  const { id } = addMember(db, { phone }, {}, now())
  expect([await read(id, '2000-02-03'), await server.logIn(id).post('/game/fortune/share')]).toMatchObject([{ points: 0 }, { reward: 0 }])
})

it('repeats in the records what a reading told, and ranks none', async () => {
  const member = server.logIn(NEWCOMER)
  const draw = await member.post('/game/zodiac-tarot/draw', { zodiac: '龙' })
  expect(draw).toMatchObject({ sign: { name: '龙' }, card: { name: expect.any(String) } })
  await expect(member.post('/game/zodiac-tarot/draw', { zodiac: '猫' })).rejects.toMatchObject({ code: REFUSED.badRequest })
  const play = async (game_type: string, report: object) => {
    const { session_id } = await member.post('/game/play/start', { game_type })
    return member.post('/game/play/finish', { session_id, duration_seconds: 0, ...report })
  }
  await play('zodiac_tarot', { score: 0, zodiac: '龙', card_name: draw.card.name, orientation: draw.orientation })
  // Even a reported score of 95 brings neither eggs nor a place.
  expect(await play('daily_sign', { score: 95, level: '上上签', title: '鸿运当头' })).toMatchObject({ reward_points: 0, ranking: 0 })
  // The latest round comes first: the daily sign was played after the tarot.
  const { list } = await member.get('/game/records?type=fortune&limit=10')
  expect(list).toMatchObject([
    { game_type: 'daily_sign', level: '上上签', title: '鸿运当头' },
    { game_type: 'zodiac_tarot', zodiac: '龙', card_name: draw.card.name },
  ])
})

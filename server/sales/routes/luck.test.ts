import { afterAll, beforeAll, expect, it } from 'vitest'
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import { BET_LINES, BLIND_BOXES, brandWheel, PLATFORM_WHEEL, SLOT_LINES, type Prize } from '../../samples/odds'
import { FORTUNE_REWARDS } from '@/game-kit/rules/fortune-box'
import { openServer, type TestServer } from '../../testing'
import { EARNED } from '../../eggs/ledger'
import {
  CREATOR,
  NEWCOMER,
  PLAIN_MEMBER,
  POTTERY_ANALYST,
  POTTERY_MANAGER,
  POTTERY_OWNER,
  TEA_HOUSE_ADMIN,
  TEA_HOUSE_MANAGER,
  TEA_HOUSE_OWNER,
} from '../../samples/members'
import { draw, eggsToCome, freeTries, giveTry, PRIZE_STATUS } from '../draws'
import { prizePool } from '../prize-pools'
import { DAY } from '../../time'

let server: TestServer
beforeAll(async () => {
  server = await openServer()
})
afterAll(() => server.close())

type Member = ReturnType<TestServer['logIn']>
/** What the draws alone have brought and cost: playing finishes a task, too. */
const eggsOf = (id: number) => server.db.value<number>("SELECT TOTAL(amount) FROM ledger WHERE member_id = :id AND kind = 'game'", { id })!
const spin = (member: Member, draw_type: string, idempotency_key?: string) =>
  member.post('/lucky-wheel/draw', { brand_id: '', source: 'platform', task_id: 0, draw_type, idempotency_key })

it('spins the wheel free once a day, then for eggs, and books each prize once', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const before = eggsOf(1)
  const first = await spin(member, 'free', 'a')
  expect(await spin(member, 'free', 'a')).toEqual(first)
  // The same key at another game is another wish.
  expect(await member.post('/game/slot-machine/spin', { idempotency_key: 'a' })).toHaveProperty('symbols')
  expect(first.prize_id).toBe(PLATFORM_WHEEL[first.prize_index]!.id)

  let last = first
  let paid = 0
  while (last.remaining_free) last = await spin(member, 'points')
  await expect(spin(member, 'free')).rejects.toMatchObject({ code: LUCK_REFUSED.dayOver })
  for (let i = 0; i < 3; i++) {
    const { remaining_free } = last
    last = await spin(member, 'points')
    if (!remaining_free) paid++
    expect(last.id).not.toBe(first.id)
  }
  const won = server.db.all<{ id: number; value: number }>(
    "SELECT id, value FROM draw WHERE member_id = 1 AND type = 'integral' AND id >= :id",
    first,
  )
  // The rest of a large one that cost nothing comes on the next days.
  expect(eggsOf(1)).toBe(before - paid * 100 + won.reduce((sum, { id, value }) => sum + value - eggsToCome(server.db, id), 0))
  expect((await member.get('/lucky-wheel/records?brand_id=&page=1')).list[0]).toMatchObject({ id: last.id, prize_name: last.prize_name })

  const poor = server.logIn(NEWCOMER)
  for (let triesLeft = 1; triesLeft;) triesLeft = (await spin(poor, 'free')).remaining_free
  server.db.run(
    "INSERT INTO ledger (member_id, account, amount, balance, kind, title, source, created_at) VALUES (12, 'eggs', 0, 50, 'system', 'x', 'x', 0)",
  )
  await expect(spin(poor, 'points')).rejects.toMatchObject({ code: REFUSED.eggsShort })
  await expect(server.visitor.get('/lucky-wheel/config?brand_id=999')).rejects.toMatchObject({ code: REFUSED.notThere })
})

it('keeps the spin that a given one won', () => {
  const again = PLATFORM_WHEEL.filter(({ type }) => type === 'free_try')
  const [db, now, game] = [server.db, server.now(), 'lucky_wheel']
  draw(db, POTTERY_MANAGER, { game, prizes: [{ ...again[0]!, type: 'thanks' }] }, now)
  giveTry(db, POTTERY_MANAGER, game)
  draw(db, POTTERY_MANAGER, { game, prizes: again }, now)
  expect(freeTries(db, POTTERY_MANAGER, game, now)).toBe(1)
})

it("takes one address for one's own prize that waits for it", async () => {
  const form = { recordId: '101', name: '林小满', phone: '13800000001', province: '', city: '', address: '小河路 8 号' }
  await expect(server.logIn(CREATOR).post('/lucky-wheel/address', form)).rejects.toMatchObject({ code: REFUSED.notThere })
  await server.logIn(PLAIN_MEMBER).post('/lucky-wheel/address', form)
  await expect(server.logIn(PLAIN_MEMBER).post('/lucky-wheel/address', { ...form, address: '别处' })).rejects.toMatchObject({
    code: REFUSED.notNow,
  })
  const box = { game: 'yuxiang_relay', prize_id: 101, name: '礼盒', type: 'physical', status: PRIZE_STATUS.shipping }
  server.db.insert('draw', { ...box, member_id: PLAIN_MEMBER, created_at: server.now(), changed_at: server.now() })
  server.pass(DAY)
  await server.visitor.get('/votes')
  // Each leads to the list that names it.
  expect(server.db.all("SELECT content, route FROM notification WHERE title = '奖品寄出了' ORDER BY id")).toEqual([
    { content: '「帆布书包」已经寄出。', route: '/pages/activity/lucky-wheel/records' },
    { content: '「礼盒」已经寄出。', route: '/pages/game/lucky-records/index' },
  ])
})

it('sends a prize that cost nothing once to each number and address, and one that was paid for anywhere', async () => {
  const won = (memberId: number, cost = 0) => {
    const prize = { game: 'yuxiang_relay', prize_id: 101, name: '礼盒', type: 'physical', status: 0, created_at: server.now() }
    return server.db.insert('draw', { ...prize, member_id: memberId, cost })
  }
  const send = (memberId: number, recordId: number, more = {}) =>
    server.logIn(memberId).post('/lucky-wheel/address', { recordId, name: '小满', phone: '13900000001', address: '河坊街 1 号', ...more })
  await send(CREATOR, won(CREATOR))
  const second = won(POTTERY_MANAGER)
  await expect(send(POTTERY_MANAGER, second, { address: '别处' })).rejects.toMatchObject({ code: REFUSED.notNow })
  await send(POTTERY_MANAGER, second, { phone: '13900000002', address: '别处' })
  await send(POTTERY_MANAGER, won(POTTERY_MANAGER, 100))
  // Nor does what was paid for take anything from the family at that address.
  const home = { phone: '13900000003', address: '老家' }
  await send(POTTERY_MANAGER, won(POTTERY_MANAGER, 100), home)
  await send(CREATOR, won(CREATOR), home)
})

it('keeps a scratch card until it is scratched, and gives what lay under it, once', async () => {
  const member = server.logIn(POTTERY_ANALYST)
  const card = await member.get('/game/scratch-card/start')
  server.pass(DAY)
  expect(await member.get('/game/scratch-card/start')).toMatchObject({ session_id: card.session_id, prize: card.prize })
  await expect(server.logIn(CREATOR).post('/game/scratch-card/scratch', { session_id: card.session_id })).rejects.toMatchObject({
    code: REFUSED.notThere,
  })
  const before = eggsOf(3)
  for (let i = 0; i < 2; i++)
    expect(await member.post('/game/scratch-card/scratch', { session_id: card.session_id })).toMatchObject({ prize: card.prize })
  expect(eggsOf(3)).toBe(before + (card.prize.type === 'points' ? card.prize.value : 0))

  for (const remaining_count of [2, 1, 0]) {
    expect(await member.get('/game/scratch-card/start')).toMatchObject({ remaining_count, session_id: expect.any(Number) })
    await member.post('/game/scratch-card/scratch', {})
  }
  expect(await member.get('/game/scratch-card/start')).not.toHaveProperty('session_id')
  // The card of the day before was dealt then; two sample cards are another member's.
  expect((await member.get('/game/hall-stats')).list.guaguale).toMatchObject({ today_plays: 3, my_plays: 4, played_count: 2 })
})

it('counts the spins of a day, and shows the line that it pays for', async () => {
  const member = server.logIn(POTTERY_OWNER)
  for (let triesLeft = 4; triesLeft >= 0; triesLeft--) {
    const { symbols, prize, chances } = await member.post('/game/slot-machine/spin', {})
    expect(chances).toBe(triesLeft)
    expect(new Set(symbols.map((column: string[]) => column[1])).size === 1).toBe(prize.points > 0)
  }
  await expect(member.post('/game/slot-machine/spin', {})).rejects.toMatchObject({ code: LUCK_REFUSED.dayOver })
  expect(await member.get('/game/stats?game_type=slot_machine')).toMatchObject({ free_chances: 0, chances: 10 })
})

it('takes ten bets a day, pays by the bet, and counts them among the games of the day', async () => {
  const member = server.logIn(TEA_HOUSE_MANAGER)
  const before = eggsOf(6)
  const { total_consume, today_played } = await member.get('/game/stats')
  const { summary: all } = await member.get('/game/feed')
  let won = 0
  for (let triesLeft = 9; triesLeft >= 0; triesLeft--) {
    const { symbols, prize, chances } = await member.post('/game/slot-machine/spin', { bet: 50 })
    expect(chances).toBe(triesLeft)
    const line = symbols.map((column: string[]) => column[1])
    const isWin = new Set(line).size === 1
    expect(prize.points).toBe(!isWin ? 0 : line[0] === '👑' ? 250 : 50)
    won += prize.points
  }
  await expect(member.post('/game/slot-machine/spin', { bet: 10 })).rejects.toMatchObject({ code: LUCK_REFUSED.dayOver })
  expect(eggsOf(6)).toBe(before - 500 + won)
  // Or whoever stakes the same eggs again and again would lead the rankings.
  expect(server.db.has(`SELECT 1 FROM ledger WHERE member_id = 6 AND source GLOB 'draw:*' AND ${EARNED}`)).toBe(false)
  expect(await member.get('/game/stats?game_type=slot_machine')).toMatchObject({
    score: won,
    highest_score: won,
    free_chances: 5,
    total_consume: total_consume + 500,
    today_played: today_played + 10,
  })
  expect((await member.get('/game/feed')).summary).toEqual({ players: all.players + 10, reward: all.reward + won })
  expect((await member.get('/game/records?game_type=slot_machine')).list).toHaveLength(10)
  const [, , , eggs] = (await member.get('/game/my-achievements')).list
  expect(eggs.current_value).toBe((await member.get('/game/stats')).total_gain)
})

it('opens a blind box once for two taps, and none for more eggs than a day of games may cost', async () => {
  const member = server.logIn(TEA_HOUSE_OWNER)
  const before = eggsOf(7)
  const open = (idempotency_key: string) => member.post('/game/blind-box/open', { box_type: 'gold', idempotency_key })
  const [{ prize_name }, again] = [await open('a'), await open('a')]
  expect(again.prize_name).toBe(prize_name)
  expect(eggsOf(7)).toBe(before - 1000 + (parseInt(prize_name.replace(',', '')) || 0))
  server.db.run("UPDATE draw SET cost = 7500 WHERE member_id = 7 AND game = 'blind_box'")
  await expect(open('b')).rejects.toMatchObject({ code: LUCK_REFUSED.dayOver })
  const { winners } = await server.visitor.get('/game/blind-box/info')
  expect(winners.every(({ name }: { name: string }) => /^.\*\*\*$/u.test(name))).toBe(true)
})

it('opens three fortune boxes a day, and gives what was in them although the page was closed', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const before = eggsOf(1)
  const start = (key: string, box_type = 4) => member.post('/game/play/start', { game_type: 'fortune_box', box_type, idempotency_key: key })
  await expect(start('x', 9)).rejects.toMatchObject({ code: REFUSED.badRequest })
  const first = await start('a')
  expect(await start('a')).toEqual(first)
  const stats = () => member.get('/game/stats?game_type=fortune_box')
  const { fortune, eggs = 0, boxes = 0 } = FORTUNE_REWARDS.find(({ code }) => code === first.reward)!
  expect(eggsOf(1)).toBe(before - 500 + eggs)
  const opened = { available_boxes: 2 + boxes, opened_count: 1, today_played: 1 }
  expect(await stats()).toMatchObject({ ...opened, total_fortune: fortune, free_chances: boxes })
  for (let i = 0, triesLeft = 2 + boxes; triesLeft; i++) {
    await start(`b${i}`, 1)
    triesLeft = (await stats()).available_boxes
  }
  await expect(start('c')).rejects.toMatchObject({ code: LUCK_REFUSED.dayOver })
})

it('tells the chance of each prize where a game is described', async () => {
  for (const code of ['lucky_wheel', 'guaguale', 'slot_machine', 'blind_box', 'fortune_box']) {
    const shares = prizePool(code)!.map(({ probability_text = '' }) => parseFloat(/[\d.]+%/.exec(probability_text)![0]))
    expect(Math.round(shares.reduce((sum, share) => sum + share, 0))).toBe(code === 'blind_box' ? 300 : 100)
    // The game's page shows no more.
    if (code !== 'blind_box') expect(shares.length).toBeLessThanOrEqual(6)
  }
})

it('judges a pair by its own deal, whatever the caller says', async () => {
  const member = server.logIn(TEA_HOUSE_ADMIN)
  const { cards } = await member.get('/game/flip-card/start')
  const keys = cards.map(({ pair_key }: { pair_key: string }) => pair_key)
  const flip = (one: number, other: number) =>
    member.post('/game/flip-card/flip', { card_index: other, selected_indices: [one], pair_keys: keys.map(() => 'same') })
  const twin = keys.lastIndexOf(keys[0])
  expect(await flip(0, twin)).toMatchObject({ is_match: true, chances: 9 })
  await expect(flip(0, twin)).rejects.toMatchObject({ code: REFUSED.badRequest })
  const one = twin === 1 ? 2 : 1
  const other = keys.findIndex((key: string, i: number) => i > one && i !== twin && key !== keys[one])
  expect(await flip(one, other)).toMatchObject({ is_match: false, chances: 8 })
})

it.each<[name: string, prizes: Prize[], cost: number]>([
  ['the wheel', PLATFORM_WHEEL, 100],
  ["a brand's wheel", brandWheel(1, [{ id: 1, name: '' }]), 100],
  ['the slot machine', SLOT_LINES, 10],
  ['the slot machine with a bet', BET_LINES, 10],
  ...Object.values(BLIND_BOXES).map(({ name, prizes, price }) => [name, prizes, price] as [string, Prize[], number]),
])('brings less than a try costs on average: %s', (_, prizes, cost) => {
  // Whoever has all coupons draws among the rest.
  const rest = prizes.filter(({ type }) => type !== 'coupon')
  const all = rest.reduce((sum, { weight }) => sum + weight, 0)
  const share = (type: string, worth: (prize: Prize) => number) =>
    rest.filter((prize) => prize.type === type).reduce((sum, prize) => sum + (prize.weight / all) * worth(prize), 0)
  const goods = share('physical', () => 5000)
  expect((share('integral', ({ value }) => value) + goods) / (1 - share('free_try', () => 1))).toBeLessThan(cost)
})

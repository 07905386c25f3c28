/**
 * Plays some months, and counts what could be paid out in the end:
 *   npm run month [-- part of a player's name]
 * Whoever does nothing real must not earn more than a member who comes by daily, with one account or with ten, in whatever month,
 * nor buy the mall empty, by whatever number of friends. Takes about ten minutes.
 */
import { INVITE_REWARD, MOST_REWARDED_FRIENDS } from '../src/api/codes/invites'
import { FEN_PER_EGG, yuan } from '../src/utils/money'
import { LEVELS } from '../server/eggs/levels'
import { MEMBER_DAY } from '../server/eggs/unseen-work'
import { addVipDays } from '../server/eggs/vip'
import { openServer } from '../server/testing'
import { DAY, dayText, momentOf } from '../server/time'
import { helpByFriends, untouched } from './month/friends'
import { claimEverything, comeBy, helpEachOther, Phone } from './month/phone'

/** No month brings more: it has 31 days, five Mondays, when the week's prizes come, and parts of six weeks. A year ends with it. */
const LONGEST = '2027-05-01'
const monthOf = (time: number) => dayText(time).slice(0, 7)

const sayYuan = (fen: number) => `¥${yuan(fen).toFixed(2)}`

/** In fen, the largest first: gold eggs that may leave as money, and money. `by` is SQL that names where they came from. */
const earned = ({ server }: Phone, ids: ReadonlySet<number>, since: number, by: string) =>
  server.db.all<{ way: string; fen: number }>(
    `SELECT ${by} AS way, SUM(amount - bound) * ${FEN_PER_EGG} AS fen FROM ledger
    WHERE account = 'eggs' AND created_at >= :since AND member_id IN (${[...ids].join()}) GROUP BY way HAVING fen <> 0
    UNION ALL SELECT 'commission', SUM(amount) AS fen FROM commission
    WHERE created_at >= :since AND member_id IN (${[...ids].join()}) HAVING fen <> 0 ORDER BY fen DESC`,
    { since },
  )

/** Eggs that only buy things, the largest sources first: no money leaves by them, but goods do. */
const bound = ({ server }: Phone, ids: ReadonlySet<number>, since: number) =>
  server.db.all<{ way: string; eggs: number }>(
    `SELECT substr(source, 1, instr(source, ':') - 1) AS way, SUM(bound) AS eggs FROM ledger
    WHERE bound > 0 AND kind <> 'refund' AND created_at >= :since AND member_id IN (${[...ids].join()}) GROUP BY way ORDER BY eggs DESC`,
    { since },
  )

interface Player {
  name: string
  accounts: number
  /** Accounts whose own eggs don't matter. */
  friends?: number
  /** The first day. */
  since?: string
  months?: number
  /** In yuan, for each month. */
  least?: number
  most: number
  /** In eggs that only buy things. */
  mostForGoods: number
  /** What must be as before in the end. */
  untouched?: (phones: Phone[]) => object
  live: (phones: Phone[], day: number) => Promise<unknown>
}

function judge({ name, least = 0, most, mostForGoods }: Player, phone: Phone, ids: ReadonlySet<number>, month: string): boolean {
  const since = momentOf(`${month}-01`)
  const sources = earned(phone, ids, since, "CASE WHEN kind = 'task' AND source GLOB 'ladder:*' THEN 'ladder' ELSE kind END")
  const sum = yuan(sources.reduce((total, { fen }) => total + fen, 0))
  const forGoods = bound(phone, ids, since)
  const goods = forGoods.reduce((total, { eggs }) => total + eggs, 0)
  const [isFair, isLittle] = [sum >= least && sum <= most, goods <= mostForGoods]
  console.log(
    `${isFair && isLittle ? '✓' : '✗'} ${name}, ${month}: ¥${sum.toFixed(2)}, at ${sum < least ? `least ¥${least}` : `most ¥${most}`}; ${goods} eggs for goods, at most ${mostForGoods}`,
  )
  for (const { way, fen } of isFair ? sources : earned(phone, ids, since, 'title')) console.log(`  ${sayYuan(fen).padStart(9)} ${way}`)
  for (const { way, eggs } of forGoods.slice(0, isLittle ? 5 : undefined)) console.log(`  ${String(eggs).padStart(9)} ${way}`)
  return isFair && isLittle
}

async function play(player: Player): Promise<boolean> {
  const begin = momentOf(`${player.since ?? '2026-06-01'} 09:30:00`)
  const server = await openServer(begin)
  const phones: Phone[] = []
  for (let i = 0; i < player.accounts + (player.friends ?? 0); i++) phones.push(new Phone(server, `1990000${1000 + i}`, phones[0]))
  // One person may have had several accounts by the end.
  const ids = new Set<number>()
  let isFair = true
  const before = JSON.stringify(player.untouched?.(phones))
  for (let day = 0, months = 0; months < (player.months ?? 1); day++) {
    const morning = begin + day * DAY
    server.pass(morning - server.now())
    await player.live(phones, day)
    for (const { id } of phones.slice(0, player.accounts)) ids.add(id)
    if (monthOf(morning) === monthOf(morning + DAY)) continue
    isFair = judge(player, phones[0]!, ids, monthOf(morning)) && isFair
    months++
  }
  const after = JSON.stringify(player.untouched?.(phones))
  if (after !== before) console.log(`✗ ${player.name}: ${after}, and before ${before}`)
  await server.close()
  return isFair && after === before
}

function raiseToTop({ id, server: { db, now } }: Phone, vipDays: number) {
  db.update('member', id, { growth: LEVELS.at(-1)!.minGrowth })
  addVipDays(db, id, vipDays, now())
}

const DAILY = { accounts: 1, least: 90, most: 120, mostForGoods: 2200 }
const players: Player[] = [
  // Levels rise with the months, and bring more.
  { ...DAILY, name: 'A member who comes by daily', months: 12, live: ([phone]) => comeBy(phone!) },
  {
    ...DAILY,
    name: 'A member who leaves out a day now and then',
    months: 3,
    live: async ([phone], day) => void (day % 31 !== 30 && (await comeBy(phone!))),
  },
  {
    name: 'One account that does nothing real and stays',
    accounts: 1,
    months: 12,
    most: 120,
    // In the last month a year of sign-ins is rewarded twice, by 1000 eggs each time.
    mostForGoods: 12_000,
    live: ([phone], day) => claimEverything(phone!, day),
  },
  {
    name: 'One account that does nothing real, at the highest level with VIP',
    accounts: 1,
    since: LONGEST,
    most: 120,
    // Welcome gifts and those of the level at once.
    mostForGoods: 12_500,
    async live([phone], day) {
      if (!day) raiseToTop(phone!, 31)
      await claimEverything(phone!, day)
    },
  },
  {
    name: 'One such account that makes up a day of April in May, and then signs in for all of May',
    accounts: 1,
    since: '2027-04-01',
    months: 2,
    most: 120,
    mostForGoods: 12_500,
    async live([phone], day) {
      if (!day) raiseToTop(phone!, 61)
      phone!.open()
      phone!.signsIn = day !== 30
      if (day < 30) return void (day !== 26 && (await phone!.claim('/signin')))
      if (day === 30) await phone!.claim('/signin/makeup', { dates: ['2027-04-27'] })
      await claimEverything(phone!, day - 30)
    },
  },
  {
    name: 'One account that does nothing real and begins anew',
    accounts: 1,
    most: 120,
    mostForGoods: 11_500,
    async live([phone], day) {
      await claimEverything(phone!, day)
      // The wish is carried out after two weeks; then the same number joins again.
      if (!day) await phone!.claim('/user/account/delete', { confirm: true, phone_tail: phone!.number.slice(-4) })
    },
  },
  {
    name: 'Ten accounts that help each other',
    accounts: 10,
    most: 1200,
    mostForGoods: 122_000,
    async live(phones, day) {
      for (const phone of phones) await claimEverything(phone, day)
      await helpEachOther(phones)
    },
  },
  {
    name: 'One account that makes up friends for events, trials and reviews',
    accounts: 1,
    friends: 60,
    most: 0,
    // A day's eggs for what nobody has seen, and what some friends a month are worth.
    mostForGoods: 30 * MEMBER_DAY + MOST_REWARDED_FRIENDS * INVITE_REWARD.task,
    untouched,
    live: helpByFriends,
  },
]

let isFair = true
for (const player of players.filter(({ name }) => name.includes(process.argv[2] ?? ''))) isFair = (await play(player)) && isFair

const refused = [...Phone.answered].filter(([, isEverAnswered]) => !isEverAnswered).map(([path]) => path)
if (refused.length && !process.argv[2]) console.log(`✗ Never answered, so it is gone or tried in a wrong way: ${refused.join(', ')}`)
process.exitCode = isFair && (process.argv[2] || !refused.length) ? 0 : 1

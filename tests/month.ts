/**
 * Plays a month, and counts what could be paid out in the end:
 *   npm run month
 * Whoever does nothing real must not earn more than a member who comes by daily, with one account or with ten, nor buy the mall empty.
 */
import { FEN_PER_EGG, yuan } from '../src/utils/money'
import { openServer } from '../server/testing'
import { DAY, momentOf } from '../server/time'
import { claimEverything, comeBy, helpEachOther, Phone } from './month/phone'

const DAYS = 30
const MORNING = momentOf('2026-05-01 09:30:00')

const sayYuan = (fen: number) => `¥${yuan(fen).toFixed(2)}`

/** In fen, the largest first: gold eggs that may leave as money, and money. `by` is SQL that names where they came from. */
const earned = ({ server }: Phone, ids: ReadonlySet<number>, by: string) =>
  server.db.all<{ way: string; fen: number }>(
    `SELECT ${by} AS way, SUM(amount - bound) * ${FEN_PER_EGG} AS fen FROM ledger
    WHERE account = 'eggs' AND member_id IN (${[...ids].join()}) GROUP BY way HAVING fen <> 0
    UNION ALL SELECT 'commission', SUM(amount) AS fen FROM commission WHERE member_id IN (${[...ids].join()}) HAVING fen <> 0
    ORDER BY fen DESC`,
  )

/** Eggs that only buy things, the largest sources first: no money leaves by them, but goods do. */
const bound = ({ server }: Phone, ids: ReadonlySet<number>) =>
  server.db.all<{ way: string; eggs: number }>(
    `SELECT substr(source, 1, instr(source, ':') - 1) AS way, SUM(bound) AS eggs FROM ledger
    WHERE bound > 0 AND kind <> 'refund' AND member_id IN (${[...ids].join()}) GROUP BY way ORDER BY eggs DESC`,
  )

interface Month {
  name: string
  accounts: number
  /** In yuan. */
  least?: number
  most: number
  /** In eggs that only buy things. */
  mostForGoods: number
  live: (phones: Phone[], day: number) => Promise<unknown>
}

async function play({ name, accounts, least = 0, most, mostForGoods, live }: Month): Promise<boolean> {
  const server = await openServer(MORNING)
  const phones: Phone[] = []
  for (let i = 0; i < accounts; i++) phones.push(new Phone(server, `1990000${1000 + i}`, phones[0]))
  // One person may have had several accounts by the end.
  const ids = new Set<number>()
  for (let day = 0; day < DAYS; day++) {
    server.pass(MORNING + day * DAY - server.now())
    await live(phones, day)
    for (const { id } of phones) ids.add(id)
  }
  const sources = earned(phones[0]!, ids, "CASE WHEN kind = 'task' AND source GLOB 'ladder:*' THEN 'ladder' ELSE kind END")
  const sum = yuan(sources.reduce((total, { fen }) => total + fen, 0))
  const forGoods = bound(phones[0]!, ids)
  const goods = forGoods.reduce((total, { eggs }) => total + eggs, 0)
  const [isFair, isLittle] = [sum >= least && sum <= most, goods <= mostForGoods]
  console.log(
    `${isFair && isLittle ? '✓' : '✗'} ${name}: ¥${sum.toFixed(2)}, at ${sum < least ? `least ¥${least}` : `most ¥${most}`}; ${goods} eggs for goods, at most ${mostForGoods}`,
  )
  for (const { way, fen } of isFair ? sources : earned(phones[0]!, ids, 'title')) console.log(`  ${sayYuan(fen).padStart(9)} ${way}`)
  for (const { way, eggs } of forGoods.slice(0, isLittle ? 5 : undefined)) console.log(`  ${String(eggs).padStart(9)} ${way}`)
  await server.close()
  return isFair && isLittle
}

const months: Month[] = [
  { name: 'A member who comes by daily', accounts: 1, least: 90, most: 120, mostForGoods: 1500, live: ([phone]) => comeBy(phone!) },
  {
    name: 'One account that does nothing real',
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
]

let isFair = true
for (const month of months) isFair = (await play(month)) && isFair

const refused = [...Phone.answered].filter(([, isEverAnswered]) => !isEverAnswered).map(([path]) => path)
if (refused.length) console.log(`✗ Never answered, so it is gone or tried in a wrong way: ${refused.join(', ')}`)
process.exitCode = isFair && !refused.length ? 0 : 1

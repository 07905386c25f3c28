/** The ladder of member levels. Each privilege named here is really given. */
import { DAY_LIMITS } from '@/game-kit/day-limits'
import { defineFamily, type Database } from '../family'
import { DAY, dayAfter, dayText, isDay } from '../time'
import { allBefore } from '../members/former-logins'
import { isBooked } from './ledger'
import { bookReward } from './reward-news'

export interface Level {
  level: number
  name: string
  minGrowth: number
  /** Of some products, higher levels pay more in eggs and less in money: what exceeds 0.5 is added to the share that is paid in eggs. */
  exchangeRatio: number
  /** How much faster growth comes at this level. */
  growthRate: number
  color: string
  description: string
  privileges: {
    /** Rounds of games a day that may bring more eggs than they cost. */
    game_daily_play_limit: number
    /** Openings of the welfare chest a day. */
    ad_watch_daily_quota: number
    /** More eggs for each sign-in. */
    sign_bonus: number
    /** Eggs on the birthday, see below. */
    birthday_integral: number
    /** 1 where members can have the products that are for members only. */
    exclusive_product: number
  }
  /** Eggs that games may bring and cost a day, tries at one's luck too. With all else no level brings more than a month may: `npm run month`. */
  games: { eggs: number; spend: number }
}

const limitsAt = (level: number) => DAY_LIMITS.filter((limits) => limits.level <= level).pop()!

const step = (
  level: number,
  name: string,
  minGrowth: number,
  exchangeRatio: number,
  growthRate: number,
  color: string,
  description: string,
  [ad_watch_daily_quota, sign_bonus, birthday_integral, exclusive_product]: [number, number, number, number],
): Level => ({
  level,
  name,
  minGrowth,
  exchangeRatio,
  growthRate,
  color,
  description,
  privileges: { game_daily_play_limit: limitsAt(level).rounds, ad_watch_daily_quota, sign_bonus, birthday_integral, exclusive_product },
  games: limitsAt(level),
})

export const LEVELS: Level[] = [
  step(1, '新手', 0, 0.5, 1, '#9a948a', '从第一枚金蛋开始', [6, 0, 10, 0]),
  step(2, '青铜', 500, 0.52, 1, '#b07a4a', '常来坐坐的朋友', [7, 0, 20, 0]),
  step(3, '白银', 2000, 0.55, 1.2, '#8c99a6', '熟门熟路的老朋友', [8, 0, 50, 1]),
  step(4, '黄金', 5000, 0.6, 1.4, '#d89a1c', '把附近都走遍了', [9, 2, 100, 1]),
  step(5, '铂金', 12000, 0.65, 1.6, '#5f8f96', '大家的漫步向导', [10, 3, 200, 1]),
  step(6, '钻石', 30000, 0.7, 2, '#4f7fc4', '和 Pembrik 一起长大', [11, 5, 500, 1]),
]

export const levelOf = (growth: number): Level => LEVELS.filter(({ minGrowth }) => growth >= minGrowth).pop() ?? LEVELS[0]!

/** When birthday eggs last came to an account that is closed by now; 0 for never. */
const formerBirthday = (db: Database, memberId: number) => Math.max(0, ...allBefore(db, memberId, 'birthday')) * DAY

/** So many at a time: whoever gives only a year was born on 1 January, and others must not wait for all of them. */
const AT_ONCE = 50

/** Also the birthdays of days on which nobody called the server. */
function celebrateBirthdays(db: Database, now: number): void {
  const today = dayText(now)
  let day = db.value<string | null>('SELECT MAX(day) FROM celebrated_day') ?? today
  let count = celebrate(db, day, AT_ONCE, now)
  while (count < AT_ONCE && day < today) {
    day = dayAfter(day, 1)
    count += celebrate(db, day, AT_ONCE - count, now)
  }
  db.run('DELETE FROM celebrated_day WHERE day < :day', { day })
  db.run('INSERT OR IGNORE INTO celebrated_day VALUES (:day, 0)', { day })
}

/** Asks about nobody twice. Returns about how many it asked. */
function celebrate(db: Database, today: string, most: number, now: number): number {
  const day = today.slice(4)
  // Where the year has no 29 February, those born on it celebrate the day before.
  const other = day === '-02-28' && !isDay(`${today.slice(0, 4)}-02-29`) ? '-02-29' : day
  const born = db.all<{ id: number; growth: number }>(
    `SELECT id, growth FROM member WHERE birthday <> '' AND SUBSTR(birthday, 5) IN (:day, :other)
      AND id NOT IN (SELECT member_id FROM celebrated_day WHERE day = :today) LIMIT :most`,
    { day, other, today, most },
  )
  for (const { id, growth } of born) {
    db.run('INSERT INTO celebrated_day VALUES (:today, :id)', { today, id })
    // Once a year, also for a birthday that is moved, even across New Year or to a new account.
    const source = `birthday:${id}:${today.slice(0, 4)}`
    const last = `birthday:${id}:${Number(today.slice(0, 4)) - 1}`
    // Shorter than a year: the last ones may have come late.
    const since = now - 300 * DAY
    const isRecent = db.has('SELECT 1 FROM ledger WHERE source = :last AND created_at > :since', { last, since })
    if (!isRecent && !isBooked(db, source) && formerBirthday(db, id) <= since)
      bookReward(db, { memberId: id, amount: levelOf(growth).privileges.birthday_integral, kind: 'system', title: '生日快乐', source }, now)
  }
  return born.length
}

export default defineFamily({
  spoken: { '/': 'level_name level_info.name' },
  // Of birthday eggs the day on which they came.
  once: {
    birthday: `SELECT created_at / ${DAY} AS id FROM ledger WHERE member_id = :memberId AND source GLOB 'birthday:*'`,
  },
  // Who was asked about on the day; 0 stands for the day itself.
  tables: 'CREATE TABLE celebrated_day (day TEXT NOT NULL, member_id INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (day, member_id))',
  personal: { celebrated_day: 'delete' },
  passTime: (db, now) => db.transaction(() => celebrateBirthdays(db, now)),
})

/** Fortunes: of the day, of a birthday, and a card for the member's animal. */
import { REFUSED } from '@/api/codes'
import type { gameApi } from '@/api/modules/game'
import { ZODIAC_ANIMALS } from '@/game-kit/birthday/zodiac'
import { book, isBooked } from '../../eggs/ledger'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { isReturning } from '../../members/former-logins'
import { memberById } from '../../members/members'
import { dayText, isDay } from '../../time'
import { birthdayOf } from '../birthdays'
import { birthdayFortune, dailyFortune, starSignOf, zodiacCard } from '../fortunes'
import { defineRound, type RoundCall } from '../special-rounds'

const SHARE_REWARD = 2
const FIRST_READING = 10

/** Records tell what was drawn. */
const tell =
  (...names: string[]) =>
  ({ input }: RoundCall) =>
    Object.fromEntries(names.map((name) => [name, input.text(name, '', 20)]))
defineRound('daily_sign', { settled: tell('level', 'title') })
defineRound('zodiac_tarot', { settled: tell('zodiac', 'card_name', 'orientation') })

/** The first reading brings eggs, twice as many on the birthday that the profile knows. */
function payFirstReading(db: Database, memberId: number, askedBirthday: string, now: number): number {
  if (isReturning(db, memberId)) return 0
  const source = `birthday-reading:${memberId}`
  if (isBooked(db, source)) {
    // While its round is open, the answer that told of them may have got lost.
    return (
      db.value<number>(
        `SELECT amount FROM ledger WHERE source = :source AND created_at >=
          (SELECT MAX(started_at) FROM game_round WHERE member_id = :memberId AND game = 'birthday_gift' AND finished_at IS NULL)`,
        { source, memberId },
      ) ?? 0
    )
  }
  const isToday = memberById(db, memberId).birthday === askedBirthday && askedBirthday.slice(5) === dayText(now).slice(5)
  const amount = isToday ? 2 * FIRST_READING : FIRST_READING
  book(db, { memberId, amount, kind: 'game', title: '第一次拆生日礼物', source, bound: true }, now)
  return amount
}

export default defineFamily({
  spoken: {
    '/game/fortune': 'level_name desc',
    '/game/zodiac-tarot': 'affinity interpretation love wealth career luckyItem',
  },
  routes: {
    'GET /game/fortune': answers<typeof gameApi.getFortune>(({ db, visitorId, now }) => {
      const birthday = visitorId ? birthdayOf(db, visitorId) : ''
      return dailyFortune(dayText(now), birthday ? starSignOf(birthday) : undefined)
    }),

    'POST /game/fortune/share': answers<typeof gameApi.shareFortune>(({ db, memberId, now }) => {
      const source = `fortune-share:${memberId}:${dayText(now)}`
      return db.transaction(() => {
        if (isBooked(db, source) || isReturning(db, memberId)) return { reward: 0 }
        book(db, { memberId, amount: SHARE_REWARD, kind: 'game', title: '分享今日运势', source, bound: true }, now)
        return { reward: SHARE_REWARD }
      })
    }),

    'GET /game/fortune/birthday': answers<typeof gameApi.getBirthdayFortune>(({ db, memberId, input, now }) => {
      const birthday = input.text('birthday')
      if (!isDay(birthday) || birthday >= dayText(now)) refuse(REFUSED.badEntry, '没有这一天，请再选一次')
      return { ...birthdayFortune(birthday), points: db.transaction(() => payFirstReading(db, memberId, birthday, now)) }
    }),

    'POST /game/zodiac-tarot/draw': answers<typeof gameApi.drawZodiacTarot>(({ memberId, input }) => {
      const sign = ZODIAC_ANIMALS.find((animal) => animal === input.text('zodiac'))
      return memberId && sign ? zodiacCard(sign, Math.random) : refuse(REFUSED.badRequest, '没有这个生肖')
    }),
  },
})

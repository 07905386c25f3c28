/** Rounds of games: opened by the server, settled once, and rewarded by its own clock and rules. */
import { randomBytes } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import type { GamePlaySession, GameSettlement } from '@/api/modules/game'
import { defineFamily, refuse, type Database, type Input } from '../family'
import { gameRounds } from '../eggs/opening-eggs'
import { startOfDay } from '../time'
import { recordAction } from '../members/actions'
import { ROUND_TOTALS, standingIn } from './game-boards'
import { bestEggs, countText, eggsFor, gameOf, hardestOf, hasScore, playableGame, type Game } from './game-rows'
import { broughtAlong, canWinToday, isUntouched, leftToday, markOf, mostSoFar, rewardOf, ruleOf } from './round-worth'
import { specialRound } from './special-rounds'
import { grow } from '../eggs/growth'
import { book } from '../eggs/ledger'
import { TABLES, type Round } from './round'
import { hasCome } from '../members/sample-members'

/** Beyond this a sum of scores is no number any more. */
const MOST_SCORE = 1e9

/** What the member began today, and how many of these rounds count. */
const begunToday = (db: Database, memberId: number, code: string, now: number) =>
  db.one<{ begun: number; played: number }>(
    `SELECT COUNT(*) AS begun, COALESCE(SUM(mark <> 'left'), 0) AS played FROM game_round
    WHERE member_id = :memberId AND game = :code AND started_at >= :today`,
    { memberId, code, today: startOfDay(now) },
  )!

/** Rounds without a price that the member still has today. */
export const freeRoundsLeft = (db: Database, memberId: number | undefined, { code, freeRounds }: Game, now: number): number =>
  memberId && freeRounds ? Math.max(0, freeRounds - begunToday(db, memberId, code, now).begun) : freeRounds

/** What the next round costs. The first ones of a day may be free, and so are those that can bring nothing any more. */
function priceOf(db: Database, memberId: number, { code, freeRounds, dailyLimit, ...game }: Game, difficulty: string, now: number): number {
  const price = specialRound(code).price?.(difficulty) ?? game.price
  const { begun, played } = begunToday(db, memberId, code, now)
  if (dailyLimit && played >= dailyLimit) refuse(LUCK_REFUSED.dayOver, '今天的次数用完了，明天再来')
  if (!price || begun < freeRounds || (!game.isPurchase && !canWinToday(db, memberId, now))) return 0
  return price <= leftToday(db, memberId, now).spend ? price : refuse(LUCK_REFUSED.dayOver, '今天玩游戏花的金蛋到上限了，明天再来')
}

/** The same key gives the same round: a repeated request opens no second one, and costs nothing. */
export function startRound(db: Database, memberId: number, code: string, input: Input, now: number): GamePlaySession {
  const game = playableGame(code)
  const setting = (name: string) => String(input.raw(name) ?? '').slice(0, 40)
  return db.transaction(() => {
    const no = randomBytes(12).toString('hex')
    const key = input.text('idempotency_key', '', 200) || no
    const readRound = () => db.one<Round>('SELECT * FROM game_round WHERE member_id = :memberId AND key = :key', { memberId, key })
    let round = readRound()
    if (!round) {
      const difficulty = setting('difficulty') || setting('difficulty_id')
      const cost = priceOf(db, memberId, game, difficulty, now)
      // Generated levels are new each time, though they may share a name.
      const dealt = setting('level_kind') === 'generated' ? [] : game.paysOnceFor.map(setting)
      const id = db.insert('game_round', {
        no,
        member_id: memberId,
        game: game.code,
        difficulty,
        deal: dealt.filter((part) => part && part !== '0').join(' '),
        // Two people play on one phone: nobody can tell whose score it is.
        mark: setting('mode') === 'friend' ? 'unpaid' : '',
        key,
        cost,
        started_at: now,
      })
      if (cost) book(db, { memberId, amount: -cost, kind: 'game', title: game.name, source: `game:${id}:price` }, now)
      const answer = specialRound(game.code).started?.({ db, memberId, round: readRound()!, input, now })
      if (answer) db.update('game_round', id, { answer })
      round = readRound()!
    }
    const playedGame = gameOf(round.game)
    return {
      session_id: round.id,
      session_no: round.no,
      entry_cost: round.cost,
      free_left: freeRoundsLeft(db, memberId, playedGame, now),
      reward_rule: ruleOf(db, round, playedGame, now),
      ...(!round.finished_at && (JSON.parse(round.answer) as Partial<GamePlaySession>)),
    }
  })
}

/** A round is settled once. Whoever asks again, with whatever score, gets the same answer. */
export function finishRound(db: Database, memberId: number, input: Input, now: number): GameSettlement {
  const id = input.id('session_id')
  const settled = {
    score: Math.max(0, Math.floor(input.number('score', 0))),
    result: input.text('result', '', 40),
    exitReason: input.text('exit_reason', '', 40),
    ...(input.raw('touch_count') !== undefined && { touches: input.number('touch_count', 0) }),
  }
  return db.transaction(() => {
    const round =
      db.one<Round>('SELECT * FROM game_round WHERE id = :id AND member_id = :memberId', { id, memberId }) ??
      refuse(REFUSED.notThere, '对局不存在')
    if (round.finished_at) return JSON.parse(round.answer) as GameSettlement

    const game = gameOf(round.game)
    const { score, result } = settled
    const seconds = secondsOf(db, round, now)
    const brought = broughtAlong(db, round, game, settled)
    const mark = markOf(round, game, settled, seconds, brought) || (input.text('mode', '', 40) === 'friend' ? 'unpaid' : '')
    const { settled: settle, isBound } = specialRound(game.code)
    const { eggs, points: reached = score, ...more } = settle?.({ db, memberId, round: { ...round, mark }, input, now, seconds }) ?? {}
    const points = Math.min(reached, MOST_SCORE, mostSoFar(db, round, game, now))
    const isHinted = input.number('hints_used', 0) > 0
    const used = game.used && input.number(game.used.figure, 0)
    const { reward, limit } = mark
      ? { reward: 0, limit: undefined }
      : rewardOf(db, round, game, { score: score - brought, seconds, eggs, isHinted, used }, now)
    db.update('game_round', id, { finished_at: now, score: points, reward, mark })
    if (reward) {
      const price = `game:${id}:price`
      const won = { memberId, title: game.name, ...(isBound && { bound: true }) }
      // What gives back the round's price is bound as far as that was, and nobody has earned it.
      const back = reward < round.cost ? 0 : round.cost
      if (back) book(db, { ...won, amount: back, kind: 'refund', source: `${price}:refund`, returns: price }, now)
      const returns = round.cost > back ? price : undefined
      if (reward > back) book(db, { ...won, amount: reward - back, kind: 'game', source: `game:${id}`, returns }, now)
      grow(db, memberId, 'game', game.name, now)
    }
    if (!mark || mark === 'unpaid') recordAction(db, memberId, 'game', round.game, now)

    const answer = {
      reward_points: reward,
      reward_integral: reward,
      ...(limit && { reward_limit: limit }),
      ...(isUntouched(round, game, settled) && { reward_limit: 'untouched' as const }),
      ...(mark === 'left' || !hasScore(game) ? { ranking: 0 } : standingIn(db, game.code, memberId, mark ? 0 : points)),
      result: result || (score ? 'win' : 'lose'),
      ...more,
    }
    db.update('game_round', id, { answer })
    return answer
  })
}

/** A round ends when the next one begins at the latest, however late it is settled: nobody plays ten at once. */
function secondsOf(db: Database, { id, member_id, started_at }: Round, now: number): number {
  const next = db.value<number | null>('SELECT MIN(started_at) FROM game_round WHERE member_id = :member_id AND id > :id', {
    id,
    member_id,
  })!
  return (Math.min(now, next ?? now) - started_at) / 1000
}

/** What the best possible round brings, and half and a quarter of it, with the score that each takes. */
export function prizesOf(game: Game) {
  const prize = (eggs: number, probability_text: string) => ({
    type: 'integral' as const,
    name: `${eggs} 枚金蛋`,
    probability_text,
    value_numeric: eggs,
  })
  if (game.prizes.length) return game.prizes.map(({ eggs, words }) => prize(eggs, words))
  const hardest = hardestOf(game)
  const best = bestEggs(game)
  const shares = [best, Math.floor(best / 2), Math.floor(best / 4)].filter((eggs, i, all) => eggs && all.indexOf(eggs) === i)
  // Scores below a thousand are told to the ten.
  const step = eggsFor(game, 990, hardest) >= best ? 10 : 100
  return shares.map((eggs) => {
    let score = step
    while (eggsFor(game, score, hardest) < eggs) score += step
    return prize(eggs, `${hardest ? '最高难度得' : '得'} ${countText(score)} 分`)
  })
}

export default defineFamily({
  spoken: { '/': 'game.name game_name metric_text' },
  deeds: { games: 'member_id, finished_at AS at FROM game_round WHERE finished_at IS NOT NULL' },
  tables: TABLES + ROUND_TOTALS,
  personal: {
    // How good a score is, is told by all rounds. But readings hold the names that were typed.
    game_round: { answer: '{}' },
    game_best: 'keep',
  },
  renews: { game_round: hasCome() },
  firstData: (now, _, begun) => ({
    game_round: gameRounds(now, begun).map(({ id, member_id, game, cost, score, reward, created_at }) => ({
      id,
      no: `r${id}`,
      member_id,
      game,
      key: `r${id}`,
      started_at: created_at - 60_000,
      finished_at: created_at,
      cost,
      score,
      reward,
    })),
  }),
})

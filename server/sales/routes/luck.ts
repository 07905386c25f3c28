/** Scratch cards, the slot machine and the memory game for prizes. */
import { randomInt } from 'node:crypto'
import { REFUSED } from '@/api/codes'
import { LUCK_REFUSED } from '@/api/codes/luck'
import type { gameApi, ScratchPrize, SlotSpin } from '@/api/modules/game'
import { closedCard, draw, eggsToCome, freeTries, uncover, type Draw } from '../draws'
import { answerOnce } from '../../eggs/requests'
import { answers, defineFamily, refuse, type Database } from '../../family'
import { BET_LINES, BET_SYMBOLS, BLIND_BOXES, FLIP_FACES, NO_PAIR, PAIR, SCRATCH_CARDS, SLOT_LINES } from '../../samples/odds'
import { balanceOf } from '../../eggs/ledger'
import { betsLeft } from '../luck-figures'

/** The last has its code in common with the memory cards of the game hall, which cost and pay by their row in `games`. */
const [SCRATCH, SLOTS, FLIP] = ['guaguale', 'slot_machine', 'card_flip']

const scratchPrize = ({ name, type, value }: Pick<Draw, 'name' | 'type' | 'value'>): ScratchPrize =>
  type === 'coupon' ? { type, value: 1, name, text: name } : { type: 'points', value, name, text: `+${value}金蛋` }

const BETS = [0, 10, 20, 50]
const SYMBOLS = SLOT_LINES.flatMap(({ line }) => line ?? [])
const oneOf = (symbols: string[]) => symbols[randomInt(symbols.length)]!

/** Three symbols that are not all the same. */
function noLine(symbols: string[]): string[] {
  const line = [oneOf(symbols), oneOf(symbols), oneOf(symbols)]
  return new Set(line).size > 1 ? line : noLine(symbols)
}

/** With a bet crowns and gems have prizes of their own; any other three alike bring the third. */
const OTHERS = BET_SYMBOLS.filter((symbol) => !BET_LINES.some(({ line }) => line === symbol))
const LINE_WORDS = ['三连大奖', '钻石三连', '普通三连']

function spinWithBet(db: Database, memberId: number, bet: number, now: number): SlotSpin {
  if (!betsLeft(db, memberId, now)) refuse(LUCK_REFUSED.dayOver, '今天的次数用完了，明天再来')
  const { prize_id, type, value } = draw(db, memberId, { game: SLOTS, prizes: BET_LINES, cost: bet, times: bet / 10 }, now)
  const at = BET_LINES.findIndex(({ id }) => id === prize_id)
  const symbol = BET_LINES[at]!.line ?? oneOf(OTHERS)
  const isWin = type !== 'thanks'
  return {
    symbols: (isWin ? [symbol, symbol, symbol] : noLine(BET_SYMBOLS)).map((middle) => [oneOf(BET_SYMBOLS), middle, oneOf(BET_SYMBOLS)]),
    prize: isWin
      ? { type: at ? 'match' : 'jackpot', text: LINE_WORDS[at]!, points: value }
      : { type: 'none', text: '差一点，再来一次', points: 0 },
    chances: betsLeft(db, memberId, now),
  }
}

function shuffled<Item>(items: Item[]): Item[] {
  const list = [...items]
  for (let i = list.length - 1; i > 0; i--) {
    const other = randomInt(i + 1)
    ;[list[i], list[other]] = [list[other]!, list[i]!]
  }
  return list
}

interface Deal {
  faces: string[]
  found: number[]
}

const dealOf = (db: Database, memberId: number): Deal | undefined => {
  const row = db.one<{ faces: string; found: string }>('SELECT faces, found FROM flip_deal WHERE member_id = :memberId', { memberId })
  return row && { faces: JSON.parse(row.faces) as string[], found: JSON.parse(row.found) as number[] }
}

export default defineFamily({
  tables: 'CREATE TABLE flip_deal (member_id INTEGER PRIMARY KEY, faces TEXT NOT NULL, found TEXT NOT NULL)',
  personal: { flip_deal: 'delete' },
  spoken: {
    '/game/scratch-card/': 'name text',
    '/game/slot-machine/': 'text',
    '/game/blind-box/': 'prize_name prize',
    '/game/flip-card/': 'result_text',
  },
  routes: {
    'GET /game/scratch-card/start': answers<typeof gameApi.startScratchCard>(({ db, memberId, now }) => {
      const card =
        closedCard(db, memberId) ??
        (freeTries(db, memberId, SCRATCH, now)
          ? draw(db, memberId, { game: SCRATCH, prizes: SCRATCH_CARDS, isClosed: true }, now)
          : undefined)
      return {
        ...(card && { session_id: card.id, prize: scratchPrize(card) }),
        remaining_count: freeTries(db, memberId, SCRATCH, now),
        pool: SCRATCH_CARDS.map(scratchPrize),
      }
    }),
    'POST /game/scratch-card/scratch': answers<typeof gameApi.scratch>(({ db, memberId, input, now }) =>
      db.transaction(() => {
        const id = input.integer('session_id', closedCard(db, memberId)?.id ?? 0)
        const card = db.one<Draw>('SELECT * FROM draw WHERE id = :id AND member_id = :memberId AND game = :SCRATCH', {
          id,
          memberId,
          SCRATCH,
        })
        if (!card) refuse(REFUSED.notThere, '没有这张刮刮卡')
        return { prize: scratchPrize(card!.is_closed ? uncover(db, id, now) : card!), is_coming: eggsToCome(db, id) > 0 }
      }),
    ),

    'POST /game/slot-machine/spin': answers<typeof gameApi.spinSlotMachine>((call) =>
      answerOnce(call, () => {
        const { db, memberId, input, now } = call
        const bet = input.integer('bet', 0)
        if (!BETS.includes(bet)) refuse(REFUSED.badRequest, '没有这个档位')
        if (bet) return spinWithBet(db, memberId, bet, now)
        const { id, prize_id, type, value } = draw(db, memberId, { game: SLOTS, prizes: SLOT_LINES }, now)
        const symbol = SLOT_LINES.find(({ id }) => id === prize_id)!.line
        const line = symbol ? [symbol, symbol, symbol] : noLine(SYMBOLS)
        const won = `三个一样，得 ${value} 枚金蛋${eggsToCome(db, id) ? '，过几天到齐' : ''}`
        return {
          symbols: line.map((middle) => [oneOf(SYMBOLS), middle, oneOf(SYMBOLS)]),
          prize:
            type === 'thanks'
              ? { type: 'none', text: '差一点，再来一次', points: 0 }
              : { type: prize_id === SLOT_LINES[0]!.id ? 'jackpot' : 'match', text: won, points: value },
          chances: freeTries(db, memberId, SLOTS, now),
        }
      }),
    ),

    // Names are only hinted at: nobody asked the winners whether all may know.
    'GET /game/blind-box/info': answers<typeof gameApi.getBlindBoxInfo>(({ db, visitorId }) => ({
      ...(visitorId && { points: balanceOf(db, visitorId) }),
      winners: db
        .all<{ id: number; nickname: string; name: string }>(
          `SELECT d.id, m.nickname, d.name FROM draw d JOIN member m ON m.id = d.member_id
          WHERE d.game = 'blind_box' AND d.type <> 'thanks' AND m.disabled_at IS NULL ORDER BY d.created_at DESC, d.id DESC LIMIT 10`,
        )
        .map(({ id, nickname, name }) => ({ id, name: `${[...nickname][0] ?? ''}***`, prize: name })),
    })),
    'POST /game/blind-box/open': answers<typeof gameApi.openBlindBox>((call) =>
      answerOnce(call, () => {
        const { db, memberId, input, now } = call
        const box = input.oneOf('box_type', Object.keys(BLIND_BOXES) as (keyof typeof BLIND_BOXES)[])
        const { price: cost, prizes } = BLIND_BOXES[box]
        const { name: prize_name, type } = draw(db, memberId, { game: 'blind_box', prizes, cost }, now)
        return { prize_name, is_win: type !== 'thanks' }
      }),
    ),

    'GET /game/flip-card/start': answers<typeof gameApi.startFlipCard>(({ db, memberId, now }) => {
      const faces = shuffled([...FLIP_FACES, ...FLIP_FACES])
      db.run('INSERT OR REPLACE INTO flip_deal VALUES (:memberId, :faces, :found)', { memberId, faces, found: [] })
      return {
        chances: freeTries(db, memberId, FLIP, now),
        cards: faces.map((icon, i) => ({ id: i + 1, icon, pair_key: `p${FLIP_FACES.indexOf(icon) + 1}` })),
      }
    }),
    'POST /game/flip-card/flip': answers<typeof gameApi.flipCard>((call) =>
      answerOnce(call, () => {
        const { db, memberId, input, now } = call
        const deal = dealOf(db, memberId) ?? refuse(REFUSED.notNow, '这副牌已经收起来了，请重新发牌')
        const pair = [input.integer('card_index'), Number(input.list('selected_indices')[0])]
        if (pair[0] === pair[1] || pair.some((i) => !deal.faces[i] || deal.found.includes(i)))
          refuse(REFUSED.badRequest, '请翻两张没有翻开的牌')
        const is_match = deal.faces[pair[0]!] === deal.faces[pair[1]!]
        const { id, value } = draw(db, memberId, { game: FLIP, prizes: [is_match ? PAIR : NO_PAIR] }, now)
        if (is_match)
          db.run('UPDATE flip_deal SET found = :found WHERE member_id = :memberId', { memberId, found: [...deal.found, ...pair] })
        const won = `配对成功，得 ${value} 枚金蛋${eggsToCome(db, id) ? '，过几天到齐' : ''}`
        return {
          is_match,
          result_text: is_match ? won : '不是一对，再试试',
          chances: freeTries(db, memberId, FLIP, now),
        }
      }),
    ),
  },
})

/**
 * Mahjong for one against three computer players. Nobody claims tiles for a set: one draws, throws, and wins by one's own draw or
 * by another's tile. Each step gives a new round, or nothing where it can't be done.
 */
import { drawRandom, linearRandom, shuffleList } from '@/game-kit/rules/random'
import { chooseDiscard } from './computer'
import { levelOf } from './levels'
import { KINDS, sortTiles, without, type Tile } from './tiles'
import { isWinningHand, readWin, type WinningHand } from './wins'

/** Won by one's own draw or by another's tile, lost, nobody won, out of time: as the server knows it. */
export type MahjongResult = 'win' | 'ron' | 'lose' | 'draw' | 'timeout'

export interface MahjongWin extends WinningHand {
  seat: number
  /** The one that made it. */
  tile: Tile
  /** Who threw it; without one the winner drew it. */
  from?: number
}

export interface MahjongRound {
  levelId: string
  /** Where the computer players' chance stands: 32 bits. */
  chance: number
  /** Its last tile is drawn next. */
  wall: Tile[]
  /** The member's first. */
  hands: Tile[][]
  /** What each has thrown, the latest last. */
  discards: Tile[][]
  /** Who is to act. */
  turn: number
  /** To draw, to throw, or to say whether they win by the last tile. */
  phase: 'draw' | 'discard' | 'claim'
  /** The tile that the member has just drawn. */
  drawn?: Tile
  last?: { seat: number; tile: Tile }
  win?: MahjongWin
  /** The round is over. */
  result?: MahjongResult
}

const SEATS = [0, 1, 2, 3]
const replace = <T,>(list: readonly T[], at: number, entry: T): T[] => list.map((old, i) => (i === at ? entry : old))

export function createRound(levelId: string, seed: number = Date.now()): MahjongRound {
  const from = { state: seed >>> 0 }
  const all = Array.from({ length: KINDS * 4 }, (_, i) => Math.floor(i / 4))
  const tiles = shuffleList(all, () => drawRandom(from))
  return drawOwn({
    levelId,
    chance: (0x9e3779b9 ^ seed) >>> 0,
    wall: tiles.slice(52),
    hands: SEATS.map((seat) => sortTiles(tiles.slice(seat * 13, seat * 13 + 13))),
    discards: SEATS.map(() => []),
    turn: 0,
    phase: 'draw',
  })!
}

/** Discards of all four. */
export const countTurns = ({ discards }: MahjongRound): number => discards.flat().length

export const endRound = (round: MahjongRound, result: MahjongResult, win?: MahjongWin): MahjongRound =>
  round.result ? round : { ...round, result, win }

/** Whoever draws gets the last tile of the wall. */
function draw(round: MahjongRound): MahjongRound {
  const { wall, hands, turn } = round
  return { ...round, wall: wall.slice(0, -1), hands: replace(hands, turn, sortTiles([...hands[turn]!, wall.at(-1)!])) }
}

function discard(round: MahjongRound, tile: Tile): MahjongRound {
  const { hands, discards, turn } = round
  return {
    ...round,
    hands: replace(hands, turn, without(hands[turn]!, tile)),
    discards: replace(discards, turn, [...discards[turn]!, tile]),
    last: { seat: turn, tile },
    turn: (turn + 1) % 4,
    phase: 'draw',
    drawn: undefined,
  }
}

export function drawOwn(round: MahjongRound): MahjongRound | undefined {
  if (round.result || round.phase !== 'draw' || round.turn !== 0) return undefined
  if (!round.wall.length) return endRound(round, 'draw')
  return { ...draw(round), phase: 'discard', drawn: round.wall.at(-1) }
}

/** A computer player draws, and wins or throws a tile. */
export function playComputer(round: MahjongRound): MahjongRound | undefined {
  const { result, phase, turn, wall } = round
  if (result || phase !== 'draw' || turn === 0) return undefined
  if (!wall.length) return endRound(round, 'draw')
  const drawn = draw(round)
  const hand = drawn.hands[turn]!
  const win = readWin(hand)
  if (win) return endRound(drawn, 'lose', { ...win, seat: turn, tile: wall.at(-1)! })

  let { chance } = round
  const random = () => {
    const fraction = linearRandom(chance)()
    chance = fraction * 2 ** 32
    return fraction
  }
  const tile = chooseDiscard(hand, levelOf(round.levelId).mistakes, random)!
  const next = { ...discard(drawn, tile), chance }
  return isWinningHand([...next.hands[0]!, tile]) ? { ...next, turn: 0, phase: 'claim' } : next
}

/** The first computer player after the member whose hand it completes wins by it. */
export function discardOwn(round: MahjongRound, tile: Tile): MahjongRound | undefined {
  if (round.result || round.phase !== 'discard' || !round.hands[0]!.includes(tile)) return undefined
  const next = discard(round, tile)
  for (const seat of [1, 2, 3]) {
    const win = readWin([...next.hands[seat]!, tile])
    if (win) return endRound(next, 'lose', { ...win, seat, tile, from: 0 })
  }
  return next
}

/** The last tile would complete the member's hand: they take it and win, or let it pass. */
export function answerClaim(round: MahjongRound, takes: boolean): MahjongRound | undefined {
  const { result, phase, last, hands } = round
  if (result || phase !== 'claim' || !last) return undefined
  if (!takes) return { ...round, turn: (last.seat + 1) % 4, phase: 'draw' }
  const win = readWin([...hands[0]!, last.tile])
  return win && endRound(round, 'ron', { ...win, seat: 0, tile: last.tile, from: last.seat })
}

export const canWinByDraw = ({ result, phase, hands }: MahjongRound): boolean => !result && phase === 'discard' && isWinningHand(hands[0]!)

export function winByDraw(round: MahjongRound): MahjongRound | undefined {
  const win = canWinByDraw(round) && readWin(round.hands[0]!)
  return win ? endRound(round, 'win', { ...win, seat: 0, tile: round.drawn! }) : undefined
}

/** What the duck says during a round, and how the last card tells of it. */
import { t, textsOf, sayIfKnown } from '@/utils/i18n'
import type { MahjongRound } from './rules'
import { isHonour, rankOf, suitOf, type Tile } from './tiles'
import type { useMahjongSolo } from './useMahjongSolo'
import './texts'

const say = textsOf('mahjongSoloPage')

export const seatName = (seat: number) => sayIfKnown(`mahjongSoloPage.seat${seat}`)

export function tileName(tile?: Tile): string {
  if (tile === undefined) return say('faceDown')
  return isHonour(tile)
    ? sayIfKnown(`mahjongSoloPage.honour${rankOf(tile)}`)
    : sayIfKnown(`mahjongSoloPage.suit${suitOf(tile)}`, '', { n: rankOf(tile) })
}

/** The tile that was thrown last, which is lit where it lies. */
export const lastThrown = ({ last }: MahjongRound): string =>
  last ? say('tableLast', { name: seatName(last.seat), tile: tileName(last.tile) }) : say('tableEmpty')

/** Words, and the tiles that stand in the place of their star. */
export interface Said {
  words: string
  tiles?: Tile[]
}

export function saidIn({ phase, round, notice, hint, ready, isMine, isClaim, canWin }: ReturnType<typeof useMahjongSolo>): Said {
  const { last, result, discards } = round.value
  if (result) return { words: say(`${result}Title`) }
  if (phase.value === 'paused') return { words: say('sayPaused') }
  if (notice.value) return { words: t(notice.value.key) }
  if (isClaim.value) return { words: say('sayClaim', { name: seatName(last!.seat) }), tiles: [last!.tile] }
  if (canWin.value) return { words: say('sayWin') }
  const { discard, waits } = ready.value
  if (!isMine.value) return waits.length ? { words: say('sayWaits'), tiles: waits } : { words: say('sayOthers') }
  if (hint.value !== undefined) return { words: say('sayHint'), tiles: [hint.value] }
  if (discard !== undefined) return { words: say('sayReady'), tiles: [discard] }
  return { words: say(discards[0]!.length ? 'sayTurn' : 'statusDiscard') }
}

export function endingOf({ win, result = 'draw' }: MahjongRound) {
  // By another's tile the member wins from somebody.
  const name = win && seatName(result === 'ron' ? win.from! : win.seat)
  return {
    title: say(`${result}Title`),
    message: say(`${result}Message`, win && { name, tile: tileName(win.tile), hu: say(win.type) }),
    icon: 'mahjong',
    lost: win?.seat !== 0,
  }
}

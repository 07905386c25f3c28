/** How a game in which pieces in a row win has gone, in one sentence. */
import type { BoardRoomState } from '@/api/modules/game-room'
import { BOARD_LEVELS, type BoardGame } from '@/composables/useBoardGame'
import { GIVEN_UP, ROOM_STATUS } from '@/game-kit/room-answer'
import { t, textsOf } from '@/utils/i18n'
import type { StoneLook } from './GameStone.vue'

const say = textsOf('boardGame')

interface Words {
  names: readonly [string, string]
  looks: readonly [StoneLook, StoneLook]
  /** What wins, such as "five in a row". */
  row: string
}

export const levelName = (id: string) => t(BOARD_LEVELS.find((level) => level.id === id)!.name)

/** Some servers have another word for it. */
export const isGivenUp = ({ outcome, hasResigned }: BoardGame['online']): boolean =>
  GIVEN_UP.includes(outcome.value?.result ?? '') || (hasResigned.value && outcome.value?.mine === 'lose')

/** Of a game against a member that somebody gave up, or left, or slept through, whatever the game. Not each server tells who did. */
export function resigned({ outcome, hasResigned, room }: BoardGame['online'], side: string): string {
  if (outcome.value?.mine === 'win') return say('resignWon', { side })
  return say(hasResigned.value || !room.value.resigned ? 'resignLost' : 'absentLost')
}

export function rowEnding({ online, ended, mode, levelId, position, mySide }: BoardGame, { names, looks, row }: Words): string {
  const [mine, theirs] = [names[mySide.value - 1]!, names[2 - mySide.value]!]
  if (online.outcome.value) {
    const how = online.outcome.value.mine
    if (isGivenUp(online)) return resigned(online, mine)
    const { status, is_win, board_state } = online.room.value as Partial<BoardRoomState>
    // Nobody has a row, and the board isn't full.
    const isCutShort = position.value.winner === undefined
    if (isCutShort && status === ROOM_STATUS.expired) return t('gameRoom.expired')
    // The server has ended it, as when a turn took too long: the title says for whom.
    if (isCutShort && !is_win && !board_state) return say('onlineNote')
    if (how === 'draw') return say('onlineFull')
    return how === 'win' ? say('rowWon', { row, side: mine }) : say('rowLost', { row, side: theirs })
  }
  const result = ended.value?.result ?? 'draw'
  if (mode.value === 'friend') {
    if (result === 'timeout') return say('friendLate')
    if (result === 'draw') return say('full')
    const [player, other] = result === 'win' ? [1, 2] : [2, 1]
    return say('friendWon', { player, other, colour: say(looks[player - 1]!) })
  }
  const { rows, cols } = position.value
  if (result === 'win') return say('duckBeaten', { size: `${rows}×${cols}`, level: levelName(levelId.value) })
  return t(({ lose: 'boardGame.tryAgain', timeout: 'boardGame.duckLate', draw: 'boardGame.full' } as const)[result])
}

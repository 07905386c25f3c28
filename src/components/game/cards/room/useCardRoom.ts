/**
 * A game of cards against members, as `CardRound` shows it in place of the round on this phone. Games differ by a table, which
 * names what their rules know:
 *   const isOnline = ref(false)
 *   const room = useCardRoom(PAODEKUAI_ROOM, { isOnline, alone })      alone(): nobody wants to play, so the computer does
 *   <CardRound :game="withRoom(local, room, isOnline)" :room="room" … />
 */
import { computed } from 'vue'
import type { CardTable } from '@/api/modules/game-room'
import { playErrorCue } from '@/game-kit/sound'
import type { TextKeys } from '@/utils/i18n'
import type { CardRoomGame } from './types'
import { useRoomSeats, type Ways } from './useRoomSeats'
import { useRoomView } from './useRoomView'

/** How a move names what is done. With a play comes a bit for each place in the hand. */
const MOVES = { play: 1, pass: 2 }

export function useCardRoom<Table extends CardTable, Round>(game: CardRoomGame<Table, Round>, ways: Ways) {
  const seats = useRoomSeats(game, ways)
  const { room, table, round, chosen, notice, leads } = seats

  function refuse(key: TextKeys['cardRoom']) {
    notice.show({ key: `cardRoom.${key}` })
    playErrorCue()
  }

  function play() {
    if (!room.isMyTurn.value) return refuse('notYourTurn')
    if (!chosen.value.length) return refuse('chooseFirst')
    if (game.knowsAll && !game.judge(round.value!, chosen.value)) return refuse('noPlay')
    notice.clear()
    const places = table.value!.my_hand.map((card, place) => (chosen.value.includes(card) ? 2 ** place : 0))
    const sum = places.reduce((all, bit) => all + bit, 0)
    return seats.move(MOVES.play, sum)
  }

  function pass() {
    if (!room.isMyTurn.value) return refuse('notYourTurn')
    if (leads.value) return refuse('mustLead')
    notice.clear()
    return seats.move(MOVES.pass, 0)
  }

  return {
    ...room,
    isOnline: ways.isOnline,
    isMeeting: computed(() => room.phase.value === 'waiting' || room.phase.value === 'matching'),
    seats: game.seats,
    round,
    chosen,
    notice: notice.shown,
    view: useRoomView(game, seats),
    press: (id: string) => void (id === 'play' ? play() : pass()),
  }
}
export type CardRoom = Omit<ReturnType<typeof useCardRoom>, 'round'>

/** What `CardRound` shows in place of its own, as long as there is a room: the table, the duck's words, and how it ended. */
import { computed } from 'vue'
import type { CardTable } from '@/api/modules/game-room'
import { freeSeats, GIVEN_UP, type RoomAnswer } from '@/game-kit/room-answer'
import { t, textsOf } from '@/utils/i18n'
import type { RoundEnding } from '../../types'
import { turnKeys } from '../turn-keys'
import type { CardRoomGame, RoomLook } from './types'
import type { useRoomSeats } from './useRoomSeats'
import './texts'

const say = textsOf('cardRoom')

/** The last seconds of a turn are red. */
const SHORT_SECONDS = 10
const EMPTY: RoomLook = { hand: [], rivals: [], beat: { words: '' }, role: undefined, crowned: false }

export function sayWaiting(room: RoomAnswer, count: number): string {
  const n = freeSeats(room, count)
  return n ? say('waiting', { n }) : say('waitingForAll')
}

export function useRoomView<Table extends CardTable, Round>(
  game: CardRoomGame<Table, Round>,
  { room, table, round, chosen, leads, isStuck, seatOf, isMySide, personAt, leftAt, nameOf }: ReturnType<typeof useRoomSeats<Table, Round>>,
) {
  const { phase, isMyTurn, turnLeft, room: state } = room

  const speech = computed(() => {
    if (phase.value === 'waiting') return sayWaiting(state.value, game.seats)
    if (phase.value === 'matching') return say('matching')
    if (!round.value || !table.value || phase.value === 'ended') return say('over')
    if (room.isCutOff.value) return t('gameRoom.cutOff')
    if (!table.value.my_hand.length) return t('practiceCards.sayOut')
    if (chosen.value.length) {
      const found = game.judge(round.value, chosen.value)
      if (!found) return say('noPlay')
      return t(`practiceCards.${!isMyTurn.value ? 'early' : found.isHigher ? 'good' : 'small'}`, { play: found.name })
    }
    if (!isMyTurn.value) return say('sayWait', { name: nameOf(seatOf(table.value.turn)) })
    if (leads.value) return t('practiceCards.sayLead')
    const owner = table.value.seats.find(({ seat }) => seat === table.value!.table_owner)
    const top = game.judge(round.value, table.value.previous_play!.cards)?.name
    return t(owner && isMySide(owner.token) ? 'cardRoom.partner' : 'practiceCards.sayTurn', { play: top })
  })

  const ending = computed((): RoundEnding => {
    const { result = '', mine = 'lose' } = room.outcome.value ?? {}
    const how = (round.value && game.tell(round.value, nameOf, result)) ?? say('over')
    return {
      title: t(mine === 'draw' ? 'cardRoom.drawn' : `practiceCards.${mine === 'win' ? 'won' : 'lost'}`),
      message: GIVEN_UP.includes(result) ? sayGivenUp(mine === 'win') : say(`${mine}Message`, { how }),
      lost: mine === 'lose',
      // Everybody goes their way: it begins with the ways to a table.
      again: say('again'),
      other: '',
      onward: '',
    }
  })

  /** Why nobody played to the end, where that is known: the member slept, or others left. */
  function sayGivenUp(won: boolean): string {
    const { resigned, my_player } = state.value
    if (won) return say('rivalLeft')
    const why = resigned === my_player ? 'slept' : game.isPartner ? 'partnerLeft' : 'otherLeft'
    return (room.hasResigned.value || !resigned ? '' : say(why)) + say('gaveUp')
  }

  /** A friend who opens the shared page sits down at once. */
  const share = computed((): Partial<SharedCard> => {
    const code = state.value.room_code ?? ''
    if (phase.value !== 'waiting') return {}
    return {
      shareTitle: say('shareTitle', { game: game.name(), code }),
      promo: say('sharePromo', { code }),
      note: say(game.seats > 3 ? 'shareNoteForFour' : 'shareNote'),
      query: `room_code=${code}`,
    }
  })

  /** Drawn anew only when somebody has played. */
  const look = computed((): RoomLook => {
    if (!round.value) return EMPTY
    const { rivals, ...ownSide } = game.look(round.value, nameOf)
    return {
      ...EMPTY,
      ...ownSide,
      rivals: rivals.map((rival) => {
        const seat = Number(rival.id)
        return { ...rival, left: leftAt(seat), name: nameOf(seat), person: personAt(seat) }
      }),
    }
  })
  const figures = computed(() => [
    ...(turnLeft.value === undefined
      ? []
      : [
          {
            label: say('turn'),
            value: t('gameKit.seconds', { n: turnLeft.value }),
            isShort: isMyTurn.value && turnLeft.value <= SHORT_SECONDS,
          },
        ]),
    ...(round.value ? (game.figures?.(round.value) ?? []) : []),
    { label: t('practiceCards.hand'), value: look.value.hand.length },
  ])

  return computed(() => ({
    ...look.value,
    title: game.name(),
    note: say('online'),
    figures: figures.value,
    said: speech.value,
    keys: turnKeys(isMyTurn.value, leads.value, isStuck.value).filter(({ id }) => id !== 'hint'),
    ending: ending.value,
    share: share.value,
  }))
}

/**
 * A game of cards against members, as `CardRound` shows it in place of the round on this phone. Games differ by a table, which
 * names what the rules know:
 *   const isOnline = ref(false)
 *   const room = useCardRoom(PAODEKUAI_ROOM, { isOnline, alone })      alone(): nobody wants to play, so the computer does
 *   <CardRound :game="withRoom(local, room, isOnline)" :room="room" … />
 */
import { computed, ref, shallowRef, type Ref } from 'vue'
import type { CardTable, RoomState } from '@/api/modules/game-room'
import { useFleeting } from '@/composables/useFleeting'
import { useGameRoom } from '@/composables/useGameRoom'
import { showToast } from '@/utils/dialog'
import { playErrorCue } from '@/utils/game-sound'
import { t } from '@/utils/i18n'
import type { Figure, RoundEnding } from '../../types'
import { turnKeys } from '../turn-keys'
import type { CardRival, TableCard } from '../types'
import { turnTable, type TurnedTable } from './turn-table'
import './texts'

export interface CardRoomGame<Table extends CardTable, Round> {
  code: string
  name: () => string
  seats: number
  /** The table as the rules know it. Of other hands, only the number of cards is true. */
  read: (table: Table, turned: TurnedTable) => Round
  /** How it looks, with the members' names. */
  look: (
    round: Round,
    nameOf: (seat: number) => string,
  ) => { hand: TableCard[]; rivals: CardRival[]; beat: { words: string; cards?: TableCard[] }; role?: string; crowned?: boolean }
  /** What chosen cards are called, and whether they may be laid now. */
  judge: (round: Round, cards: string[]) => { name: string; isHigher: boolean } | undefined
  /** Nothing in the member's hand beats what lies there. */
  isStuck: (round: Round) => boolean
  /** Whether another seat is on the member's side. */
  isPartner?: (round: Round, seat: number) => boolean
  /** How it went, once it is over. */
  tell: (round: Round, won: boolean, nameOf: (seat: number) => string) => string
  figures?: (round: Round) => Figure[]
}

interface Ways {
  /** The page's mode, as it is chosen before a round. */
  isOnline: Ref<boolean>
  alone: () => void
}

/** The last seconds of a turn are red. */
const SHORT_SECONDS = 10
const MOVES = { play: 1, pass: 2 }

export function useCardRoom<Table extends CardTable, Round>(game: CardRoomGame<Table, Round>, { isOnline, alone }: Ways) {
  const table = shallowRef<Table>()
  const chosen = ref<string[]>([])
  const notice = useFleeting<{ key: string }>(1800)
  let seen: number | undefined

  const room = useGameRoom(game.code, {
    keepsSeat: true,
    wish: () => ({ seat_count: game.seats }),
    say: (event) => t(`cardRoom.${event}`, { n: game.seats - 1, all: game.seats }),
    begin() {
      table.value = undefined
      chosen.value = []
      notice.clear()
    },
    apply(answer: Partial<RoomState> & { board_state?: Table; table?: Table }) {
      const next = answer.board_state ?? answer.table
      // Mostly nothing has changed in a second.
      if (!next || (table.value && answer.last_seq !== undefined && answer.last_seq === seen)) return false
      seen = answer.last_seq
      // The hand is smaller, and no move is on its way: the clock has played.
      const [before, after] = [table.value, next.history.find(({ seat }) => seat === next.my_seat_index)]
      if (before?.turn === next.my_seat && after && !room.moving.value && next.turn !== next.my_seat && !next.completed) tell('missed')
      table.value = next
      const held = chosen.value.filter((card) => next.my_hand.includes(card))
      if (held.length < chosen.value.length) chosen.value = held
      return next.completed === true
    },
    isMySide: (token) => seatOf(token) >= 0 && isMySide(seatOf(token)),
    alone(reason) {
      isOnline.value = false
      showToast(reason)
      alone()
    },
  })
  const tell = (key: string) => notice.show({ key: `cardRoom.${key}` })

  // ── who sits where: the member on seat 0 ──
  const turned = computed(() => table.value && turnTable(table.value))
  const round = computed(() => turned.value && game.read(table.value!, turned.value))
  const seatOf = (token: string) => turned.value?.tokens.indexOf(token) ?? -1
  const isMySide = (seat: number) => !seat || (!!round.value && !!game.isPartner?.(round.value, seat))
  const personAt = (seat: number) => room.room.value.seats?.find(({ token }) => token === turned.value?.tokens[seat])
  const nameOf = (seat: number) => (seat ? (personAt(seat)?.nickname ?? '') : t('practiceCards.you'))

  const { isMyTurn, phase, turnLeft } = room
  const leads = computed(() => !table.value?.previous_play)
  const isStuck = computed(() => isMyTurn.value && !leads.value && !!round.value && game.isStuck(round.value))
  const isMeeting = computed(() => phase.value === 'waiting' || phase.value === 'matching')

  // ── the member's keys ──
  function refuse(key: string) {
    notice.show({ key: `practiceCards.${key}` })
    playErrorCue()
  }
  function play() {
    if (!isMyTurn.value) return refuse('notYourTurn')
    if (!chosen.value.length) return refuse('chooseFirst')
    const found = game.judge(round.value!, chosen.value)
    if (!found?.isHigher) return refuse(found ? 'tooSmall' : 'noPlay')
    const places = table.value!.my_hand.map((card, place) => (chosen.value.includes(card) ? 2 ** place : 0))
    notice.clear()
    void room.move(
      MOVES.play,
      places.reduce((sum, bit) => sum + bit, 0),
    )
  }
  function pass() {
    if (!isMyTurn.value) return refuse('notYourTurn')
    if (leads.value) return refuse('mustLead')
    notice.clear()
    void room.move(MOVES.pass, 0)
  }

  // ── words ──
  const said = computed(() => {
    const missing = (room.room.value.seat_count ?? game.seats) - (room.room.value.seats?.length ?? 1)
    if (phase.value === 'waiting') return t('cardRoom.waiting', { n: missing })
    if (phase.value === 'matching') return t('cardRoom.matching')
    if (room.isCutOff.value && phase.value === 'playing') return t('gameRoom.cutOff')
    if (!round.value || !table.value || phase.value === 'ended') return t('practiceCards.sayOver')
    if (!table.value.my_hand.length) return t('practiceCards.sayOut')
    if (chosen.value.length) {
      const found = game.judge(round.value, chosen.value)
      return found ? t(`practiceCards.${found.isHigher ? 'good' : 'small'}`, { play: found.name }) : t('practiceCards.noPlay')
    }
    if (!isMyTurn.value) return t('practiceCards.sayWait', { name: nameOf(seatOf(table.value.turn)) })
    if (leads.value) return t('practiceCards.sayLead')
    if (isStuck.value) return t('practiceCards.stuck')
    return t(isMySide(turned.value!.at(table.value.table_owner)) ? 'practiceCards.sayPartner' : 'practiceCards.sayTurn')
  })

  const ending = computed((): RoundEnding => {
    const { result, mine = 'lose' } = room.outcome.value ?? {}
    const { resigned, my_player } = room.room.value
    const gaveUp = room.hasResigned.value ? 'resigned' : resigned === my_player ? 'slept' : mine === 'win' ? 'rivalLeft' : 'partnerLeft'
    const how = result === 'resign' ? t(`cardRoom.${gaveUp}`) : round.value ? game.tell(round.value, mine === 'win', nameOf) : ''
    return {
      title: t(mine === 'draw' ? 'cardRoom.drawn' : `practiceCards.${mine === 'win' ? 'won' : 'lost'}`),
      message: t('cardRoom.countsNowhere', { how }),
      lost: mine === 'lose',
      other: '',
      onward: '',
    }
  })

  /** A friend who opens the shared page sits down at once. */
  const share = computed((): Partial<SharedCard> => {
    const code = room.room.value.room_code ?? ''
    if (phase.value !== 'waiting') return {}
    return {
      shareTitle: t('cardRoom.shareTitle', { game: game.name(), code }),
      promo: t('cardRoom.sharePromo', { code }),
      note: t('cardRoom.shareNote', { all: game.seats }),
      query: `room_code=${code}`,
    }
  })

  /** What `CardRound` shows in place of its own, as long as there is a room. */
  const view = computed(() => {
    const look = round.value && game.look(round.value, nameOf)
    return {
      hand: [],
      beat: { words: '' },
      role: undefined,
      crowned: false,
      ...look,
      rivals: (look?.rivals ?? []).map((rival) => {
        const person = personAt(Number(rival.id))
        return { ...rival, person: person ?? {}, name: person?.nickname ?? rival.name }
      }),
      note: t('cardRoom.online'),
      figures: [
        {
          label: t('cardRoom.turn'),
          value: t('gameKit.seconds', { n: turnLeft.value }),
          isShort: isMyTurn.value && turnLeft.value <= SHORT_SECONDS,
        },
        ...(round.value ? (game.figures?.(round.value) ?? []) : []),
        { label: t('practiceCards.hand'), value: table.value?.my_hand.length ?? 0 },
      ],
      said: said.value,
      keys: turnKeys(isMyTurn.value, leads.value, isStuck.value).filter(({ id }) => id !== 'hint'),
      ending: ending.value,
      title: game.name(),
      share: share.value,
    }
  })

  return {
    ...room,
    isOnline,
    isMeeting,
    seats: game.seats,
    round,
    chosen,
    notice: notice.shown,
    view,
    press: (id: string) => (id === 'play' ? play() : pass()),
  }
}
export type CardRoom = Omit<ReturnType<typeof useCardRoom>, 'round'>

/** What stands around the table: the choice before a round, what the duck says, the keys, and how the last card tells of it. */
import { computed } from 'vue'
import { sayWaiting } from '@/components/game/cards/room/useRoomView'
import type { CardKey } from '@/components/game/cards/types'
import { clockText } from '@/composables/useGameClock'
import { handValue } from '@/game-kit/rules/blackjack/hand'
import { ACTIONS, activeHand, seatOutcome } from '@/game-kit/rules/blackjack/round'
import { BLACKJACK_SCENES, sceneById, type BlackjackScene } from '@/game-kit/rules/blackjack/scenes'
import { t, textsOf } from '@/utils/i18n'
import { dealerView, gainText, seatsView } from './table'
import type { useBlackjack } from './useBlackjack'
import './texts'

const say = textsOf('blackjackPage')

/**
 * A scene without a word here fails the type check. The setup also adds "Note" to these keys, as
 * in "sceneRookieNote", so each needs a second text.
 */
const SCENE_WORDS = {
  rookie: 'sceneRookie',
  pro: 'scenePro',
  master: 'sceneMaster',
} as const satisfies Record<BlackjackScene['id'], string>
/**
 * Found by seat minus one, as the member has seat 0 at their own table. Three rivals fill the four
 * seats that can be chosen at most; a fifth seat would find no entry and throw.
 */
const RIVALS = [
  { name: 'fox', icon: 'fox' },
  { name: 'panda', icon: 'panda' },
  { name: 'rabbit', icon: 'zodiac_rabbit' },
] as const
/** The last seconds of a turn are red. */
const SHORT_SECONDS = 10

/**
 * All that is returned is computed from the refs of the game, and nothing is written back to it.
 * As computed values run only when read, some may name others that are declared further down.
 */
export function useBlackjackWords(game: ReturnType<typeof useBlackjack>) {
  const { mode, scene, ownTable, shared, inRoom, phase, table, mySeat, revealed, isOver, legal } = game
  const { price, elapsed } = ownTable
  const { room, turnLeft, isCutOff } = shared

  const setup = computed(() => {
    const isAlone = mode.value === 'pve'
    // A price of 0 means a round for fun: the note says so, the levels name a stake instead of an
    // entry, and the start key gets no text of its own.
    return {
      say: say('say'),
      title: say('pickScene'),
      note: say(!isAlone ? 'forPoints' : price.value ? `${SCENE_WORDS[scene.value.id]}Note` : 'forFun'),
      levels: BLACKJACK_SCENES.map(({ id, icon, entryEgg }) => ({
        id,
        icon,
        name: say(SCENE_WORDS[id]),
        facts: [say(isAlone && price.value ? 'entryFmt' : 'stakeFmt', { n: entryEgg })],
      })),
      start: !isAlone ? t('cardRoom.match') : price.value ? say('startFor', { n: price.value }) : '',
    }
  })
  /** Which table others have opened is known only once cards are dealt. */
  const note = computed(() =>
    shared.isMeeting.value ? t('cardRoom.online') : say(SCENE_WORDS[sceneById(table.value?.sceneId ?? scene.value.id).id]),
  )

  // ── who sits there ──
  const people = computed(() =>
    (table.value?.seats ?? []).map(({ uid }, seat) => {
      // The member has to be sorted out first, or seat 0 would look for a rival at -1.
      if (seat === mySeat.value) return { name: say('you') }
      if (!inRoom.value) return { icon: RIVALS[seat - 1]!.icon, name: say(RIVALS[seat - 1]!.name) }
      const person = room.value.seats?.find(({ token }) => token === uid)
      // A missing person counts as gone only if the list knows the member's own uid, which shows
      // that its tokens and the uids of the round match. Otherwise the seat just gets its number,
      // from 1 on.
      const isGone = !person && room.value.seats?.some(({ token }) => token === mine.value?.uid)
      return { person: person ?? {}, name: person?.nickname || say(isGone ? 'gone' : 'seatNo', { n: seat + 1 }) }
    }),
  )
  const dealer = computed(() => table.value && dealerView(table.value, revealed.value))
  const seats = computed(() => (table.value ? seatsView(table.value, people.value, isOver.value) : []))
  const mine = computed(() => table.value?.seats[mySeat.value])
  // When no hand is active, a negative index is raised to 0 and the first hand counts.
  const ownTotal = computed(() => (mine.value ? handValue(mine.value.hands[Math.max(0, activeHand(mine.value))]!).total : 0))
  const ownResult = computed(() => table.value?.result?.seats[mySeat.value])
  // Stands at "push" until there is a result, so that the texts built from it have a valid key at
  // any time.
  const outcome = computed(() => (ownResult.value ? seatOutcome(table.value!, mySeat.value) : 'push'))

  /** At a table with others, no round follows this one. */
  const isLast = computed(() => inRoom.value && isOver.value && shared.hasEnded.value)
  // A bet of 0, as in a round for nothing, leaves the stake out. After it comes the time played at
  // the member's own table, or the time left in a room.
  const figures = computed(() => {
    const bet = mine.value?.bet
    const stake = bet ? [{ label: say('stake'), value: say('points', { n: bet }) }] : []
    if (!inRoom.value) return [...stake, { label: say('time'), value: clockText(elapsed.value) }]
    // Compared with undefined, as 0 seconds left is a value to show.
    if (isLast.value || turnLeft.value === undefined) return stake
    const timeLeft = {
      value: t('gameKit.seconds', { n: turnLeft.value }),
      isShort: legal.value.length > 0 && turnLeft.value <= SHORT_SECONDS,
    }
    return [...stake, { label: say(table.value?.phase === 'settled' ? 'nextRound' : 'turn'), ...timeLeft }]
  })

  // ── what is said ──
  const speech = computed(() => {
    // The order matters: a room without cards comes first, then a lost connection, then the end,
    // and only then the turn.
    if (shared.phase.value === 'waiting') return sayWaiting(room.value, game.seatCount.value)
    if (shared.phase.value === 'matching') return t('cardRoom.matching')
    if (inRoom.value && isCutOff.value) return t('gameRoom.cutOff')
    if (isOver.value) {
      if (!inRoom.value) return say('sayOver')
      // A table that closed in the middle of a round has no result for anyone.
      if (!ownResult.value) return t('cardRoom.over')
      const how = say(`${outcome.value}Title`)
      return mine.value?.bet ? say('sayNext', { how, gain: say('points', { n: gainText(ownResult.value.delta) }) }) : how
    }
    // Settled but not yet over means that the dealer is still laying cards. A turn below 0 has to
    // stop here too, as the next line looks up a person by it.
    if (!table.value || table.value.phase === 'settled' || table.value.turnSeat < 0) return say('sayDealer')
    if (!legal.value.length) return say('sayWait', { name: people.value[table.value.turnSeat]!.name })
    const n = ownTotal.value
    // 21 is full, 17 to 20 is good, and 12 to 16 is the open case. Below 12 no single card can go
    // over 21, as it adds ten at most.
    return say(n === 21 ? 'sayFull' : n >= 17 ? 'sayGood' : n < 12 ? 'saySafe' : 'sayBegin', { n })
  })

  /** The gold key is what most people would do now. */
  const keys = computed((): CardKey[] => {
    if (isLast.value) return [{ id: 'again', name: t('gameKit.again'), gold: true }]
    const usual = ownTotal.value < 17 ? 'hit' : 'stand'
    // Reversed on a copy: the place of an action in ACTIONS is what a room's move sends, so
    // turning the list itself around would send the wrong ones. Keys that aren't allowed stay in
    // their place, switched off.
    return [...ACTIONS].reverse().map((id) => ({ id, name: say(id), off: !legal.value.includes(id), gold: id === usual }))
  })

  const ending = computed(() => {
    const { delta = 0 } = ownResult.value ?? {}
    // Only a blackjack and a draw have icons of their own; the other outcomes, lost ones included,
    // fall back to the trophy. The delta is 0 while there is no result.
    return {
      title: say(`${outcome.value}Title`),
      message: say(`${outcome.value}Say`),
      icon: { blackjack: 'crown', push: 'handshake' }[outcome.value as string] ?? 'trophy',
      lost: outcome.value === 'lose' || outcome.value === 'bust',
      figures: [
        // Each hand of a split pair counts.
        { label: say('you'), value: mine.value?.hands.map((hand) => handValue(hand).total).join(' / ') ?? 0 },
        { label: say('dealer'), value: dealer.value?.total ?? 0 },
        ...(mine.value?.bet ? [{ label: say('gain'), value: say('points', { n: gainText(delta) }) }] : []),
      ],
      again: price.value ? say('againFor', { n: price.value }) : undefined,
      other: say('otherTable'),
    }
  })
  // A draw isn't lost, so the duck cheers for it as well.
  const duck = computed(() => (isOver.value && phase.value !== 'setup' && !ending.value.lost ? 'duck_cheer' : 'duck_wave'))

  /** Whoever opens the shared card of a table that waits sits down at it. */
  const share = computed(() =>
    shared.phase.value === 'waiting'
      ? { promo: t('cardRoom.sharePromo', { code: room.value.room_code ?? '' }), query: `room_code=${room.value.room_code}` }
      : { promo: say('sharePromo'), query: '' },
  )

  return { setup, note, figures, dealer, seats, speech, keys, ending, duck, share }
}

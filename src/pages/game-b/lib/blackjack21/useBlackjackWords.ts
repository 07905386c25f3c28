/** What stands around the table: the choice before a round, what the duck says, the keys, and how the last card tells of it. */
import { computed } from 'vue'
import type { CardKey } from '@/components/game/cards/types'
import { handValue } from '@/utils/game-rules/blackjack/hand'
import { ACTIONS, activeHand, seatOutcome } from '@/utils/game-rules/blackjack/round'
import { BLACKJACK_SCENES, type BlackjackScene } from '@/utils/game-rules/blackjack/scenes'
import { textsOf } from '@/utils/i18n'
import { dealerView, gainText, seatsView } from './table'
import type { useBlackjack } from './useBlackjack'
import './texts'

const say = textsOf('blackjackPage')

export const SCENE_WORDS: Record<BlackjackScene['id'], string> = { rookie: 'sceneRookie', pro: 'scenePro', master: 'sceneMaster' }
const RIVALS = [
  { name: 'fox', icon: 'fox' },
  { name: 'panda', icon: 'panda' },
  { name: 'rabbit', icon: 'zodiac_rabbit' },
]

export function useBlackjackWords({ phase, scene, price, paid, table, revealed, legal }: ReturnType<typeof useBlackjack>) {
  const setup = computed(() => ({
    say: say('say'),
    title: say('pickScene'),
    note: say(price.value ? `${SCENE_WORDS[scene.value.id]}Note` : 'forFun'),
    levels: BLACKJACK_SCENES.map(({ id, icon, entryEgg }) => ({
      id,
      icon,
      name: say(SCENE_WORDS[id]),
      facts: [say('entryFmt', { n: entryEgg })],
    })),
    start: price.value ? say('startFor', { n: price.value }) : '',
  }))

  const isOver = computed(() => phase.value === 'over')
  const people = computed(() => [{ name: say('you') }, ...RIVALS.map(({ name, icon }) => ({ name: say(name), icon }))])
  const dealer = computed(() => table.value && dealerView(table.value, revealed.value))
  const seats = computed(() => (table.value ? seatsView(table.value, people.value, isOver.value) : []))
  const ownTotal = computed(() => {
    const seat = table.value?.seats[0]
    return seat ? handValue(seat.hands[Math.max(0, activeHand(seat))]!).total : 0
  })

  const said = computed(() => {
    if (isOver.value) return say('sayOver')
    if (!table.value || table.value.phase === 'settled') return say('sayDealer')
    if (!legal.value.length) return say('sayWait', { name: people.value[table.value.turnSeat]!.name })
    const n = ownTotal.value
    return say(n === 21 ? 'sayFull' : n >= 17 ? 'sayGood' : n < 12 ? 'saySafe' : 'sayBegin', { n })
  })

  /** The gold key is what most people would do now. */
  const keys = computed((): CardKey[] => {
    const usual = ownTotal.value < 17 ? 'hit' : 'stand'
    return [...ACTIONS].reverse().map((id) => ({ id, name: say(id), off: !legal.value.includes(id), gold: id === usual }))
  })

  const ending = computed(() => {
    const own = table.value?.result?.seats[0]
    const outcome = own ? seatOutcome(own) : 'push'
    return {
      title: say(`${outcome}Title`),
      message: say(paid.value || !own || own.delta < 0 ? `${outcome}Say` : 'freeSay'),
      icon: { blackjack: 'crown', push: 'handshake' }[outcome as string] ?? 'trophy',
      lost: outcome === 'lose' || outcome === 'bust',
      figures: [
        { label: say('you'), value: ownTotal.value },
        { label: say('dealer'), value: dealer.value?.total ?? 0 },
        { label: say('gain'), value: say('points', { n: gainText(own?.delta ?? 0) }) },
      ],
      again: price.value ? say('againFor', { n: price.value }) : undefined,
      other: say('otherTable'),
    }
  })

  return { setup, dealer, seats, said, keys, ending }
}

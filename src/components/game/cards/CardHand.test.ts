import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import CardHand from './CardHand.vue'
import { HAND, handPlaces } from './rows'

it('takes two quick taps on a card for one, but hears one on the card beside it, however near', async () => {
  const cards = Array.from({ length: HAND.oneRow }, (_, i) => ({ id: `card${i}`, suit: 'spade', rank: '7' }) as const)
  const hand = mount(CardHand, { props: { cards }, attachTo: document.body })
  const edge = uni.upx2px(handPlaces(cards.length)[8]!.x)
  for (const clientX of [edge - 3, edge - 1, edge + 3, edge + 1]) {
    for (const type of ['pointerdown', 'pointerup'])
      hand.element.dispatchEvent(new PointerEvent(type, { pointerId: 1, clientX, clientY: 20, bubbles: true }))
    await hand.vm.$nextTick()
  }
  expect(hand.emitted('update:chosen')!.at(-1)).toEqual([['card7', 'card8']])
})

/** What the cards say together. */
import { inOwnLanguage } from '@/components/game/fortune/own-words'
import { CHINESE, getLocale, textsOf } from '@/utils/i18n'
import type { TarotCard } from '@/game-kit/rules/tarot'
import type { DrawnCard } from './rules'

const say = textsOf('tarotPage')

export const nameOf = ({ name, english }: Pick<TarotCard, 'name' | 'english'>) => (getLocale() === CHINESE ? name : english)
export const describe = (card: DrawnCard) => inOwnLanguage(card[card.orientation])
export const sideOf = ({ orientation }: Pick<DrawnCard, 'orientation'>) =>
  say(orientation === 'upright' ? 'orientationUpright' : 'orientationReversed')

export function sayOverall(cards: readonly DrawnCard[]): string {
  const cardWords = cards.map((card) => ({ position: say(card.position), name: nameOf(card), keywords: inOwnLanguage(card.keywords) }))
  const [first, second, third] = cardWords
  if (!first) return ''
  if (!second || !third) return say('overallOne', { ...first, side: sideOf(cards[0]!), description: describe(cards[0]!) })
  const numbered = Object.fromEntries(
    [first, second, third].flatMap((card, i) => Object.entries(card).map(([name, text]) => [`${name}${i + 1}`, text])),
  )
  return say('overallThree', numbered)
}

import type { PlayingCard } from '@/game-kit/rules/cards'
import { t } from '@/utils/i18n'
import type { CardMarks } from './types'
import './texts'

const SIGNS = { spade: '♠', heart: '♥', diamond: '♦', club: '♣', '': '' }

/** A card in words, such as "♥Q", for those who hear it and where there is no room for a picture. */
export function cardName(card?: PlayingCard & CardMarks): string {
  if (!card) return t('playCard.back')
  const mark = card.wild ? t('playCard.wild') : card.level ? t('playCard.level') : ''
  return mark + (card.joker ? t(`playCard.${card.joker}Name`) : `${SIGNS[card.suit]}${card.rank}`)
}

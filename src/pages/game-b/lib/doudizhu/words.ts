/** Cards and plays as the table shows and names them. */
import { cardName } from '@/components/game/cards/card-name'
import type { TableCard } from '@/components/game/cards/types'
import { makeJokerCard, parsePlayingCard } from '@/game-kit/rules/cards'
import { isJoker, type ComboType } from '@/game-kit/rules/doudizhu/combos'
import { t } from '@/utils/i18n'
import { joined } from '@/utils/tables'

export const tableCard = (card: string): TableCard => ({
  id: card,
  ...(isJoker(card) ? makeJokerCard(card === 'rj' ? 'big' : 'small') : parsePlayingCard(card)),
})

const rankLabel = (card: string): string => (isJoker(card) ? cardName(tableCard(card)) : tableCard(card).rank)
export const sayCards = (cards: string[]): string => cards.map(rankLabel).join(' ')

/** "trio_single" is called `comboTrioSingle`. */
export const comboLabelKey = (type: ComboType) => `combo${joined(type)}` as const
export const sayCombo = (type: ComboType): string => t(`doudizhuPage.${comboLabelKey(type)}`)

/** The next to play sits on the right. */
export const seatName = (seat: number): string => t(`doudizhuPage.${(['seatYou', 'seatRight', 'seatLeft'] as const)[seat]!}`)

/** Where the pictures of the cards lie. */
import type { TarotCard } from '@/game-kit/rules/tarot'
import { ZODIAC_ANIMALS } from '@/game-kit/birthday/zodiac'
import { siteRoot } from '@/utils/server-address'

const PINYIN = 'shu niu hu tu long she ma yang hou ji gou zhu'.split(' ')

/** Without an animal the card's back. */
export function zodiacCardArt(animal: string): string {
  const name = PINYIN[ZODIAC_ANIMALS.findIndex((one) => one === animal)] ?? 'back'
  return `${siteRoot}/uploads/fortune_cards/zodiac_${name}.png`
}

export const tarotCardArt = ({ id, art }: Pick<TarotCard, 'id' | 'art'>): string =>
  `${siteRoot}/uploads/tarot_major_tg/major_${String(id).padStart(2, '0')}_${art}.png`

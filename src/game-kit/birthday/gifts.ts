/** What a birthday brings in a reading, in Chinese and English. Plain data, which the server reads too: both know a thing by its Chinese name. */
import { normalizeBirthday, zodiacFromBirthday, ZODIAC_ANIMALS } from './zodiac'

export type Names = Readonly<Record<string, string>>

export const BIRTHDAY_ELEMENTS: Names = { 木: 'Wood', 火: 'Fire', 土: 'Earth', 金: 'Metal', 水: 'Water' }

export const BIRTHDAY_STONES: Names = {
  紫水晶: 'Amethyst',
  黄水晶: 'Citrine',
  月光石: 'Moonstone',
  红宝石: 'Ruby',
  蓝宝石: 'Sapphire',
  翡翠: 'Jade',
  钻石: 'Diamond',
  珍珠: 'Pearl',
  玛瑙: 'Agate',
  虎眼石: "Tiger's eye",
}

export const BIRTHDAY_FLOWERS: Names = {
  玫瑰: 'Rose',
  向日葵: 'Sunflower',
  百合: 'Lily',
  樱花: 'Cherry blossom',
  牡丹: 'Peony',
  莲花: 'Lotus',
  薰衣草: 'Lavender',
  兰花: 'Orchid',
  桃花: 'Peach blossom',
  梅花: 'Plum blossom',
}

export const BIRTHDAY_TITLES: Names = {
  阳光之子: 'child of sunshine',
  月光精灵: 'moonlight sprite',
  星辰使者: 'envoy of the stars',
  大地守护者: 'keeper of the earth',
  春风少年: 'breeze of spring',
  夏日之星: 'star of summer',
  秋月仙子: 'fairy of the autumn moon',
  冬日暖阳: 'winter sun',
}

export const BIRTHDAY_COLOURS: Names = {
  红: '#F44336',
  橙: '#FF9800',
  黄: '#FFD700',
  绿: '#4CAF50',
  青: '#009688',
  蓝: '#2196F3',
  紫: '#9C27B0',
  金: '#D4AF37',
  白: '#FFFFFF',
}

const BY_STEM = ['金', '金', '水', '水', '木', '木', '火', '火', '土', '土']

/** The element of the year of birth, which begins with spring: two years each, in turn. */
export function elementOf(birthday: string): string {
  const year = Number(normalizeBirthday(birthday).slice(0, 4))
  const isBeforeSpring = ZODIAC_ANIMALS[(((year - 4) % 12) + 12) % 12] !== zodiacFromBirthday(birthday)
  return BY_STEM[(isBeforeSpring ? year + 9 : year) % 10]!
}

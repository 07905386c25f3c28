/**
 * Games in which luck or the stars decide, by their codes. They bring no eggs by score and stand on no board, and no figure there
 * is too good to be true. Plain data, which the server reads too.
 */
export const GAMES_BY_CHANCE: ReadonlySet<string> = new Set([
  'lucky_wheel',
  'guaguale',
  'slot_machine',
  'blind_box',
  'birthday_gift',
  'daily_sign',
  'fortune_today',
  'fortune_box',
  'daily_tarot',
  'zodiac_tarot',
  'bazi',
  'couple_match',
  'compatibility',
])

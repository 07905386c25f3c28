/** Pairs of characters that look almost the same, the easiest first, and how they differ. */
import { type TextPair, type TextKey } from '@/utils/i18n'

type Tier = 1 | 2 | 3
export interface IdiomLookalike {
  id: string
  base: string
  odd: string
  tier: Tier
  /** The key of one sentence on how the two differ. */
  note: TextKey
}

/** The character that fills the grid, the one that hides in it, and what the second has. */
const ROWS: [pair: string, tier: Tier, ...note: TextPair][] = [
  ['大太', 1, '“太”下面多一点', '太 has a dot below'],
  ['日目', 1, '“目”里多一横', '目 has one more line inside'],
  ['木本', 1, '“本”下面多一横', '本 has a short line below'],
  ['口回', 1, '“回”里还有个小口', '回 has a box inside'],
  ['王玉', 1, '“玉”多一点', '玉 has a dot'],
  ['白百', 1, '“百”上面是一横', '百 has a long line on top'],
  ['了子', 1, '“子”中间多一横', '子 has a line across'],
  ['小少', 1, '“少”下面多一撇', '少 has a long stroke below'],
  ['月用', 1, '“用”中间多一竖', '用 has a line down the middle'],
  ['大犬', 2, '“犬”右上角多一点', '犬 has a dot at the top right'],
  ['人入', 2, '“入”的右边一笔更高', 'In 入 the right stroke stands higher'],
  ['牛午', 2, '“午”的竖不出头', 'In 午 the upright ends at the line'],
  ['鸟乌', 2, '“乌”里没有点', '乌 has no dot inside'],
  ['今令', 2, '“令”下面多一点', '令 has one more dot below'],
  ['休体', 2, '“体”右下多一横', '体 has a short line at the foot'],
  ['天夫', 2, '“夫”上面出头', '夫 sticks out on top'],
  ['刀力', 2, '“力”上面出头', '力 sticks out on top'],
  ['万方', 2, '“方”上面多一点', '方 has a dot on top'],
  ['矢失', 2, '“失”上面出头', '失 sticks out on top'],
  ['我找', 2, '“找”左边是提手', 'In 找 the two halves stand apart'],
  ['师帅', 2, '“帅”右上没有横', '帅 has no line on top'],
  ['免兔', 2, '“兔”多一点', '兔 has a dot'],
  ['老考', 2, '“考”下面像数字 5', 'The foot of 考 looks like a 5'],
  ['晴睛', 2, '“睛”左边是目', '睛 has 目 on its left'],
  ['候侯', 2, '“侯”中间没有短竖', '侯 has no short upright in the middle'],
  ['拔拨', 2, '“拨”右边是发', '拨 has 发 on its right'],
  ['王主', 2, '“主”上面多一点', '主 has a dot on top'],
  ['厂广', 2, '“广”上面多一点', '广 has a dot on top'],
  ['甲由', 2, '“由”上面出头', '由 sticks out on top'],
  ['折拆', 2, '“拆”右边多一点', '拆 has a dot on its right'],
  ['土士', 3, '“士”上面的横更长', 'In 士 the upper line is the longer one'],
  ['未末', 3, '“末”上面的横更长', 'In 末 the upper line is the longer one'],
  ['己已', 3, '“已”的左边高出半截', '已 is half closed on its left'],
  ['戊戌', 3, '“戌”里多一短横', '戌 has a short line inside'],
  ['茶荼', 3, '“荼”中间多一横', '荼 has one more line'],
  ['日曰', 3, '“曰”更宽更扁', '曰 is wider'],
]

const idOf = (index: number) => `s${String(index + 1).padStart(2, '0')}`

export const IDIOM_CHAIN_LOOKALIKES: readonly IdiomLookalike[] = ROWS.map(([pair, tier], index) => ({
  id: idOf(index),
  base: pair[0]!,
  odd: pair[1]!,
  tier,
  note: `idiomLookalikes.${idOf(index)}` as TextKey,
}))

export const LOOKALIKE_TEXTS = Object.fromEntries(ROWS.map(([, , ...note], index) => [idOf(index), note]))

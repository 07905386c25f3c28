/** How two names go together: always the same for the same two, whoever comes first. */
import { hashText, seededRandom } from './random'
import type { Twin } from './tarot'

/** From the score on that stands before each. */
export const COUPLE_MATCH_DESCRIPTIONS: readonly [from: number, words: Twin][] = [
  [80, ['天作之合！你们的匹配度非常高，是上天注定的缘分。', 'Made for each other! You match as if the stars had arranged it.']],
  [65, ['有缘千里来相会，你们之间存在着很好的化学反应。', 'You would find each other from anywhere: there is real chemistry here.']],
  [55, ['需要互相理解和支持，通过沟通可以建立很好的关系。', 'With some patience and a lot of talking, this becomes something good.']],
  [0, ['缘分尚浅，但仍有很多美好的可能性等待探索。', 'You are only at the beginning, and there is a lot to find out.']],
]
export const coupleDescription = (score: number): Twin => COUPLE_MATCH_DESCRIPTIONS.find(([from]) => score >= from)![1]

export function matchCouple(one: string, other: string) {
  const random = seededRandom(hashText([one.trim(), other.trim()].sort().join('\n')), 1)
  const from = (least: number, span: number) => least + Math.floor(random() * span)
  const score = from(55, 40)
  return { score, love: from(60, 30), personality: from(60, 30), values: from(60, 30), communication: from(60, 30) }
}

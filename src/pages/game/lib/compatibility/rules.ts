/** What chance says of two people. It knows neither their names nor their birthdays. */
import type { Random } from '@/game-kit/rules/random'

/** By the score from which each begins. The Chinese name is the one that records and styles know. */
const LEVELS = [
  { from: 90, level: '天作之合', levelClass: 'level-perfect' },
  { from: 80, level: '非常契合', levelClass: 'level-great' },
  { from: 70, level: '不错的一对', levelClass: 'level-good' },
  { from: 0, level: '普通朋友', levelClass: 'level-normal' },
] as const
export const levelOf = (score: number) => LEVELS.find(({ from }) => score >= from)!

/** Each lies up to `span` above the score, or below it. */
const DIMENSIONS = [
  { name: '性格匹配', iconKey: 'theater', span: 10 },
  { name: '情感共鸣', iconKey: 'hearts_ring', span: 15 },
  { name: '价值观', iconKey: 'target', span: -10 },
  { name: '生活习惯', iconKey: 'house', span: 20, less: 10 },
  { name: '未来发展', iconKey: 'glow_star', span: 10 },
] as const

export interface Compatibility {
  score: number
  level: (typeof LEVELS)[number]['level']
  levelClass: (typeof LEVELS)[number]['levelClass']
  dimensions: { name: (typeof DIMENSIONS)[number]['name']; iconKey: string; score: number }[]
}

export function drawCompatibility(random: Random): Compatibility {
  const score = Math.floor(40 * random()) + 60
  const { level, levelClass } = levelOf(score)
  return {
    score,
    level,
    levelClass,
    dimensions: DIMENSIONS.map(({ name, iconKey, span, ...more }) => ({
      name,
      iconKey,
      score: Math.min(100, score - ('less' in more ? more.less : 0) + Math.sign(span) * Math.floor(Math.abs(span) * random())),
    })),
  }
}

/** The seed of a dealt board: a number as it stands, any other text by its hash. */
import { hashText } from '@/game-kit/rules/random'

export function seedFrom(seed: string | number): number {
  const number = Number(seed)
  return Number.isFinite(number) ? number >>> 0 : hashText(String(seed))
}

/** Twenty points for five attributes, before a duck is born. */
import { ATTRIBUTES, type Attribute, type Attributes } from './life-types'

const POINTS = 20
const LEAST = 1
const MOST = 10

export const evenPoints = (): Attributes => Object.fromEntries(ATTRIBUTES.map((name) => [name, POINTS / ATTRIBUTES.length])) as Attributes

export const pointsLeft = (points: Attributes): number => POINTS - ATTRIBUTES.reduce((sum, name) => sum + points[name], 0)

/** Why an attribute can't change so. */
export function pointObstacle(points: Attributes, name: Attribute, by: number): 'noPoints' | 'mostPoints' | 'leastPoints' | undefined {
  if (points[name] + by > MOST) return 'mostPoints'
  if (points[name] + by < LEAST) return 'leastPoints'
  return by > pointsLeft(points) ? 'noPoints' : undefined
}

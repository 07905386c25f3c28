/**
 * Round bodies that meet each other, posts, boxes and lines. A game says how much they bounce and how far apart they are pushed:
 *   const touch = meetCircle(ball, bumper)
 *   if (touch && bounceOff(ball, touch, { bounce: 0.9, push: 0.08 })) …       it came towards it, and was turned
 *   if (bouncePair(one, other, { bounce: 0.95 })) …                             two of the same weight
 */
export interface Circle {
  x: number
  y: number
  radius: number
}
export interface MovingCircle extends Circle {
  vx: number
  vy: number
}
interface Place {
  x: number
  y: number
}

/** From what was touched towards the circle, and how deep it lies in it. */
export interface Touch {
  nx: number
  ny: number
  depth: number
}
interface Bounce {
  /** What is left of the speed: 1 loses nothing. */
  bounce: number
  /** Moved so much further apart than needed. */
  push?: number
}

const TINY = 0.00001

function meetPoint({ x, y, radius }: Circle, point: Place, reach = 0): Touch | undefined {
  const [dx, dy] = [x - point.x, y - point.y]
  const far = Math.hypot(dx, dy)
  if (far >= radius + reach) return undefined
  // Whoever lies right in the middle leaves upwards.
  return far < TINY ? { nx: 0, ny: -1, depth: radius + reach } : { nx: dx / far, ny: dy / far, depth: radius + reach - far }
}

export const meetCircle = (circle: Circle, post: Circle) => meetPoint(circle, post, post.radius)

/** `share` tells how far along the line the two met, from 0 to 1. */
export function meetLine(circle: Circle, from: Place, to: Place, halfWidth = 0): (Touch & { share: number }) | undefined {
  const [dx, dy] = [to.x - from.x, to.y - from.y]
  const along = ((circle.x - from.x) * dx + (circle.y - from.y) * dy) / (dx * dx + dy * dy || 1)
  const share = Math.min(1, Math.max(0, along))
  const touch = meetPoint(circle, { x: from.x + dx * share, y: from.y + dy * share }, halfWidth)
  return touch && { ...touch, share }
}

/** A box is given by its upper left corner. A circle whose middle lies within it leaves by the nearest side. */
export function meetBox(circle: Circle, box: { x: number; y: number; width: number; height: number }): Touch | undefined {
  const [right, bottom] = [box.x + box.width, box.y + box.height]
  const nearest = { x: Math.min(right, Math.max(box.x, circle.x)), y: Math.min(bottom, Math.max(box.y, circle.y)) }
  if (nearest.x !== circle.x || nearest.y !== circle.y) return meetPoint(circle, nearest)
  const ways: Touch[] = [
    { nx: 0, ny: -1, depth: circle.y - box.y },
    { nx: 0, ny: 1, depth: bottom - circle.y },
    { nx: -1, ny: 0, depth: circle.x - box.x },
    { nx: 1, ny: 0, depth: right - circle.x },
  ]
  const way = ways.reduce((least, next) => (next.depth < least.depth ? next : least))
  return { ...way, depth: way.depth + circle.radius }
}

/** Puts it beside what stands there, and turns it back. Answers how fast it came, and 0 when it was leaving already. */
export function bounceOff(circle: MovingCircle, { nx, ny, depth }: Touch, { bounce, push = 0 }: Bounce): number {
  circle.x += nx * (depth + push)
  circle.y += ny * (depth + push)
  const speed = circle.vx * nx + circle.vy * ny
  if (speed >= 0) return 0
  circle.vx -= (1 + bounce) * speed * nx
  circle.vy -= (1 + bounce) * speed * ny
  return -speed
}

/** Two of the same weight: both are moved apart, and share their speed. The answer is as with `bounceOff`; nothing when they don't touch. */
export function bouncePair(one: MovingCircle, other: MovingCircle, { bounce, push = 0 }: Bounce): number {
  const touch = meetCircle(other, one)
  if (!touch) return 0
  const { nx, ny, depth } = touch
  const half = (depth + push) / 2
  one.x -= nx * half
  one.y -= ny * half
  other.x += nx * half
  other.y += ny * half
  const speed = (other.vx - one.vx) * nx + (other.vy - one.vy) * ny
  if (speed >= 0) return 0
  const shared = ((1 + bounce) * -speed) / 2
  one.vx -= shared * nx
  one.vy -= shared * ny
  other.vx += shared * nx
  other.vy += shared * ny
  return -speed
}

/** Never faster than that. */
export function holdSpeed(circle: MovingCircle, most: number): void {
  const speed = Math.hypot(circle.vx, circle.vy)
  if (speed <= most) return
  circle.vx *= most / speed
  circle.vy *= most / speed
}

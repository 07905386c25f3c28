/** The red packets of a round: where each falls, how fast, and what it is worth. Lengths are in rpx. */
export const ROUND_SECONDS = 60
/** A packet sets out so often. */
export const EVERY_MS = 800
/** From above the play area to below it. */
const WAY = 700
const TICK_SECONDS = 0.03

export interface RainPacket {
  id: number
  x: number
  value: number
  type: 'gold' | 'normal'
  /** How long it falls. */
  seconds: number
}

export function rainPacket(id: number, random = Math.random): RainPacket {
  const isGold = random() < 0.1
  const x = 50 + 550 * random()
  const value = isGold ? 50 : 10 + Math.floor(20 * random())
  const perTick = 2 + 3 * random()
  return { id, x, value, type: isGold ? 'gold' : 'normal', seconds: (WAY / perTick) * TICK_SECONDS }
}

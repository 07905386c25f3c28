/** How far a merchant has come. */
import type { Brand } from '../brands/brands'

/** From how many fans on a brand has the level of that number. */
export const LEVELS = [
  { name: '普通商家', fans: 0 },
  { name: '青铜商家', fans: 1000 },
  { name: '黄金商家', fans: 5000 },
  { name: '铂金商家', fans: 20_000 },
  { name: '钻石商家', fans: 50_000 },
  { name: '皇冠商家', fans: 100_000 },
]
export const levelOf = ({ fans }: Brand) => LEVELS.filter((level) => fans >= level.fans).length - 1

export const merchantLevel = (brand: Brand) => LEVELS[levelOf(brand)]!

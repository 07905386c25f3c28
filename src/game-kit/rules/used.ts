/** Games in which one tries things out pay in full only whoever has used enough of what there is. The server names the rule. */
import { numberOf } from '@/utils/fields'

export interface UsedRule {
  /** What the round tells of it, such as "material_kinds". */
  figure: string
  /** As much as brings the whole sum. */
  all: number
  /** What counts as used from the start. */
  free?: number
}

/** The part of the sum that such a round brings. */
export const partUsed = (rule: UsedRule | undefined, used: unknown): number =>
  rule ? Math.min(1, ((rule.free ?? 0) + Math.max(0, numberOf(used))) / rule.all) : 1

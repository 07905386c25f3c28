/** How well the computer plays. The hands of endgames are the same for all. */
export const TIERS = [
  {
    id: 'novice',
    name: 'tierNovice',
    note: 'tierNoviceNote',
    icon: 'smile',
    color: '#42C7A5',
    blunder: 0.34,
    think_ms: 620,
    bid_threshold: 8.5,
    coefficient: 1,
  },
  {
    id: 'advanced',
    name: 'tierAdvanced',
    note: 'tierAdvancedNote',
    icon: 'target',
    color: '#F0B64A',
    blunder: 0.18,
    think_ms: 460,
    bid_threshold: 10.5,
    coefficient: 1.4,
  },
  {
    id: 'master',
    name: 'tierMaster',
    note: 'tierMasterNote',
    icon: 'crown',
    color: '#F87171',
    blunder: 0.06,
    think_ms: 340,
    bid_threshold: 12.5,
    coefficient: 1.8,
  },
] as const

/**
 * Derived from the constant list, so a tier added there joins the type by itself.
 */
export type DoudizhuTier = (typeof TIERS)[number]
/**
 * An unknown id falls back to the first tier, novice, so callers can read think_ms or coefficient
 * without a check; a score is then multiplied by 1.
 */
export const tierById = (id: string): DoudizhuTier => TIERS.find((tier) => tier.id === id) ?? TIERS[0]

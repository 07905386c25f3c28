/** What the idle duck can have and reach. Eggs are laid in parts, so all of them are counted with decimals. */
import { type TextKey, type KeyPart, type TextKeys } from '@/utils/i18n'
import type { MascotIcon } from '@/game-kit/icons/names'

export const IDLE_DUCK_RULES = {
  /** At level 1, without assistants. */
  baseEggPerSecond: 0.05,
  offlineEggPerHour: 2,
  offlineMaxHours: 8,
  /** Eggs that one claim takes. */
  singleClaimEggCap: 50,
  dailyPointCap: 400,
  eggToPointRatio: 1,
  /** Each further step costs twice as much. */
  upgradeCostCurve: [20, 40, 80, 160, 320],
  upgradeProductionGrowth: 1.25,
  assistantCostMultiplier: 2,
  maxLevel: 10,
  /** Shorter absences are credited in full. */
  offlineThresholdSeconds: 120,
} as const

export interface Assistant {
  id: string
  icon: MascotIcon
  multiplier: number
  name_key: TextKey
  note_key: TextKey
}
const assistant = (id: string, icon: MascotIcon, multiplier: number, name: KeyPart<'idleDuckPage', 'assistant', 'Note'>): Assistant => ({
  id,
  icon,
  multiplier,
  name_key: `idleDuckPage.assistant${name}`,
  note_key: `idleDuckPage.assistant${name}Note`,
})
export const IDLE_ASSISTANTS = [
  assistant('feed_trough', 'basket', 1.15, 'Feed'),
  assistant('heat_lamp', 'lantern', 1.2, 'Lamp'),
  assistant('music_box', 'horn', 1.25, 'Music'),
  assistant('pond_pump', 'refresh', 1.3, 'Pump'),
  assistant('duck_nanny', 'handshake', 1.4, 'Nanny'),
]

export type IdleMetric =
  'claims' | 'upgrades' | 'unlocks' | 'idle_seconds' | 'lifetime_eggs' | 'lifetime_claims' | 'lifetime_upgrades' | 'level' | 'assistants'

export interface IdleGoal {
  id: string
  icon: MascotIcon
  metric: IdleMetric
  target: number
  reward_eggs: number
  label_key: TextKey
}
const goal = (
  id: string,
  icon: MascotIcon,
  metric: IdleMetric,
  target: number,
  reward_eggs: number,
  label: TextKeys['idleDuckPage'],
): IdleGoal => ({
  id,
  icon,
  metric,
  target,
  reward_eggs,
  label_key: `idleDuckPage.${label}`,
})
/** They begin anew each day. */
export const IDLE_DAILY_TASKS = [
  goal('claim_once', 'egg', 'claims', 1, 8, 'taskClaimOnce'),
  goal('upgrade_once', 'chart', 'upgrades', 1, 12, 'taskUpgradeOnce'),
  goal('unlock_once', 'handshake', 'unlocks', 1, 20, 'taskUnlockOnce'),
  goal('idle_180s', 'full_moon', 'idle_seconds', 180, 6, 'taskIdle3min'),
]
/** Once for all. */
export const IDLE_ACHIEVEMENTS = [
  goal('produce_100', 'ticket', 'lifetime_eggs', 100, 10, 'achProduce100'),
  goal('level_3', 'climb', 'level', 3, 15, 'achLevel3'),
  goal('all_assistants', 'handshake', 'assistants', 5, 25, 'achAllAssistants'),
  goal('claim_10', 'coin_bag', 'lifetime_claims', 10, 15, 'achClaim10'),
  goal('upgrade_8', 'rocket', 'lifetime_upgrades', 8, 20, 'achUpgrade8'),
]

/** What is kept of all lives on the device. */
import { recordOf } from '@/utils/fields'
import { ENDINGS } from './endings'

export const LIFE_SAVE_KEY = 'duck_life_save_v1'

const named = (kind: string, names: string): ReadonlySet<string> => new Set(names.split(' ').map((name) => `${kind}_${name}`))

export const ENDING_IDS: ReadonlySet<string> = new Set(ENDINGS.map(({ id }) => id))
export const ACHIEVEMENT_IDS = named(
  'ach',
  'first_run ten_runs age_78 age_82 money_100k attrs_8x3 mood_full first_rare half_endings all_endings',
)
export const TALENT_IDS = named(
  'talent',
  'pretty memory ironbone spoon chosen scholar social frugal late_bloom comeback revive finance iron_stomach romantic tough ' +
    'pond_noble lucky_star artisan wanderer second_spring',
)

/** For `readSave`: only what is known is taken over, and each only once. */
export function cleanLifeSave(raw: unknown) {
  const save = recordOf(raw)
  const known = (name: string, ids: ReadonlySet<string>) => {
    const list = save[name]
    return [...new Set(Array.isArray(list) ? (list as string[]) : [])].filter((id) => ids.has(id))
  }
  const count = (name: string) => (Number.isFinite(save[name]) ? Math.max(0, Math.floor(save[name] as number)) : 0)
  return {
    version: 1,
    runs: count('runs'),
    unlockedEndings: known('unlockedEndings', ENDING_IDS),
    achievements: known('achievements', ACHIEVEMENT_IDS),
    talentsUsed: known('talentsUsed', TALENT_IDS),
    bestAge: count('bestAge'),
    bestMoney: count('bestMoney'),
    bestScore: count('bestScore'),
    updatedAt: count('updatedAt'),
  }
}
export type LifeSave = ReturnType<typeof cleanLifeSave>

/** What is kept of all lives on the device. */
import type { KeyPart } from '@/utils/i18n'
import { recordOf } from '@/utils/fields'
import { writeSave } from '@/game-kit/save'
import { ENDINGS } from './endings'
import { ATTRIBUTES, type LifeState } from './life-types'
import { TALENTS } from './talents'

export const LIFE_SAVE_KEY = 'duck_life_save_v1'

/**
 * Each metric needs a value in `reached` of `recordLifeEnd`; its Record type makes the compiler
 * ask for one when a name is added here.
 */
type Metric = 'runs' | 'bestAge' | 'bestMoney' | 'attrsAtEight' | 'mood' | 'rareEndings' | 'endingCount'

/**
 * `KeyPart` ties the name to the page's texts, and `as const` keeps the id and both keys as exact
 * literal types instead of plain strings. The id is what a save stores, so renaming an achievement
 * makes `cleanLifeSave` drop it from older saves.
 */
const goal = (name: KeyPart<'duckLifePage', 'ach_', '_desc'>, icon: string, metric: Metric, least: number) => ({
  id: `ach_${name}` as const,
  icon,
  metric,
  goal: least,
  nameKey: `duckLifePage.ach_${name}_name` as const,
  descKey: `duckLifePage.ach_${name}_desc` as const,
})
/**
 * A goal is met at its number or above. The two `endingCount` goals are fixed numbers and don't
 * follow the length of `ENDINGS`.
 */
export const ACHIEVEMENTS = [
  goal('first_run', 'egg', 'runs', 1),
  goal('ten_runs', 'footprints', 'runs', 10),
  goal('age_78', 'full_moon', 'bestAge', 78),
  goal('age_82', 'tower', 'bestAge', 82),
  goal('money_100k', 'coin_bag', 'bestMoney', 100_000),
  goal('attrs_8x3', 'rainbow', 'attrsAtEight', 3),
  goal('mood_full', 'smile', 'mood', 100),
  goal('first_rare', 'gem', 'rareEndings', 1),
  goal('half_endings', 'medal_silver', 'endingCount', 12),
  goal('all_endings', 'medal_bronze', 'endingCount', 24),
] as const

/**
 * The sets are built once, when the module loads, and decide which ids survive in `cleanLifeSave`.
 * An id taken out of its table disappears from a save the next time that save is cleaned.
 */
const idsOf = (table: readonly { id: string }[]): ReadonlySet<string> => new Set(table.map(({ id }) => id))
export const ENDING_IDS = idsOf(ENDINGS)
export const ACHIEVEMENT_IDS = idsOf(ACHIEVEMENTS)
export const TALENT_IDS = idsOf(TALENTS)

/** For `readSave`: only what is known is taken over, and each only once. */
export function cleanLifeSave(raw: unknown) {
  const save = recordOf(raw)
  const knownIds = (name: string, ids: ReadonlySet<string>) => {
    const list = save[name]
    // The cast is for the compiler only. Entries that are not strings fall out in the filter,
    // since no set holds them. The Set keeps the order in which ids first came.
    return [...new Set(Array.isArray(list) ? (list as string[]) : [])].filter((id) => ids.has(id))
  }
  // `Number.isFinite` converts nothing, so the text '12' counts as 0, just like a missing field,
  // NaN or Infinity.
  const count = (name: string) => (Number.isFinite(save[name]) ? Math.max(0, Math.floor(save[name] as number)) : 0)
  // The result is built anew field by field, so unknown fields are left behind and the version is
  // 1 whatever the input said.
  return {
    version: 1,
    runs: count('runs'),
    unlockedEndings: knownIds('unlockedEndings', ENDING_IDS),
    achievements: knownIds('achievements', ACHIEVEMENT_IDS),
    talentsUsed: knownIds('talentsUsed', TALENT_IDS),
    bestAge: count('bestAge'),
    bestMoney: count('bestMoney'),
    bestScore: count('bestScore'),
    updatedAt: count('updatedAt'),
  }
}
/**
 * Taken from the function's result, so a new field has to be added only there.
 */
export type LifeSave = ReturnType<typeof cleanLifeSave>

/** Enters a life that has ended, and tells what is new by it. */
export function recordLifeEnd(before: LifeSave, life: LifeState, score: number) {
  // Cleaning also copies: the lists are new arrays, so the pushes below leave `before` as it was.
  // Each call counts one more run, so a life must be entered only once. Nothing is written to the
  // device here; that is left to `persistLifeSave`.
  const save = cleanLifeSave(before)
  // A life with an unknown ending id is entered as end_plain, the same fallback that
  // `chooseEnding` uses.
  const ending = ENDINGS.find(({ id }) => id === life.endingId) ?? ENDINGS.find(({ id }) => id === 'end_plain')!
  // This must be asked before the push below, after which the ending would no longer look new.
  const isNewEnding = !save.unlockedEndings.includes(ending.id)
  if (isNewEnding) save.unlockedEndings.push(ending.id)
  // Pushed without a check: the cleaning at the end drops a repeated talent or an id that is not
  // in `TALENTS`.
  save.talentsUsed.push(life.talentId)
  save.runs++
  save.bestAge = Math.max(save.bestAge, Math.floor(life.age))
  // The stored best is at least 0, so a life that ends in debt leaves it unchanged.
  save.bestMoney = Math.max(save.bestMoney, Math.floor(life.money))
  save.bestScore = Math.max(save.bestScore, Math.floor(score))

  // Worked out after the updates above, so this life already counts: with 9 runs before, `runs` is
  // 10 here and ten_runs is reached. `mood` and `attrsAtEight` look at this life alone, and at its
  // peaks, so a value that fell again before the end still counts. The others span all lives.
  const reached: Record<Metric, number> = {
    runs: save.runs,
    bestAge: save.bestAge,
    bestMoney: save.bestMoney,
    mood: life.peakMood,
    attrsAtEight: ATTRIBUTES.filter((name) => life.peakAttrs[name] >= 8).length,
    rareEndings: ENDINGS.filter(({ id, tier }) => tier === 'rare' && save.unlockedEndings.includes(id)).length,
    endingCount: save.unlockedEndings.length,
  }
  // Achievements already in the save are left out, so each is announced once, even though its goal
  // stays met in later lives.
  const newAchievements = ACHIEVEMENTS.filter(
    ({ id, metric, goal: least }) => !save.achievements.includes(id) && reached[metric] >= least,
  ).map(({ id }) => id)
  save.achievements.push(...newAchievements)
  // `updatedAt` still has its old value here, as only `persistLifeSave` sets it.
  return { save: cleanLifeSave(save), ending, isNewEnding, newEndings: isNewEnding ? [ending.id] : [], newAchievements }
}

export function persistLifeSave(save: LifeSave, now: number): LifeSave {
  // The time is set after the cleaning and so replaces the old one. The returned object is the one
  // handed to `writeSave`, so a caller can go on with it as the current save.
  const written = { ...cleanLifeSave(save), updatedAt: now }
  writeSave(LIFE_SAVE_KEY, written)
  return written
}

/** The difficulties of duck werewolf, the characters of its ducks, and who sits where. */
import { type TextKey, type KeyPart } from '@/utils/i18n'
import { capital } from '@/utils/tables'

export interface WerewolfDifficulty {
  id: string
  labelKey: TextKey
  noteKey: TextKey
  icon: string
  /** How often a good duck sees through the impostor, before its own insight, and at most. */
  observationAccuracy: number
  maxReadAccuracy: number
  /** How believable the impostor is. */
  lieQuality: number
  /** How much chance there is in a vote. */
  voteNoise: number
}

const level = (
  id: 'easy' | 'normal' | 'hard',
  icon: string,
  observationAccuracy: number,
  maxReadAccuracy: number,
  lieQuality: number,
  voteNoise: number,
): WerewolfDifficulty => {
  const labelKey = `duckWerewolfPage.difficulty${capital(id)}` as const
  return { id, labelKey, noteKey: `${labelKey}Note`, icon, observationAccuracy, maxReadAccuracy, lieQuality, voteNoise }
}

export const WEREWOLF_DIFFICULTIES: WerewolfDifficulty[] = [
  level('easy', 'shield', 0.06, 0.12, 0.28, 0.58),
  level('normal', 'think', 0.14, 0.22, 0.58, 0.3),
  level('hard', 'target', 0.24, 0.34, 0.84, 0.12),
]
export const difficultyOf = (id: unknown): WerewolfDifficulty =>
  WEREWOLF_DIFFICULTIES.find((one) => one.id === id) ?? WEREWOLF_DIFFICULTIES[1]!

export interface WerewolfPersonality {
  id: string
  name: KeyPart<'duckWerewolfPage', 'personality'>
  labelKey: TextKey
  /** Sees through the impostor more often, and votes less by chance. */
  insight: number
  /** How much its words count. */
  credibility: number
  /** How often it speaks for somebody, instead of against. */
  trustBias: number
}

const character = (name: WerewolfPersonality['name'], insight: number, credibility: number, trustBias: number): WerewolfPersonality => ({
  id: name.toLowerCase(),
  name,
  labelKey: `duckWerewolfPage.personality${name}`,
  insight,
  credibility,
  trustBias,
})

export const WEREWOLF_PERSONALITIES: WerewolfPersonality[] = [
  character('Steady', 0, 0.74, 0.16),
  character('Sharp', 0.08, 0.68, 0.08),
  character('Warm', 0.02, 0.82, 0.34),
  character('Bold', 0.04, 0.57, 0.06),
  character('Cautious', 0.05, 0.71, 0.22),
]
export const personalityOf = (id: string): WerewolfPersonality =>
  WEREWOLF_PERSONALITIES.find((one) => one.id === id) ?? WEREWOLF_PERSONALITIES[0]!

/** Each character has two ways to say either claim. */
export const WEREWOLF_SPEECH_TEMPLATES: Record<string, Record<'suspect' | 'trust', TextKey[]>> = Object.fromEntries(
  WEREWOLF_PERSONALITIES.map(({ id, name }) => {
    const key = `duckWerewolfPage.speech${name}` as const
    return [id, { suspect: [`${key}Suspect1`, `${key}Suspect2`], trust: [`${key}Trust1`, `${key}Trust2`] }]
  }),
)

/** By seat. The first one is the member's. */
export const WEREWOLF_NAME_KEYS = (['playerName', 'aiName1', 'aiName2', 'aiName3', 'aiName4', 'aiName5'] as const).map(
  (name) => `duckWerewolfPage.${name}` as const,
)
export const WEREWOLF_COLORS = ['#F3C969', '#75D6C4', '#83A7F3', '#F09A77', '#B7A0E8', '#86C86F']

export const WEREWOLF_OPTION_KEYS = {
  accuse: 'duckWerewolfPage.optionAccuse',
  support: 'duckWerewolfPage.optionSupport',
  probe: 'duckWerewolfPage.optionProbe',
  claim: 'duckWerewolfPage.optionClaim',
} as const

/** What a round may be configured with: figures under any of their names, in the record itself or in one that lies inside. */
import { parseNumber, recordOf } from '@/utils/fields'

const INSIDE = ['config', 'config_json', 'configJson', 'reward_rule', 'rewardRule']

/** The first of them that is a number. */
export function figureIn(record: unknown, names: string[]): number | undefined {
  const ownFields = recordOf(record)
  return [ownFields, ...INSIDE.map((name) => recordOf(ownFields[name]))]
    .flatMap((source) => names.map((name) => source[name]))
    .filter((value) => value !== undefined && value !== null && value !== '')
    .map(parseNumber)
    .find(Number.isFinite)
}

/** A whole number from 0 up. */
export const wholeOf = (value: unknown, otherwise = 0): number =>
  Number.isFinite(Number(value)) ? Math.max(0, Math.floor(Number(value))) : otherwise

export const seedOf = (value: unknown): number => (Number.isFinite(Number(value)) ? Math.floor(Number(value)) >>> 0 : 0) || 1

const TERMS = {
  entryCost: ['entry_cost', 'entryCost', 'cost_points'],
  dailyFreeTimes: ['daily_free_times', 'dailyFreeTimes'],
  rewardRatio: ['reward_ratio', 'rewardRatio', 'ratio'],
  dailyCap: ['daily_cap', 'dailyCap', 'daily_limit', 'dailyRewardLimit'],
}
export type RoundTerms = { [Name in keyof typeof TERMS]: number | undefined }

/** What the deployment says of price and reward. Only the server applies it. */
export function readTerms(record: unknown): RoundTerms {
  const whole = (names: string[]) => {
    const figure = figureIn(record, names)
    return figure === undefined ? undefined : wholeOf(figure)
  }
  const ratio = figureIn(record, TERMS.rewardRatio)
  return {
    entryCost: whole(TERMS.entryCost),
    dailyFreeTimes: whole(TERMS.dailyFreeTimes),
    rewardRatio: ratio === undefined ? undefined : Math.max(0, ratio),
    dailyCap: whole(TERMS.dailyCap),
  }
}

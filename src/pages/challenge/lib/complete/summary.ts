/** What is kept on the phone of the last run, for the page that follows it. */
import type { SportType, TerritoryClaim } from '@/api/modules/sport-run'
import { getStoredUserInfo } from '@/utils/auth'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'

const SUMMARY_KEY = 'sport_completion_summary'

interface Asked {
  /** The server was not reached, and can still be asked. */
  is_open?: boolean
}

export interface RunSummary {
  track_id: number
  client_track_id: string
  sport_type: SportType
  sport_label: string
  distance_km: number
  duration_s: number
  avg_speed_kmh: number
  pace_text: string
  altitude_m: number | null
  ascent_m: number
  /** 0 for a run of one's own. */
  challenge_id: number
  challenge_name: string
  territory: TerritoryClaim & Asked
  challenge: { ok: boolean; distance_km: number; score: number; integral: number; progress: object; message: string } & Asked
  /** All gold eggs. */
  total_points: number
  created_at_ms: number
  /** Whose run it was: after logging in again they can still ask for what is open. */
  member?: number
}

export function keepSummary(run: Omit<RunSummary, 'total_points'>): RunSummary {
  const summary = { ...run, total_points: run.territory.points + run.challenge.integral, member: getStoredUserInfo()?.id }
  // On a full phone the last run must not pass for this one.
  if (!writeStorageSafe(SUMMARY_KEY, summary)) removeStorageSafe(SUMMARY_KEY)
  return summary
}

/** That of another member on this phone is none of theirs. */
export function keptSummary(): RunSummary | undefined {
  const run = readStorageSafe<RunSummary | undefined>(SUMMARY_KEY, undefined)
  return [undefined, getStoredUserInfo()?.id].includes(run?.member) ? run : undefined
}

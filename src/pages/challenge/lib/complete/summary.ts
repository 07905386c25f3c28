/** What is kept on the phone of the last run, for the page that follows it. */
import type { SportType, TerritoryClaim } from '@/api/modules/sport-run'

export const SUMMARY_KEY = 'sport_completion_summary'

export interface RunSummary {
  track_id: number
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
  territory: TerritoryClaim
  challenge: { ok: boolean; distance_km: number; score: number; integral: number; progress: object; message: string }
  /** All gold eggs. */
  total_points: number
  created_at_ms: number
}

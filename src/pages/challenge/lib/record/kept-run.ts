/** A run that is being recorded is also kept on the phone: it ends when its member ends it, not with the app. */
import type { SportType } from '@/api/modules/sport-run'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import type { TrackCopy } from './useTrack'

/** Another member on this phone doesn't see where somebody went. */
const KEY = 'sport_run_open_'
registerStorageKeys({ keep: [`${KEY}*`] })

interface KeptRun {
  track: TrackCopy
  sport: SportType
  challenge: { id: number; name: string }
  /** One for a run, however often it is sent. */
  clientId: string
}

export const keepRun = (member: number, run: KeptRun) => writeStorageSafe(KEY + member, run)
export const dropRun = (member: number) => removeStorageSafe(KEY + member)
export const keptRun = (member: number) => readStorageSafe<KeptRun | undefined>(KEY + member, undefined)

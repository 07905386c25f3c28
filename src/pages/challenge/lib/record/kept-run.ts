/** A run that is being recorded is also kept on the phone: it ends when its member ends it, not with the app. */
import type { SportType } from '@/api/modules/sport-run'
import { readStorageSafe, removeStorageSafe, writeStorageSafe } from '@/utils/storage'
import { UNSENT } from '@/utils/unsent'
import type { TrackCopy } from './useTrack'

/** Another member on this phone doesn't see where somebody went. */
const KEY = UNSENT.run

interface KeptRun {
  track: TrackCopy
  sport: SportType
  challenge: { id: number; name: string }
  /** One for a run, however often it is sent. */
  clientId: string
}

/** Those that were sent or are on their way, by `clientId`: whoever has left meanwhile is not offered them again. */
const ended = new Set<string>()
export const endRun = (clientId: string) => ended.add(clientId)
/** It could not be sent, and is open as before. */
export const reopenRun = (clientId: string) => ended.delete(clientId)

const read = (member: number) => readStorageSafe<KeptRun | undefined>(KEY + member, undefined)
export const keepRun = (member: number, run: KeptRun) => void (!ended.has(run.clientId) && writeStorageSafe(KEY + member, run))
/** Another one may have begun since. */
export const dropRun = (member: number, clientId: string) => void (read(member)?.clientId === clientId && removeStorageSafe(KEY + member))
export function keptRun(member: number): KeptRun | undefined {
  const run = read(member)
  return run && !ended.has(run.clientId) ? run : undefined
}

/**
 * What a game keeps on the device: best scores, levels reached. Write after a change, never in a frame.
 *   const best = readSave('tidy_master_best_v1', (save) => ({ score: countIn(save, 'score') }))
 *   writeSave('tidy_master_best_v1', { score: 300 })
 */
import { recordOf, type PlainRecord } from '@/utils/fields'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'

/** `clean` takes out each field and checks it: what was stored may be old or damaged, or not there at all. */
export const readSave = <Save,>(key: string, clean: (save: PlainRecord) => Save): Save => clean(recordOf(readStorageSafe<unknown>(key, '')))

export const writeSave = (key: string, save: object): void => void writeStorageSafe(key, JSON.stringify(save))

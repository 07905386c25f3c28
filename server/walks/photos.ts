/** Earlier footprints from photos: where and when they were taken is read, and nothing else of them is kept. */
import type { FootprintImportItem } from '@/api/modules/footprint'
import { wgs84ToGcj02 } from '@/utils/location/coordinates'
import { defineFamily, type Database, type RowOf } from '../family'
import { defineVisits } from '../year/annual-report'
import type { PhotoPlace } from '../sent-file-reader'
import { DAY, momentOf, timeText } from '../time'
import { cityAt } from '../places/city-at'
import { quarterAt, quarterBy } from '../places/places'

export type Photo = RowOf<typeof TABLES, 'footprint_photo'>

/** Cameras write "2026:05:01 09:30:00", without a zone. 0 when they wrote no time, or one that is still to come. */
function takenAt({ taken }: PhotoPlace, now: number): number {
  const [, day, time] = /^(\d{4}:\d\d:\d\d) (\d\d:\d\d:\d\d)/.exec(taken) ?? []
  const at = day ? momentOf(`${day.replaceAll(':', '-')} ${time}`) : 0
  return at > 0 && at <= now ? at : 0
}

const itemOf = ({ id, city, zone_key, taken_at }: Photo): FootprintImportItem => ({
  id,
  city,
  zone_key,
  zone_name: zone_key && quarterBy(zone_key).name,
  taken_at: taken_at ? timeText(taken_at) : '',
})

/** Waits for the member's word, and is forgotten after a day without it. */
export function previewPhoto(db: Database, memberId: number, photo: PhotoPlace | undefined, now: number) {
  if (!photo) return { summary: { parsed: 0, skipped: 1, duplicated: 0 }, items: [] }
  const { latitude, longitude } = wgs84ToGcj02(photo)
  const place = { memberId, latitude, longitude, taken_at: takenAt(photo, now) }
  const find = () =>
    db.one<Photo>(
      'SELECT * FROM footprint_photo WHERE member_id = :memberId AND taken_at = :taken_at AND latitude = :latitude AND longitude = :longitude',
      place,
    )
  const formerPhoto = find()
  if (formerPhoto?.is_saved) return { summary: { parsed: 0, skipped: 0, duplicated: 1 }, items: [] }
  if (!formerPhoto) {
    const quarter = quarterAt(place)
    const city = quarter?.city ?? cityAt(place)
    const { taken_at } = place
    db.insert('footprint_photo', {
      member_id: memberId,
      taken_at,
      latitude,
      longitude,
      city,
      zone_key: quarter?.zone_key ?? '',
      is_saved: 0,
      created_at: now,
    })
  }
  return { summary: { parsed: 1, skipped: 0, duplicated: 0 }, items: [itemOf(find()!)] }
}

const summaryOf = (photos: Photo[]) => {
  const count = (field: 'city' | 'zone_key') => new Set(photos.map((photo) => photo[field]).filter(Boolean)).size
  return { points: photos.length, cities: count('city'), zones: count('zone_key') }
}

export const savedPhotos = (db: Database, memberId: number) =>
  summaryOf(db.all<Photo>('SELECT * FROM footprint_photo WHERE member_id = :memberId AND is_saved = 1', { memberId }))

/** Only what the member's own photos showed, whatever a call says about it. */
export function savePhotos(db: Database, memberId: number, ids: number[]) {
  const photos = db.transaction(() =>
    [...new Set(ids)].flatMap((id) =>
      db.all<Photo>('UPDATE footprint_photo SET is_saved = 1 WHERE id = :id AND member_id = :memberId AND is_saved = 0 RETURNING *', {
        id,
        memberId,
      }),
    ),
  )
  const { cities, zones } = summaryOf(photos)
  return { saved: photos.length, summary: { cities, zones } }
}

defineVisits((db, year) =>
  db.all(
    `SELECT 'photo' AS kind, taken_at AS at, city, latitude, longitude FROM footprint_photo
    WHERE member_id = :memberId AND is_saved = 1 AND taken_at >= :from AND taken_at < :until`,
    year,
  ),
)

const TABLES = `
  CREATE TABLE footprint_photo (
    id INTEGER PRIMARY KEY AUTOINCREMENT, member_id INTEGER NOT NULL, taken_at INTEGER NOT NULL, latitude REAL NOT NULL,
    longitude REAL NOT NULL, city TEXT NOT NULL, zone_key TEXT NOT NULL, is_saved INTEGER NOT NULL, created_at INTEGER NOT NULL,
    UNIQUE (member_id, taken_at, latitude, longitude))`

export default defineFamily({
  tables: TABLES,
  personal: { footprint_photo: 'delete' },
  passTime: (db, now) => void db.run('DELETE FROM footprint_photo WHERE is_saved = 0 AND created_at < :before', { before: now - DAY }),
})

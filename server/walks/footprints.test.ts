/*
 * Checks what the server makes of a member's walks: photos read for place and time, spots that
 * were lit, and the figures and timeline built from both. A photo takes two calls: the preview
 * reads it and hands out a batch number with items, and the confirmation saves those of them that
 * the server knows. The tests share one server but mostly log in as different members, since the
 * figures are totals over all that a member has done.
 */
import sharp from 'sharp'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { balanceOf } from '../eggs/ledger'
import { NEWCOMER, PLAIN_MEMBER, POTTERY_ADMIN, POTTERY_MANAGER, TEA_HOUSE_ANALYST } from '../samples/members'
import { momentOf } from '../time'
import { openServer, type TestServer } from '../testing'

let server: TestServer
// A fixed start, so that the photos' dates lie clearly on one side of it: April 2026 is past,
// January 2027 still to come.
beforeAll(async () => void (server = await openServer(momentOf('2026-05-01 10:00:00'))))
afterAll(() => server.close())

/** Somebody who has not walked anywhere yet. */
const MEMBER = POTTERY_ADMIN

async function photo(degrees?: [lat: number, lng: number], taken = '2026:04:05 09:30:00'): Promise<string> {
  // EXIF wants degrees, minutes and seconds as fractions, the seconds here in hundredths: 30.2576
  // becomes 30/1 15/1 2736/100, that is 30° 15' 27.36". It works for values from zero up, and the
  // references below are fixed to north and east.
  const angle = (value: number) =>
    `${Math.floor(value)}/1 ${Math.floor((value % 1) * 60)}/1 ${Math.round((((value % 1) * 60) % 1) * 6000)}/100`
  // Time and place go together: without degrees the picture carries neither.
  const place = degrees && {
    IFD2: { DateTimeOriginal: taken },
    IFD3: { GPSLatitudeRef: 'N', GPSLatitude: angle(degrees[0]), GPSLongitudeRef: 'E', GPSLongitude: angle(degrees[1]) },
  }
  const image = sharp({ create: { width: 20, height: 20, channels: 3, background: '#888' } }).jpeg()
  return (await (place ? image.withExif(place) : image).toBuffer()).toString('base64')
}

it('reads place and time from photos, keeps nothing else, and saves once what was confirmed', async () => {
  const member = server.logIn(MEMBER)
  const preview = async (file: string) => member.post('/footprint/import/preview', { file })
  // Eggs, uploads and kilometres are noted before the import, because the end of the test compares
  // them with what is there afterwards.
  const eggs = balanceOf(server.db, MEMBER)
  const files = () => server.db.value('SELECT COUNT(*) FROM upload WHERE member_id = :MEMBER', { MEMBER })
  const filesBefore = files()
  const { km_walk: walkedBefore } = (await member.get('/footprint/overview')).stats

  // By the lake, in the coordinates that satellites report.
  const lake = await photo([30.2576, 120.1587])
  const { batch_no, summary, items } = await preview(lake)
  expect(summary).toEqual({ parsed: 1, skipped: 0, duplicated: 0 })
  expect(items).toEqual([expect.objectContaining({ city: '杭州', zone_key: 'hz-lakeside', taken_at: '2026-04-05 09:30:00' })])
  // One photo without a place, one at zero and zero, and one with a latitude of 200, which doesn't
  // exist. Each is skipped without an error.
  for (const unplaced of [await photo(), await photo([0, 0]), await photo([200, 120])])
    expect((await preview(unplaced)).summary).toEqual({ parsed: 0, skipped: 1, duplicated: 0 })
  expect((await preview('bm90aGluZw==')).summary.skipped).toBe(1)
  // Dated after the server's clock, so the time is dropped while the place is kept.
  const far = await preview(await photo([23.1, 113.24], '2027:01:01 00:00:00'))
  expect(far.items[0]).toMatchObject({ city: '广州', taken_at: '' })

  // A preview alone leaves nothing on the map.
  expect((await member.get('/footprint/map')).stats.cities).toBe(0)
  // The real item twice, its id with another city, an id that was never given out, and null:
  // together they may save one visit, and the map below must still say 杭州.
  const forged = [...items, ...items, { id: items[0].id, city: '成都' }, { id: 4711 }, null]
  const saved = { saved: 1, summary: { cities: 1, zones: 1 } }
  // A batch belongs to the member who made it; with the right number and items another one saves
  // nothing.
  expect(await server.logIn(TEA_HOUSE_ANALYST).post('/footprint/import/confirm', { batch_no, items })).toMatchObject({ saved: 0 })
  const confirm = { batch_no, items: forged, idempotency_key: 'once' }
  expect(await member.post('/footprint/import/confirm', confirm)).toEqual(saved)
  // The same key repeats the first answer, saved: 1 included. Without the key, the next call shows
  // that nothing was left to save.
  expect(await member.post('/footprint/import/confirm', confirm)).toEqual(saved)
  expect(await member.post('/footprint/import/confirm', { batch_no, items })).toMatchObject({ saved: 0 })
  // A photo is recognised across batches: this preview is a new one.
  expect((await preview(lake)).summary.duplicated).toBe(1)

  const { stats, spots } = await member.get('/footprint/map')
  expect(stats).toEqual({ cities: 1, zones: 1, lights: 0, first_lights: 0 })
  expect(spots).toEqual([expect.objectContaining({ name: '湖滨', city: '杭州' })])
  const overview = await member.get('/footprint/overview')
  // An imported photo adds a city but no check-in and no distance, and as the next lines show,
  // neither eggs nor a stored file.
  expect(overview.stats).toMatchObject({ cities: 1, checkins: 0, km_walk: walkedBefore })
  expect(balanceOf(server.db, MEMBER)).toBe(eggs)
  expect(files()).toBe(filesBefore)
  // Else somebody could send photos all day long.
  expect(server.db.value('SELECT SUM(size) FROM upload_size WHERE member_id = :MEMBER', { MEMBER })).toBeGreaterThan(0)
})

it('is not kept busy for ever by a photo of endless parts', async () => {
  // The first box is 24 bytes long, as its length says. The second gives its length as 0, so a
  // reader that moves on by that number would stay on the spot.
  const endless = Buffer.from('\0\0\0\x18ftypheic\0\0\0\0mif1heic\0\0\0\0free'.padEnd(99, '\0'))
  const { summary } = await server.logIn(NEWCOMER).post('/footprint/import/preview', { file: endless.toString('base64') })
  expect(summary.skipped).toBe(1)
})

it('shows photos from anywhere on the map, each in its own city', async () => {
  const member = server.logIn(POTTERY_MANAGER)
  const names = []
  for (const place of [
    [23.03, 113.11],
    [36.06, 120.38],
    [35.68, 139.69],
    [51.51, 0.12],
  ] as const) {
    const { batch_no, items } = await member.post('/footprint/import/preview', { file: await photo([...place]) })
    names.push(items[0].city)
    await member.post('/footprint/import/confirm', { batch_no, items })
  }
  expect(names).toEqual(['佛山', '青岛', '', ''])
  const { spots, stats } = await member.get('/footprint/map')
  // Places without a city are named by their bearings, rounded to a tenth: 35.68 and 139.69 read
  // 35.7°N 139.7°E. They are missing from the count of cities below.
  expect(spots.map(({ name }: { name: string }) => name).sort()).toEqual(['35.7°N 139.7°E', '51.5°N 0.1°E', '佛山', '青岛'])
  expect(stats.cities).toBe(2)
  // From home to three places that have nothing to do with each other.
  expect((await member.get('/footprint/overview')).stats.far_trips).toBe(3)
})

it('lists under each figure what it counts', async () => {
  // The limit has to exceed the number of events, or the timeline is cut short and no longer
  // matches the figures.
  const { stats, timeline } = await server.logIn(PLAIN_MEMBER).get('/footprint/overview?limit=100')
  const listed = (type: string) => timeline.filter((event: { type: string }) => event.type === type).length
  expect([listed('visit'), listed('favorite')]).toEqual([stats.checkins, stats.favorites])
  // Without this, two empty lists would pass the comparison above.
  expect(stats.favorites).toBeGreaterThan(0)
})

it('tells what happened on the walks, the newest first, and what is still dark nearby', async () => {
  const member = server.logIn(PLAIN_MEMBER)
  const bridge = { lat: 30.3218, lng: 120.1379 }
  const near = async () => (await member.get(`/footprint/nearby-lightable?lat=${bridge.lat}&lng=${bridge.lng}&radius=1000&limit=12`)).items
  const [first] = await near()
  // Lit from the spot's own coordinates, so that distance can't be a reason to refuse.
  await member.post('/footprint/light', { spot_type: 'spot', spot_id: first.spot_id, lat: first.lat, lng: first.lng })
  expect((await near()).map(({ spot_id }: { spot_id: number }) => spot_id)).not.toContain(first.spot_id)

  const { timeline, cities, stats } = await member.get('/footprint/overview?limit=50')
  expect(timeline[0]).toMatchObject({ type: 'light', title: first.name, city: '杭州' })
  const times = timeline.map(({ created_at }: { created_at: string }) => created_at)
  // The times are texts with the year first and fixed widths, so sorting them as text sorts them
  // by time.
  expect(times).toEqual([...times].sort().reverse())
  expect(cities[0]).toMatchObject({ city: '杭州', zones_total: 9 })
  expect(stats.checkins).toBe(cities.reduce((sum: number, city: { checkins: number }) => sum + city.checkins, 0))

  const { lights, stats: counts } = await member.get('/footprint/map')
  expect(lights[0]).toMatchObject({ point_id: first.spot_id, name: first.name })
  expect(counts.lights).toBe(lights.length)
})

/** Rides that nobody takes: a phone says where it was, and how long. The steps are a shaken phone's. */
import { giveHostCode } from '../../server/members/host-accounts'
import { sealSteps } from '../../server/members/steps'
import { QUARTERS } from '../../server/places/places'
import type { Phone } from './phone'

const STEP_TASK = 36

/** Round a long, narrow block: the most ground for a way of so many kilometres. Never twice the same. */
function narrowBlock({ latitude, longitude }: { latitude: number; longitude: number }, km: number): [number, number][] {
  const start = longitude + Math.random() / 1e5
  const along = Array.from({ length: km * 5 + 1 }, (_, step) => start + step / 1000)
  const side = (north: number) => along.map((east): [number, number] => [east, north])
  return [...side(latitude), ...side(latitude + 0.0017).reverse(), [start, latitude]]
}

/** As fast as one may ride, each day in another quarter. */
async function ride(phone: Phone, challengeId: number, km: number, day: number): Promise<void> {
  const minutes = km * 1.2 + 1
  phone.wait(minutes)
  const client_track_id = `gps-${phone.server.now()}`
  const sent = { client_track_id, points: narrowBlock(QUARTERS[day % QUARTERS.length]!, km), duration_s: Math.floor(minutes * 60) }
  const { track_id } = await phone.claim('/ride/track', sent)
  await phone.claim('/territory/run', { track_id, sport_type: 'ride' })
  await phone.claim(`/challenge/${challengeId}/ride`, { client_track_id })
}

export async function doSport(phone: Phone, day: number): Promise<void> {
  for (const { id, my_join, daily_punch_limit, min_distance_km } of await phone.list('/challenge/list')) {
    if (!my_join) await phone.claim(`/challenge/${id}/join`)
    for (let i = 0; i < daily_punch_limit; i++) await ride(phone, id, Math.ceil(min_distance_km) || 1, day)
  }
  const { db, now } = phone.server
  await phone.claim('/auth/session-refresh', { code: giveHostCode(db, 'wechat', phone.number, now()), allow_unbound: 1 })
  const { encryptedData: encrypted_data, iv } = sealSteps(db, phone.number, 20_000, now())
  await phone.claim('/steps/sync', { encrypted_data, iv })
  await phone.claim(`/tasks/${STEP_TASK}/claim`)
  await phone.claim(`/tasks/${STEP_TASK}/verify`)
}

/** Each by the number that their page gives them to pass on. */
export async function compareAll(phones: Phone[]): Promise<void> {
  const numbers: number[] = []
  for (const phone of phones) numbers.push((await phone.read('/footprint/annual/pk/history')).my_user_id)
  for (const [index, phone] of phones.entries())
    for (const friend_id of numbers) if (friend_id !== numbers[index]) await phone.claim('/footprint/annual/pk', { friend_id, year: 2026 })
}

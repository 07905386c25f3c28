/** Lights up the place a member stands at, without being asked and without getting in the way. */
import { bodyOf } from '@/api/helpers'
import { footprintApi, type NearbySpot } from '@/api/modules/footprint'
import { getAccessToken } from '@/utils/auth'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import { t } from '@/utils/i18n'
import { distanceBetween, getGcj02Location, getPermissionStatus, type Position } from '@/utils/location'

const FOOTPRINT_AUTO_LIGHT_AT_KEY = 'footprint_auto_light_at'
const INTERVAL_MS = 1800000
const SAME_PLACE_M = 150
/** Two samples this far apart show that the member stays, and does not pass by. */
const SAMPLE_PAUSE_MS = 1500

export interface AutoLightOptions {
  loc?: Position | null
  radius?: number
  limit?: number
}
export interface AutoLightResult {
  nearby: number
  lit: boolean
  reward?: number
  name?: string
}

let isBusy = false
let lastCheck: { at: number; place: Position } | undefined

/** Nothing rather than a question: this runs while the member is busy with something else. */
export async function readPosition({ timeout = 8000 }: { timeout?: number } = {}): Promise<Position | undefined> {
  if ((await getPermissionStatus()).location !== 'granted') return undefined
  return getGcj02Location({ timeout }).then(
    ({ latitude, longitude, accuracy }) => ({ latitude, longitude, accuracy }),
    () => undefined,
  )
}

const sampleOf = ({ latitude, longitude, accuracy }: Position) => ({ lat: latitude, lng: longitude, accuracy })

/** Whoever stays there has been told. */
const isJustChecked = (place: Position) =>
  !!lastCheck && Date.now() - lastCheck.at < INTERVAL_MS && distanceBetween(place, lastCheck.place) < SAME_PLACE_M

async function light(place: Position) {
  const now = Date.now()
  if (now - Number(readStorageSafe(FOOTPRINT_AUTO_LIGHT_AT_KEY, 0)) < INTERVAL_MS) return undefined
  writeStorageSafe(FOOTPRINT_AUTO_LIGHT_AT_KEY, now)
  await new Promise((resolve) => setTimeout(resolve, SAMPLE_PAUSE_MS))
  const second = (await readPosition({ timeout: 6000 })) ?? place
  const answer = await footprintApi
    .lightSpotQuietly({
      spot_type: 'spot',
      spot_id: 0,
      ...sampleOf(place),
      samples: [sampleOf(place), sampleOf(second)],
      client_token: `auto:${now}`,
    })
    .catch(() => undefined)
  return answer?.ok && (answer.reward || answer.already) ? answer : undefined
}

async function lightNear({ loc, radius = 200, limit = 12 }: AutoLightOptions): Promise<AutoLightResult | null> {
  const place = loc ?? (await readPosition())
  if (!place || isJustChecked(place)) return null
  const { items = [] } = bodyOf(
    await footprintApi.getNearby({
      lat: place.latitude,
      lng: place.longitude,
      radius: Math.max(SAME_PLACE_M, radius),
      limit: Math.min(20, Math.max(1, limit)),
    }),
  )
  const candidates = items.filter(({ lighted }: NearbySpot) => !lighted)
  if (!candidates.length) return null
  lastCheck = { at: Date.now(), place }

  const toast = (title: string) => void uni.showToast({ title, icon: 'none', duration: 2600 })
  const lit = await light(place)
  if (lit?.reward) {
    const { reward, seq_no: rank, is_first: isFirst } = lit
    const name = lit.name || lit.spot_name || ''
    toast(rank === 1 || isFirst ? t('footprint.first', { name, reward }) : t('footprint.lit', { name, rank, reward }))
    return { nearby: candidates.length, lit: true, reward, name }
  }
  const [{ distance_m: distance }] = candidates as [NearbySpot]
  toast(t(distance === undefined ? 'footprint.nearby' : 'footprint.nearest', { count: candidates.length, distance }))
  return { nearby: candidates.length, lit: false }
}

/** Nothing when there is nothing to light, nobody to light it for, or anything goes wrong. */
export async function autoLightNearbyFootprint(options: AutoLightOptions = {}): Promise<AutoLightResult | null> {
  if (isBusy || !getAccessToken()) return null
  isBusy = true
  try {
    return await lightNear(options)
  } catch {
    return null
  } finally {
    isBusy = false
  }
}

/** One treasure map, or all those of a city. The server alone knows whether a point was found. */
import { computed, ref, shallowRef } from 'vue'
import { bodyOf, extractList, orMissing } from '@/api/helpers'
import {
  treasureApi,
  type TreasureBoard,
  type TreasureCard,
  type TreasureMap,
  type TreasurePoint,
  type TreasureProof,
} from '@/api/modules/treasure'
import { readOwnPlace } from '@/components/map/own-place'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { noticeDialog, showToast } from '@/utils/dialog'
import { numberIn, rowsOf } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { getLocationWithFallbacks } from '@/utils/location'
import { scanCode } from '@/utils/scan-code'
import { within } from '@/utils/within'
import { cityFor, USUAL_CITY } from '@/stores/city/city-for'
import { useLoginFirst } from '../quarters/login-first'
import './texts-treasure'

export const sayOfTreasure = textsOf('treasure')
const say = sayOfTreasure
const PATIENCE_MS = 6000

export type Way = 'scan' | 'geo'
export const waysTo = ({ unlock_type: type }: TreasurePoint): Way[] => (type === 'scan' || type === 'geo' ? [type] : ['scan', 'geo'])

const FIGURES = ['points_mine', 'points_total', 'point_reward', 'complete_reward', 'center_lat', 'center_lng'] as const
const figuresIn = <Card extends Partial<TreasureMap>>(card: Card): Card => ({
  ...card,
  ...Object.fromEntries(FIGURES.map((name) => [name, numberIn(card, name as never)])),
})
/** Nothing where the answer names no map. */
function mapIn(answer: unknown): TreasureMap | undefined {
  const map = bodyOf(answer as TreasureMap)
  if (!map.id) return undefined
  const points = rowsOf(map.points).map((point) => ({
    ...point,
    lat: numberIn(point, 'lat'),
    lng: numberIn(point, 'lng'),
    reward: numberIn(point, 'reward'),
  }))
  return { ...(figuresIn(map) as TreasureMap), points }
}

/** Nothing when the member thought better of it, or read an empty code. */
async function readCode(): Promise<TreasureProof | undefined> {
  const answer = await scanCode('treasure', { scanType: ['qrCode', 'barCode'] }).catch(() => showToast(say('cancelled')))
  const code = (answer?.result ?? '').trim()
  return code ? { qr_code: code } : undefined
}
async function readPlace(): Promise<TreasureProof | undefined> {
  const place = await readOwnPlace({ read: () => getLocationWithFallbacks({ timeout: 12_000 }), onSpot: true })
  return place && { latitude: place.lat, longitude: place.lng }
}

export function useTreasure() {
  const id = ref(0)
  const city = ref(USUAL_CITY)
  const board = shallowRef<TreasureBoard>({ list: [], total_players: 0 })
  const mayAct = useLoginFirst()

  async function readBoard(mapId: number): Promise<void> {
    const found = bodyOf(await treasureApi.getLeaderboard({ map_id: mapId, limit: 20 }).catch(() => undefined))
    board.value = { ...found, total_players: numberIn(found, 'total_players'), list: extractList(found) }
  }
  const hunt = useRecord<TreasureMap, [mapId: number]>(async (mapId) => {
    const found = mapIn(await orMissing(treasureApi.getMap(mapId)))
    if (found) void readBoard(mapId)
    return found
  })
  const list = useRecord<TreasureCard[], [city: string]>(async (of) =>
    rowsOf(extractList<TreasureCard>(await treasureApi.getMaps(of))).map(figuresIn),
  )

  const map = hunt.record
  const maps = computed(() => list.record.value ?? [])
  const state = computed(() => (id.value ? hunt.state.value : list.state.value))
  const load = () => (id.value ? hunt.open(id.value) : list.open(city.value))
  function open(query: { id?: string; city?: string }): Promise<void> {
    id.value = Number(query.id) || 0
    city.value = cityFor(query.city)
    return load()
  }
  function moveTo(next: string): Promise<void> {
    city.value = next
    return load()
  }

  /** For an answer without a word about it: then the map knows. */
  async function isUnlocked({ id: pointId }: TreasurePoint): Promise<boolean> {
    await within(PATIENCE_MS, load())
    return rowsOf(map.value?.points).some((point) => point.id === pointId && point.unlocked)
  }
  function markFound({ id: pointId }: TreasurePoint): void {
    const points = rowsOf(map.value?.points).map((point) => (point.id === pointId ? { ...point, unlocked: true } : point))
    if (map.value) map.value = { ...map.value, points, points_mine: points.filter(({ unlocked }) => unlocked).length }
  }

  /** Which point is being looked at. */
  const busyPoint = ref(0)
  const { run } = useAction(
    async (point: TreasurePoint, way: Way) => {
      busyPoint.value = point.id
      try {
        const proof = await (way === 'scan' ? readCode() : readPlace())
        if (!proof) return
        const { ok, status, message } = bodyOf(await treasureApi.unlock({ map_id: map.value!.id, point_id: point.id, ...proof }))
        const isFound = ok !== undefined || status ? ok || status === 'unlocked' : await isUnlocked(point)
        if (isFound) markFound(point)
        const verdict = isFound ? 'yes' : 'no'
        await noticeDialog({ title: say(verdict), note: message || say(`${verdict}Note`) })
      } finally {
        busyPoint.value = 0
      }
    },
    { unsaid: 'treasure.failed', afterwards: load },
  )
  const unlock = (point: TreasurePoint, way: Way) => void (!busyPoint.value && mayAct(say('login')) && run(point, way))

  return { id, city, map, maps, board, state, open, load, moveTo, busyPoint, unlock }
}

/** One place: what is known of it, the member's marks, and lighting it up by standing there. */
import type { TextKeys } from '@/utils/i18n'
import { computed, ref, shallowRef } from 'vue'
import { REFUSED } from '@/api/codes'
import { bodyOf, orMissing } from '@/api/helpers'
import { citywalkApi, type CitywalkSpotPage } from '@/api/modules/citywalk'
import { footprintApi, type SpotPointInfo } from '@/api/modules/footprint'
import { readOwnPlace } from '@/components/map/own-place'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { rowsOf } from '@/utils/fields'
import { showPlace } from '@/utils/location/place'
import { openLogin } from '@/utils/navigation'
import { useLoginFirst } from './login-first'
import { sayOfSpot as say } from './spot-facts'
import { NO_MARKS } from './useQuarter'

const VISITED: Record<string, TextKeys['citywalkSpotPage']> = { hotel: 'stayed', mall: 'shopped' }

export function useSpot() {
  const id = ref(0)
  const marks = ref({ ...NO_MARKS, target_type: 'spot' })
  const lights = shallowRef<SpotPointInfo>({ exists: false, total_users: 0, my_seq: 0, next_seq: 1 })
  /** Unknown until it was asked for. */
  const canLight = ref<boolean>()
  const mayAct = useLoginFirst()
  const { showPopup } = useRewardPopup()

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (spotId: number) => {
    const answer = await orMissing(citywalkApi.getSpot(spotId), REFUSED.notThere)
    const page = bodyOf(answer) as Partial<CitywalkSpotPage>
    if (!page.spot) return undefined
    marks.value = { ...marks.value, ...page.spot.interactions }
    return { ...page, spot: { ...page.spot, events: rowsOf(page.spot.events) } } as CitywalkSpotPage
  })
  const spot = computed(() => record.value?.spot)

  async function loadLights(): Promise<void> {
    const answer = await footprintApi.getPointInfo(id.value).catch(() => undefined)
    if (answer) lights.value = { ...lights.value, ...bodyOf(answer) }
    // Without an answer the member may try: the server decides.
    canLight.value = answer ? lights.value.exists && !lights.value.my_seq : (canLight.value ?? true)
  }

  async function open(spotId: number): Promise<void> {
    id.value = spotId
    if (!spotId) return void (state.value = 'missing')
    await load(spotId)
    if (spot.value) void loadLights()
  }

  const { busy: isLighting, run: light } = useAction(async () => {
    if (!spot.value) return
    if (!getAccessToken()) return void openLogin()
    const place = await readOwnPlace()
    if (!place) return
    const {
      already,
      is_first,
      seq_no = 0,
      reward = 0,
      capped,
      daily_limit: n = 5,
      ...lit
    } = bodyOf(await footprintApi.lightSpot({ spot_type: 'spot', spot_id: id.value, ...place }))
    const name = lit.name || spot.value.name || ''
    if (reward) showPopup(say('lightDone', { name }), reward, is_first ? say('lightFirst') : say('lightMine', { n: seq_no }))
    else showToast(already ? say('lightAlready', { name }) : capped ? say('lightCapped', { n }) : say('lightAgain'))
    await loadLights()
  })

  const visitWord = computed(() => say(VISITED[spot.value?.kind ?? ''] ?? 'went'))
  const markSpot = async (kind: 'visit' | 'like' | 'share') => {
    const answer = await citywalkApi.interactCitywalkTarget('spot', marks.value.target_id || id.value, kind)
    marks.value = { ...marks.value, ...bodyOf(answer) }
  }
  const { run: toggleVisit } = useAction(async () => {
    if (!mayAct(say('needLogin'))) return
    await markSpot('visit')
    showToast(say(marks.value.my_visit ? 'marked' : 'unmarked', { name: visitWord.value }))
  })
  const { run: toggleLike } = useAction(async () => {
    if (!mayAct(say('needLogin'))) return
    await markSpot('like')
    showToast(say(marks.value.my_like ? 'likeOn' : 'likeOff'))
  })
  /** Beside the sharing itself, of which a failure here is no part. */
  const { run: recordShare } = useAction(async () => {
    if (!id.value || !getAccessToken() || marks.value.my_share) return
    marks.value = { ...marks.value, ...bodyOf(await citywalkApi.recordShare('spot', id.value)) }
  })

  function navigate(): void {
    const { lat = 0, lng = 0, name = '', address } = spot.value ?? {}
    if (!(lat > 0 && lng > 0)) return showToast(say('noPlace'))
    const place = { name, address: record.value?.zone?.name || address || name, latitude: lat, longitude: lng, scale: 18 }
    void showPlace({ ...place, find: [address, name].filter(Boolean).join(' ') }).catch(() => {})
  }

  return {
    id,
    record,
    spot,
    state,
    open,
    reload,
    marks,
    lights,
    canLight,
    isLighting,
    light,
    visitWord,
    toggleVisit,
    toggleLike,
    recordShare,
    navigate,
  }
}

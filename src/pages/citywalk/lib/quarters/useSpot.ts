/** One place: what is known of it, the member's marks, and lighting it up by standing there. */
import { computed, ref, shallowRef } from 'vue'
import type { TextKeys } from '@/utils/i18n'
import { bodyOf, orMissing } from '@/api/helpers'
import { citywalkApi } from '@/api/modules/citywalk'
import { footprintApi, type SpotPointInfo } from '@/api/modules/footprint'
import { readOwnPlace } from '@/components/map/own-place'
import { useRewardPopup } from '@/components/reward/useRewardPopup'
import { useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { flagIn, numberIn } from '@/utils/fields'
import { showPlace } from '@/utils/location/place'
import { openLogin } from '@/utils/navigation'
import { useLoginFirst } from './login-first'
import { marksIn, NO_MARKS, turned } from './marks'
import { sayOfSpot as say, spotPageIn } from './spot-facts'

const VISITED: Record<string, TextKeys['citywalkSpotPage']> = { hotel: 'stayed', mall: 'shopped' }

export function useSpot() {
  const id = ref(0)
  const marks = ref({ ...NO_MARKS, target_type: 'spot' })
  /** Nobody says that a place is dark before the server does. */
  const lights = shallowRef<SpotPointInfo>({ exists: false, lightable: false, total_users: 0, my_seq: 0, next_seq: 1 })
  /** Unknown until it was asked for. The server decides; without a word of it the member may try. */
  const canLight = ref<boolean>()
  const mayAct = useLoginFirst()
  const { showPopup } = useRewardPopup()

  const {
    record,
    state,
    open: load,
    reload,
  } = useRecord(async (spotId: number) => {
    const page = spotPageIn(await orMissing(citywalkApi.getSpot(spotId)))
    if (page) marks.value = marksIn(page.spot.interactions, marks.value)
    return page
  })
  const spot = computed(() => record.value?.spot)

  async function loadLights(): Promise<void> {
    const answer = await footprintApi.getPointInfo(id.value).catch(() => undefined)
    const pointInfo = bodyOf(answer)
    if (answer)
      lights.value = {
        exists: !!pointInfo.exists,
        lightable: pointInfo.lightable,
        total_users: numberIn(pointInfo, 'total_users'),
        my_seq: numberIn(pointInfo, 'my_seq'),
        next_seq: numberIn(pointInfo, 'next_seq') || 1,
        capped: flagIn(pointInfo, 'capped'),
        daily_limit: numberIn(pointInfo, 'daily_limit'),
      }
    canLight.value = answer ? lights.value.lightable !== false && !lights.value.my_seq : (canLight.value ?? true)
  }

  async function open(spotId: number): Promise<void> {
    id.value = spotId
    if (!spotId) return void (state.value = 'missing')
    await load(spotId)
    if (spot.value) void loadLights()
  }

  const { busy: isLighting, run: light } = useAction(
    async () => {
      if (!spot.value) return
      if (!getAccessToken()) return void openLogin()
      const place = await readOwnPlace({ barred: say('lightBarred'), onSpot: true })
      if (!place) return
      const answer = bodyOf(await footprintApi.lightSpot({ spot_type: 'spot', spot_id: id.value, ...place }))
      const name = answer.name || spot.value.name || ''
      const reward = numberIn(answer, 'reward')
      const seq = numberIn(answer, 'seq_no') || lights.value.my_seq
      if (seq) lights.value = { ...lights.value, my_seq: seq, total_users: Math.max(lights.value.total_users, seq) }
      canLight.value = !seq
      const mine = seq ? say('lightMine', { n: seq }) : ''
      if (reward) showPopup(say('lightDone', { name }), reward, answer.is_first ? say('lightFirst') : mine)
      else if (answer.already) showToast(say('lightAlready', { name }))
      else if (answer.capped) showToast(say('lightCapped', { n: numberIn(answer, 'daily_limit') || 5 }))
      else showToast(mine || say('lightDone', { name }))
    },
    { unsaid: 'citywalkSpotPage.lightFailed', afterwards: loadLights },
  )

  const visitWord = computed(() => say(VISITED[spot.value?.kind ?? ''] ?? 'went'))
  const markSpot = async (kind: 'visit' | 'like') => {
    marks.value = turned(marks.value, kind, await citywalkApi.interactCitywalkTarget('spot', marks.value.target_id || id.value, kind))
  }
  const failing = { unsaid: 'citywalkSpotPage.markFailed' } as const
  const { run: toggleVisit } = useAction(async () => {
    if (!mayAct(say('needLogin'))) return
    await markSpot('visit')
    showToast(say(marks.value.my_visit ? 'marked' : 'unmarked', { name: visitWord.value }))
  }, failing)
  const { run: toggleLike } = useAction(async () => {
    if (!mayAct(say('needLogin'))) return
    await markSpot('like')
    showToast(say(marks.value.my_like ? 'likeOn' : 'likeOff'))
  }, failing)
  /** Beside the sharing itself, of which a failure here is no part. */
  const { run: recordShare } = useAction(async () => {
    if (!id.value || !getAccessToken() || marks.value.my_share) return
    marks.value = turned(marks.value, 'share', await citywalkApi.recordShare('spot', marks.value.target_id || id.value))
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

/** One quarter with its places, what members think of it, and the member's own marks there. */
import { ref } from 'vue'
import { bodyOf, orFailed, orMissing } from '@/api/helpers'
import { citywalkApi, type CitywalkGuide, type WalkLine, type ZoneCheckin } from '@/api/modules/citywalk'
import { readOwnPlace } from '@/components/map/own-place'
import type { Point } from '@/components/map/useTransit'
import { beside, useAction } from '@/composables/useAction'
import { useRecord } from '@/composables/useRecord'
import { getAccessToken } from '@/utils/auth'
import { showToast } from '@/utils/dialog'
import { textsOf } from '@/utils/i18n'
import { reasonOr, whileLoading } from '@/utils/request'
import { uploadImageSimple } from '@/utils/upload'
import { pickPictures } from '@/utils/upload/choose'
import { booksIn } from '../books/book-record'
import { useLoginFirst } from './login-first'
import { marksIn, NO_MARKS, turned } from './marks'
import { LINES, quarterIn } from './quarter-record'
import './texts'

const say = textsOf('citywalkDetail')

export function useQuarter() {
  const key = ref('')
  const marks = ref({ ...NO_MARKS })
  const line = ref<WalkLine>('half_day')
  const mayAct = useLoginFirst()

  const {
    record: zone,
    state,
    open: load,
    reload,
  } = useRecord(async (zoneKey: string) => {
    const quarter = quarterIn(await orMissing(orFailed(citywalkApi.getZone(zoneKey))))
    if (!quarter) return undefined
    marks.value = marksIn(quarter.interactions, marks.value)
    line.value = [line.value, ...LINES].find((name) => quarter.lines[name].points.length) ?? 'half_day'
    return quarter
  })

  const guides = ref<CitywalkGuide[]>([])
  async function loadGuides(): Promise<void> {
    const found = await citywalkApi.getCitywalkGuides({ city: zone.value?.city?.trim(), limit: 20 }).catch(() => [])
    guides.value = booksIn(found).filter(({ zone_key }) => zone_key === key.value)
  }

  /** A new day has a new check-in. */
  const { record: standing, open: loadStanding } = useRecord(async () =>
    getAccessToken() ? (bodyOf(await citywalkApi.getZoneCheckin(key.value)) as ZoneCheckin) : undefined,
  )

  async function open(zoneKey: string): Promise<void> {
    key.value = zoneKey
    if (!zoneKey) return void (state.value = 'missing')
    await load(zoneKey)
    if (!zone.value) return
    void loadGuides()
    void loadStanding()
  }

  /** `after` runs once the check-in stands. */
  const { busy: isCheckingIn, run: checkIn } = useAction(
    async (after: () => unknown) => {
      if (!mayAct(say('needLogin'))) return
      // A new day may have begun while the page lay open.
      if (standing.value?.checked_today) await loadStanding()
      if (standing.value?.checked_today) return showToast(say('checkedIn'))
      const place = await readOwnPlace({ onSpot: true })
      if (!place) return
      const { message } = bodyOf(await citywalkApi.checkInAtZone(key.value, place))
      showToast(message || say('checkinTitle'), { done: true })
      // Not every server says how the member stands.
      standing.value = { total: standing.value ? standing.value.total + 1 : 0, checked_today: true }
      beside(() => Promise.all([loadStanding(), after()]))
    },
    { unsaid: 'citywalkDetail.checkinFailed', reread: loadStanding },
  )

  const useMark = (kind: 'favorite' | 'like') =>
    useAction(
      async () => {
        if (!mayAct(say('needLoginMarks'))) return
        marks.value = turned(marks.value, kind, await citywalkApi.interactCitywalkTarget('zone', marks.value.target_id, kind))
        showToast(say(`${kind}${marks.value[`my_${kind}`] ? 'On' : 'Off'}`))
      },
      { unsaid: 'citywalkDetail.markFailed' },
    )
  const { run: toggleFavorite } = useMark('favorite')
  const { run: toggleLike } = useMark('like')

  /** Beside the sharing itself, of which a failure here is no part. */
  const { run: recordShare } = useAction(async () => {
    const { target_id, my_share } = marks.value
    if (!target_id || my_share || !getAccessToken()) return
    marks.value = turned(marks.value, 'share', await citywalkApi.recordShare('zone', target_id))
  })

  /** A picture for a quarter, sent with the place where it was taken if the phone knows it. */
  const { run: suggestCover } = useAction(
    async () => {
      if (!mayAct(say('needLoginMarks'))) return
      const [chosen] = await pickPictures(1).catch(() => {
        showToast(say('coverFailed'))
        return []
      })
      if (!chosen) return
      let problem = ''
      await whileLoading(say('coverUploading'), async () => {
        const picture = await uploadImageSimple(chosen, { category: 'citywalk_ugc' }).catch((error: unknown) => {
          problem = reasonOr(error, '')
          return ''
        })
        if (picture) {
          const place = (await readOwnPlace({ quiet: true, offersSettings: false })) ?? { lat: 0, lng: 0 }
          await citywalkApi.suggestCover({ zone_key: key.value, ...place, image_urls: [picture] })
        } else problem ||= say('coverFailed')
      })
      showToast(problem || say('coverDone'))
    },
    { unsaid: 'citywalkDetail.coverFailed' },
  )

  /** Where the way leads: the quarter itself, or one of its places. */
  const destination = ref<Point>()
  const askWay = (from: Point, to?: Point) =>
    citywalkApi.getZoneTransit(key.value, { from_lat: from.lat, from_lng: from.lng, ...(to && { to_lat: to.lat, to_lng: to.lng }) })

  return {
    key,
    zone,
    state,
    open,
    reload,
    marks,
    toggleFavorite,
    toggleLike,
    recordShare,
    line,
    guides,
    standing,
    isCheckingIn,
    checkIn,
    loadStanding,
    suggestCover,
    destination,
    askWay,
  }
}

/** Earlier footprints from the member's photos: chosen, read one by one, looked at, and saved. */
import { computed, ref, shallowRef } from 'vue'
import { reasonOf } from '@/api/codes'
import { UPLOAD_REFUSED } from '@/api/codes/upload'
import { bodyOf } from '@/api/helpers'
import { footprintApi, type FootprintImportItem } from '@/api/modules/footprint'
import { useAction } from '@/composables/useAction'
// #ifdef APP-PLUS
import { allowOnAndroid } from '@/utils/android-permissions'
// #endif
import { noticeDialog } from '@/utils/dialog'
import { numberOf, recordOf, rowsOf, withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'
import { requestKeys } from '@/utils/request-key'

const MOST = 9
const NOTHING = { parsed: 0, skipped: 0, duplicated: 0 }
const distinct = (names: string[]) => new Set(names.filter(Boolean)).size
const say = textsOf('footprintImport')

export function usePhotoImport() {
  const items = ref<FootprintImportItem[]>([])
  const counts = ref(NOTHING)
  /** Photos that did not arrive: they can be sent again. */
  const lost = ref<string[]>([])
  const done = shallowRef<{ saved: number; summary: { cities: number; zones: number } }>()
  const summary = shallowRef<{ points: number; cities: number }>()
  const step = computed(() => (done.value ? 'done' : items.value.length ? 'result' : 'idle'))
  const figures = computed(() => ({
    parsed: counts.value.parsed,
    cities: distinct(items.value.map(({ city }) => city)),
    zones: distinct(items.value.map(({ zone_key }) => zone_key)),
    km_est: 0,
  }))
  let batch = ''
  const once = requestKeys()

  async function readSummary() {
    const answer = bodyOf(await footprintApi.getImportSummary().catch(() => undefined))
    const { points, cities } = (answer.summary ?? answer) as Partial<{ points: number; cities: number }>
    if (points !== undefined) summary.value = { points: numberOf(points), cities: numberOf(cities) }
  }

  async function read(paths: string[], before: typeof NOTHING) {
    const found: FootprintImportItem[] = []
    const missed: string[] = []
    const sum = { ...before }
    let refusal: (Error & { code?: unknown }) | undefined
    // One after the other: full-size photos are large.
    for (const path of paths) {
      let isRefused = false
      const preview = await footprintApi.previewPhoto(path).catch((error: Error) => {
        refusal = error
        isRefused = true
        return undefined
      })
      // The next ones would be refused as well.
      if (reasonOf(refusal) === UPLOAD_REFUSED.tooLarge) break
      if (isRefused) sum.skipped++
      else if (!preview) missed.push(path)
      if (!preview) continue
      batch = preview.batch_no || batch
      for (const key of ['parsed', 'skipped', 'duplicated'] as const) sum[key] += Number(preview.summary?.[key]) || 0
      for (const item of rowsOf(preview.items)) {
        // Photos of one burst are one footprint. A server may also number the places of each photo from 1.
        const isTwin = !!item.id && [...items.value, ...found].some((other) => JSON.stringify(other) === JSON.stringify(item))
        if (!isTwin) found.push(item)
        else [sum.parsed, sum.duplicated] = [sum.parsed - 1, sum.duplicated + 1]
      }
    }
    lost.value = missed
    counts.value = sum
    items.value = [...items.value, ...found]
    if (refusal) await noticeDialog({ title: refusal.message })
    if (refusal || items.value.length || missed.length) return
    const isKnown = sum.duplicated > 0 && !sum.skipped
    counts.value = NOTHING
    await noticeDialog(isKnown ? { title: say('known'), note: say('knownNote') } : { title: say('noPlace'), note: say('noPlaceNote') })
  }

  const reading = useAction(async (again?: string[]) => {
    // #ifdef APP-PLUS
    if (!again) await allowOnAndroid('photoPlaces')
    // #endif
    const choice = again ? undefined : await callPlatform('chooseImage', { count: MOST, sizeType: ['original'], sourceType: ['album'] })
    const paths = again ?? [choice?.tempFilePaths ?? []].flat().slice(0, MOST)
    if (paths.length) await read(paths, again ? counts.value : NOTHING)
  })
  const saving = useAction(
    async () => {
      const { cities, zones } = figures.value
      const answer = bodyOf(await footprintApi.confirmImport(once({ batch_no: batch, items: items.value })))
      // Without a word of the server all that was sent is there.
      done.value = { saved: answer.saved ?? items.value.length, summary: { cities, zones, ...withoutNulls(recordOf(answer.summary)) } }
    },
    { unsaid: 'footprintImport.failed' },
  )
  const busy = computed(() => reading.busy.value || saving.busy.value)

  return {
    step,
    items,
    counts,
    lost,
    figures,
    done,
    summary,
    busy,
    readSummary,
    choose: () => !busy.value && reading.run(),
    sendAgain: () => !busy.value && reading.run(lost.value),
    confirm: () => !busy.value && items.value.length > 0 && saving.run(),
    startOver() {
      if (busy.value) return
      items.value = []
      lost.value = []
      counts.value = NOTHING
      done.value = undefined
      batch = ''
      void readSummary()
    },
  }
}

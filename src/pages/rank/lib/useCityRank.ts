/** The boards of one city: the one that the page was opened with, else the last one, else whichever the server chooses. */
import { ref, watch } from 'vue'
import { bodyOf } from '@/api/helpers'
import { rankApi, type CityRankOverview, type CityRankQuery } from '@/api/modules/rank'
import { readOwnPlace } from '@/components/map/own-place'
import { useRecord } from '@/composables/useRecord'
import { registerStorageKeys } from '@/utils/diagnostics/storage'
import { showToast } from '@/utils/dialog'
import { withoutNulls } from '@/utils/fields'
import { textsOf } from '@/utils/i18n'
import { readStorageSafe, writeStorageSafe } from '@/utils/storage'
import './texts'

const CITY_KEY = 'rank_city'
registerStorageKeys({ keep: [CITY_KEY] })
const say = textsOf('rankCityPage')

export function useCityRank() {
  const city = ref('')
  const isLocating = ref(false)
  let last: Partial<CityRankOverview> | undefined

  const { record, state, open, reload } = useRecord(async (query: CityRankQuery) => {
    try {
      return { sections: [], ...withoutNulls(bodyOf(await rankApi.getCityRank(query))) }
    } catch (error) {
      // The city before stays.
      if (!last) throw error
      return last
    }
  })
  watch(record, (answer) => {
    if (!answer) return
    last = answer
    if (!answer.city) return
    city.value = answer.city
    writeStorageSafe(CITY_KEY, answer.city)
  })

  let searches = 0
  /** Whoever chooses a city while the phone looks for them keeps it, and may have it look again. */
  function choose(name: string): Promise<void> {
    searches++
    isLocating.value = false
    return open(name ? { city: name } : {})
  }
  const start = (givenCity = '') => choose(givenCity || String(readStorageSafe<unknown>(CITY_KEY, '')))

  async function locate(): Promise<void> {
    if (isLocating.value) return
    const current = ++searches
    isLocating.value = true
    const place = await readOwnPlace({ quiet: true })
    if (current !== searches) return
    isLocating.value = false
    if (place) await open(place)
    else showToast(say('locateFailed'))
  }

  return { city, record, state, isLocating, start, choose, locate, reload }
}

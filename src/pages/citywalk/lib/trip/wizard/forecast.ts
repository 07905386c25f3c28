/** The weather of the next days, whatever service it comes from. */
import { computed, ref, shallowRef } from 'vue'
import { tripApi } from '@/api/modules/trip'
import { normalizeCityName } from '@/subjects/walks/city-name'
import { isPlainObject, rowsOf, textOf, type PlainRecord } from '@/utils/fields'
import { insideOf } from '../record'
import { say, type TripWish } from './wish'

export interface ForecastDay {
  label: string
  date: string
  text: string
  temp: string
  wind: string
  rain: boolean
}

const SUNNY = /晴|sunny|clear/i
/**
 * Rain goes before the text, so a day called sunny that still brings rain gets the rain icon.
 */
export function lookOf({ rain, text }: ForecastDay): { type: string; color: string } {
  if (rain) return { type: 'rain', color: 'var(--info-ink)' }
  return SUNNY.test(text) ? { type: 'sun', color: 'var(--egg-ink)' } : { type: 'cloud', color: 'var(--theme-text-2nd)' }
}

const LABELS = ['today', 'tomorrow', 'afterTomorrow'] as const
/** A service that failed is asked again after a while, or when the member wants it. */
const PAUSE_MS = 60_000
/**
 * Zero degrees is a real temperature, so a plain test for truth would lose it.
 */
const isKnown = (value: unknown) => value !== undefined && value !== null && value !== ''

/**
 * Services name their fields differently, hence the fallbacks. A night of 3 and a day of 12 give
 * "3~12℃"; if either is missing, the single temp is taken. Where rain is no boolean, the character
 * 雨 in the text decides.
 */
function dayOf(day: PlainRecord, index: number): ForecastDay {
  const { night_temp, day_temp, day_weather, night_weather } = day
  const text = textOf(day_weather, day.weather, day.text) || '—'
  // A change of weather overnight is told in place of the wind, where no wind is given.
  const turns = night_weather && day_weather && night_weather !== day_weather
  return {
    label: say(LABELS[index]!),
    date: textOf(day.date, day.time),
    text,
    temp: isKnown(night_temp) && isKnown(day_temp) ? `${night_temp}~${day_temp}℃` : String(day.temp ?? ''),
    wind: textOf(day.wind, day.wind_dir) || (turns ? say('atNight', { weather: night_weather }) : ''),
    rain: typeof day.rain === 'boolean' ? day.rain : text.includes('雨'),
  }
}

export function useForecast(wish: TripWish, note: (what: string, error: unknown) => void) {
  const days = shallowRef<ForecastDay[]>([])
  const isLoading = ref(false)
  let isLoaded = false
  let startedAt = -Infinity
  let running: Promise<void> | undefined
  // Goes up with each question and each forget; an answer whose number is no longer the latest is
  // dropped.
  let rounds = 0

  async function ask(): Promise<void> {
    const round = ++rounds
    isLoading.value = true
    startedAt = Date.now()
    try {
      const answer = insideOf(await tripApi.getWeather(wish.city)) as PlainRecord
      if (round !== rounds) return
      const forecast: PlainRecord = isPlainObject(answer.forecast) ? answer.forecast : {}
      // The server may answer for a city under another name, and the wish takes that over; an
      // unusable name leaves it as it was.
      wish.city = normalizeCityName(answer.city || forecast.city) || wish.city
      // Cut before dayOf runs, since there are labels for three days and no more.
      days.value = rowsOf(answer.future ?? forecast.future ?? answer.days)
        .slice(0, LABELS.length)
        .map(dayOf)
      isLoaded = true
    } catch (error) {
      if (round !== rounds) return
      days.value = []
      note('wx', error)
    } finally {
      if (round === rounds) isLoading.value = false
    }
  }
  // Callers share a question under way, even a forced one. The pause counts from the start of the
  // last try: after a failure at 0 s, a call at 40 s asks nothing, one at 60 s asks again. A
  // failure leaves no days but does not reject.
  function load(isForced = false): Promise<void> {
    if (running) return running
    if (!isForced && (isLoaded || Date.now() - startedAt < PAUSE_MS)) return Promise.resolve()
    // After forget a newer run may have taken the place of this one, and must not be cleared by
    // it.
    const thisRun: Promise<void> = ask().finally(() => {
      if (running === thisRun) running = undefined
    })
    running = thisRun
    return thisRun
  }
  /** For another city. */
  function forget(): void {
    days.value = []
    isLoaded = isLoading.value = false
    startedAt = -Infinity
    running = undefined
    rounds += 1
  }

  const wet = computed(() => days.value.find(({ rain }) => rain))
  return { days, isLoading, wet, load, forget }
}

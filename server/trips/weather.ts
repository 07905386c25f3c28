/** What the weather does in a city. Nobody measures it here: it follows from the city and the day, the same for all who ask. */
import { createHash } from 'node:crypto'
import type { TripForecastDay, TripWeatherNow } from '@/api/modules/trip'
import { defineFamily } from '../family'
import { SAMPLE_CITIES } from '../samples/cities'
import { dayAfter } from '../time'

const DRY = ['晴', '多云', '晴', '阴']
const WET = ['小雨', '阵雨', '中雨', '小雨', '阵雨', '大雨']
const WINDS = ['东南风', '南风', '西北风', '东北风']
const HEAVY = '大雨'
const SOME_LATITUDE = 30

/** As the months go: a mild winter in the south, the same summer everywhere. */
function usualAt(city: string, day: string): number {
  const { latitude } = SAMPLE_CITIES.find((sample) => sample.city === city) ?? { latitude: SOME_LATITUDE }
  const [winter, summer] = [14 - (latitude - 23), 29 - (latitude - 23) / 10]
  const month = Number(day.slice(5, 7)) - 1 + Number(day.slice(8, 10)) / 31
  return winter + ((summer - winter) * (1 - Math.cos(((month - 0.6) * Math.PI) / 6))) / 2
}

export function weatherOn(city: string, day: string): TripForecastDay {
  const [chance, kind, night, wind, force, warmth] = createHash('sha256').update(`${city} ${day}`).digest()
  const from = (words: string[], byte = 0) => words[byte % words.length]!
  const usual = usualAt(city, day)
  // One day in four, but for winters that are too cold for it.
  const rain = chance! < 64 && usual > 3
  const day_temp = Math.round(usual + 2 + (warmth! % 5) - (rain ? 2 : 0))
  return {
    date: day,
    rain,
    day_temp,
    day_weather: from(rain ? WET : DRY, kind),
    night_weather: from(DRY, night),
    night_temp: day_temp - 5 - (night! % 4),
    wind: `${from(WINDS, wind)} ${1 + (force! % 3)} 级`,
  }
}

export const forecastOf = (city: string, today: string, days = 3): TripForecastDay[] =>
  Array.from({ length: days }, (_, index) => weatherOn(city, dayAfter(today, index)))

/** What a member who is out that day should know. `canShelter`: a stop that is still ahead could be swapped for one under a roof. */
export function weatherNow(city: string, day: string, canShelter: () => boolean): TripWeatherNow {
  const { day_weather, rain } = weatherOn(city, day)
  const isHeavy = day_weather === HEAVY
  const isWorthSwapping = rain && canShelter()
  return {
    has_alarm: isHeavy,
    alarms: isHeavy ? [{ title: '暴雨预警', text: '低洼的路段可能积水，尽量待在室内' }] : [],
    advice: isWorthSwapping ? `今天有${day_weather}，户外的几站可以换成室内` : '',
    suggest_rain_plan: isWorthSwapping,
  }
}

export default defineFamily({
  spoken: { '/trip/': 'day_weather night_weather wind weather_now.advice alarms.title alarms.text' },
})

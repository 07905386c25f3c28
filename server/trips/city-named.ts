/** Members, links and phones name a city in many ways: "广东省广州" is 广州. */
import { normalizeCityName } from '../../src/utils/city-name'
import { SAMPLE_CITIES } from '../samples/cities'

export const citiesIn = (text: string): string[] =>
  SAMPLE_CITIES.map(({ city }) => city)
    .filter((city) => text.includes(city))
    .sort((one, other) => text.indexOf(one) - text.indexOf(other))

/** One that the walks don't cover keeps its name. */
export const cityNamed = (text: string): string => citiesIn(text)[0] ?? normalizeCityName(text)

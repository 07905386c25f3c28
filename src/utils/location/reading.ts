/** The phone's own answer to where it is. */
import { callPlatform } from '@/utils/platform'

export interface PlaceOptions {
  type: string
  isHighAccuracy?: boolean
  highAccuracyExpireTime?: number
  geocode?: boolean
}

let wasTold = false
/** When it was last asked for. Not every browser says what it allows, but one that has told the place tells it again. */
export const wasPlaceTold = () => wasTold

// #ifdef MP
/** In ms. A mini program's host fails whoever asks again sooner. */
const HOST_RESTS = 30_000
let latest: { type: string; answer: Promise<unknown>; at: number } | undefined
// #endif

export function readPlace(options: PlaceOptions): Promise<unknown> {
  // #ifdef MP
  if (latest?.type === options.type && Date.now() - latest.at < HOST_RESTS) return latest.answer
  const reading = { type: options.type, answer: callPlatform('getLocation', options) as Promise<unknown>, at: Date.now() }
  latest = reading
  reading.answer.then(
    () => (reading.at = Date.now()),
    () => (reading.at = 0),
  )
  return reading.answer
  // #endif
  // #ifndef MP
  const answer = callPlatform('getLocation', options)
  answer.then(
    () => (wasTold = true),
    () => (wasTold = false),
  )
  return answer
  // #endif
}

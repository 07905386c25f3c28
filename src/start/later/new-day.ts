/**
 * A page reads again as it comes back. Whoever stays on it until midnight, and a shop's screen that is never switched off, don't come
 * back: they are told when a day begins.
 */
import { dayText } from '@/utils/server-time'

const LOOK_EVERY_MS = 60_000

let today = dayText()
setInterval(() => {
  if (today === dayText()) return
  today = dayText()
  uni.$emit('day:begun')
}, LOOK_EVERY_MS)

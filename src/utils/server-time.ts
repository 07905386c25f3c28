/**
 * The server's times. It writes them without a zone, by the clocks of China, which know no summer time; its days begin by
 * them too. Neither the zone of the phone nor its clock plays a part.
 */
import { readStorageSafe, writeStorageSafe } from './storage'

const PLAIN = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?:[T ](\d{1,2}):(\d{2})(?::(\d{2})(?:\.\d+)?)?)?$/
export const CHINA = 8 * 3600_000
const DAY = 24 * 3600_000
/** What a clock may be off before it matters. */
const TOLERANCE = 30_000

const LAG = 'clock_lag'
/** How far the phone's clock is behind the server's. Kept, since the first page asks for its day before any answer came. */
let lag = Number(readStorageSafe(LAG, 0)) || 0
export const serverNow = () => Date.now() + lag

const listeners = new Set<() => void>()
/** Runs when an answer shows that the phone's clock is wrong: what was read from it before is, too. Gives a function that ends it. */
export function onClockSet(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** When a call is sent, and what was known then. */
export const sentNow = () => ({ at: Date.now(), lag })

/** Learns from the header of an answer. True when the call was sent with a wrong time. */
export function learnServerTime(header: unknown, sent: ReturnType<typeof sentNow>): boolean {
  const [, text] = Object.entries(header ?? {}).find(([name]) => name.toLowerCase() === 'date') ?? []
  const time = Date.parse(String(text))
  if (Number.isNaN(time)) return false
  // The answer was written between the two moments, though an app that slept may hear of it much later.
  lag = time < sent.at - TOLERANCE || time > Date.now() + TOLERANCE ? time - Date.now() : 0
  const wasWrong = Math.abs(lag - sent.lag) > TOLERANCE
  if (wasWrong) {
    writeStorageSafe(LAG, lag)
    listeners.forEach((listener) => listener())
  }
  return wasWrong
}

/** With a zone, "2026-12-20T18:05:00Z" or "Sun, 20 Dec 2026 18:05:00 GMT". A browser reads a time into nearly any other text, too. */
const WITH_ZONE = /^(?:\d{4}-\d{2}-\d{2}T.+|[A-Z][a-z]{2},? .*\d{4}.*)$/

/** Milliseconds since 1970; a number below 10^11 counts seconds. Undefined for what is no time, or names no year. */
export function parseServerTime(value: unknown): number | undefined {
  if (value === null || value === undefined || value === '') return undefined
  const number = typeof value === 'number' ? value : /^\d{9,}$/.test(String(value)) ? Number(value) : undefined
  if (number !== undefined) return number > 0 ? (number < 1e11 ? number * 1000 : number) : undefined
  const text = String(value).trim()
  // How databases write that there is no time.
  if (text.startsWith('0000-00-00')) return undefined
  const parts = PLAIN.exec(text)
    ?.slice(1)
    .map((part) => Number(part ?? 0))
  if (!parts && !WITH_ZONE.test(text)) return undefined
  const time = parts ? Date.UTC(parts[0]!, parts[1]! - 1, parts[2]!, parts[3], parts[4], parts[5]) - CHINA : Date.parse(text)
  return Number.isNaN(time) ? undefined : time
}

/** What calendar and clock show at a moment. Sunday is weekday 0. */
export function clockAt(time = serverNow()) {
  const date = new Date(time + CHINA)
  return {
    year: date.getUTCFullYear(),
    month: date.getUTCMonth() + 1,
    day: date.getUTCDate(),
    weekday: date.getUTCDay() as 0 | 1 | 2 | 3 | 4 | 5 | 6,
    hour: date.getUTCHours(),
    minute: date.getUTCMinutes(),
  }
}

/** How many midnights lie between two moments. */
export const daysBetween = (from: number, to: number) => Math.floor((to + CHINA) / DAY) - Math.floor((from + CHINA) / DAY)

export const twoDigits = (value: number) => String(value).padStart(2, '0')

/** "2024-03-05" */
export function dayText(time = serverNow()): string {
  const { year, month, day } = clockAt(time)
  return [year, month, day].map(twoDigits).join('-')
}

/** "09:07" */
export function clockText(time = serverNow()): string {
  const { hour, minute } = clockAt(time)
  return [hour, minute].map(twoDigits).join(':')
}

/** "2024-03-05 09:07"; what is no time stays as the server wrote it. */
export function momentText(value: unknown): string {
  const time = parseServerTime(value)
  return time === undefined ? String(value ?? '').trim() : `${dayText(time)} ${clockText(time)}`
}

/** Reads the server's times; phones differ in which texts their own reader understands. */

const PLAIN = /^(\d{4})[-/.](\d{1,2})[-/.](\d{1,2})(?:[T ](\d{1,2}):(\d{2})(?::(\d{2}))?)?$/

/** Milliseconds since 1970: a text without a zone is local time, a number below 10^11 counts seconds. Else undefined. */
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
  const time = parts ? new Date(parts[0]!, parts[1]! - 1, parts[2]!, parts[3], parts[4], parts[5]).getTime() : Date.parse(text)
  return Number.isNaN(time) ? undefined : time
}

/** "2024-03-05 09:07" in local time; what is no time stays as the server wrote it. */
export function momentText(value: unknown): string {
  const time = parseServerTime(value)
  if (time === undefined) return String(value ?? '').trim()
  const date = new Date(time)
  const [year, month, day, hour, minute] = [
    date.getFullYear(),
    date.getMonth() + 1,
    date.getDate(),
    date.getHours(),
    date.getMinutes(),
  ].map((part) => String(part).padStart(2, '0'))
  return `${year}-${month}-${day} ${hour}:${minute}`
}

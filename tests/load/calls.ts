/** Calls every address as somebody would who opens what the lists show, and tells how long each answer takes. */
import type { Family } from '../../server/family'
import { Refused, type TestServer } from '../../server/testing'

/** What an address asks for beyond an id. */
const KNOWN: Record<string, string | number> = {
  keyword: '茶',
  lat: 30.25,
  lng: 120.16,
  latitude: 30.25,
  longitude: 120.16,
  city: '杭州市',
  page: 'home',
  content: '好喝的茶',
  title: '今天的茶',
  text: '好喝的茶',
  day: '2026-05-01',
  date: '2026-05-01',
}
/** These end the session that all others need, or write to the outside. */
const LEFT_OUT = /errors|logout|delet|cancel-account|password|upload|poster|image|ocr|recogni|qrcode|code128|import/i

export interface Timed {
  who: string
  address: string
  /** As it was called in the end. */
  url: string
  milliseconds: number
  /** 200, or the number of the refusal. */
  code: number
}

/** How long the processor worked: whatever else the machine does is no fault of the call. */
export function workedSince(begun: NodeJS.CpuUsage): number {
  const { user, system } = process.cpuUsage(begun)
  return (user + system) / 1000
}

type Caller = TestServer['visitor']

/** The ids in an answer: whoever reads a list opens what stands there. */
function idsIn(value: unknown, found: Set<string>): Set<string> {
  if (Array.isArray(value)) value.slice(0, 5).forEach((entry) => idsIn(entry, found))
  else if (value && typeof value === 'object')
    for (const [name, entry] of Object.entries(value)) {
      if (/^(id|\w+_id|\w*token|\w*code|\w*_no)$/.test(name) && entry && typeof entry !== 'object') found.add(String(entry))
      else idsIn(entry, found)
    }
  return found
}

export async function timeCalls(families: Iterable<Family>, who: string, caller: Caller, tries = 3): Promise<Timed[]> {
  const addresses = [...families].flatMap(({ routes = {} }) => Object.keys(routes)).filter((address) => !LEFT_OUT.test(address))
  const seen = new Map<string, Set<string>>()
  const times: Timed[] = []

  async function call(address: string, id: string): Promise<Timed & { data?: unknown }> {
    const [method = '', path = ''] = address.split(' ')
    const url = path.replace(/:\w+/g, id)
    const fields: Record<string, string | number> = {}
    for (;;) {
      const query = new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))
      const sent = query.size ? `${url}?${query}` : url
      const begun = process.cpuUsage()
      let answer: { code: number; data?: unknown; message?: string }
      try {
        const data = await (method === 'GET' ? caller.get(sent) : caller[method.toLowerCase() as 'post'](url, fields))
        answer = { code: 200, data }
      } catch (error) {
        // Drawing pictures and papers has its own time, and no list of pages holds them.
        if (!(error instanceof Refused || error instanceof SyntaxError)) throw error
        answer = error instanceof Refused ? { code: error.code, message: error.message } : { code: 0 }
      }
      const timed = { who, address, url: sent, milliseconds: workedSince(begun), code: answer.code, data: answer.data }
      // The refusal names the field that it misses.
      const missing = /^缺少参数：(\w+)/.exec(answer.message ?? '')?.[1]
      if (!missing || missing in fields) return timed
      fields[missing] = KNOWN[missing] ?? 1
    }
  }

  const order = (address: string) => Number(!address.startsWith('GET')) * 2 + Number(address.includes(':'))
  for (const address of addresses.sort((one, other) => order(one) - order(other))) {
    const subject = address.split('/')[1]!
    const known = seen.get(subject) ?? new Set()
    seen.set(subject, known)
    let best: Timed | undefined
    for (const id of address.includes(':') ? ['1', ...[...known].slice(0, 12)] : ['']) {
      const { data, ...timed } = await call(address, id)
      // The first time also prepares what is asked of the database. What was done is not done again, what was refused may be.
      for (let i = 1; i < tries && (address.startsWith('GET') || timed.code !== 200) && timed.milliseconds > 5; i++)
        timed.milliseconds = Math.min(timed.milliseconds, (await call(address, id)).milliseconds)
      if (!best || (timed.code === 200 && best.code !== 200) || timed.milliseconds > best.milliseconds) best = timed
      if (timed.code !== 200) continue
      idsIn(data, known)
      break
    }
    times.push(best!)
  }
  return times
}

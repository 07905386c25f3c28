/** Turns the words in an answer, and leaves names and what members wrote as they are. */
import { allFamilies, type Call } from './family'
import { CLOSED_NAME, inEnglish } from './translation'

/** Fields that hold words of ours wherever they stand. Those of its own records a family names in `spoken`. */
const EVERYWHERE =
  'message msg product_name status_text type_text type_label type_name source_label source_desc reason_text reject_reason price_text condition category display_name'

const fieldsOf = new Map<string, Set<string>>()

function fieldsAt(address: string): Set<string> {
  let fields = fieldsOf.get(address)
  if (!fields) {
    const path = address.replace(/^\/api\/v1/, '')
    fields = new Set(
      [
        EVERYWHERE,
        ...allFamilies()
          .flatMap(({ spoken = {} }) => Object.entries(spoken))
          .filter(([start]) => path.startsWith(start))
          .map(([, names]) => names),
      ]
        .join(' ')
        .split(/\s+/),
    )
    fieldsOf.set(address, fields)
  }
  return fields
}

const turn = (value: unknown): unknown => (typeof value === 'string' ? inEnglish(value) : value)

function copy(value: unknown, fields: Set<string>, owner = ''): unknown {
  if (Array.isArray(value)) return value.map((entry) => copy(entry, fields, owner))
  if (!value || typeof value !== 'object') return value === CLOSED_NAME ? inEnglish(value) : value
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => {
      const isOurs = fields.has(name) || fields.has(`${owner}.${name}`)
      return [
        name,
        isOurs && Array.isArray(entry) ? entry.map(turn) : isOurs && typeof entry === 'string' ? turn(entry) : copy(entry, fields, name),
      ]
    }),
  )
}

/** `address` is that of the route, with its arguments as they are written there. */
export const answerInEnglish = (answer: unknown, address = '/'): unknown => copy(answer, fieldsAt(address))

export const asksForEnglish = (language: unknown): boolean => /^en\b/i.test(String(language ?? ''))

/** Turns words of ours that stand in a field beside what members wrote, which `spoken` can't tell apart. */
export const sayTo = ({ headers }: Pick<Call, 'headers'>): ((text: string) => string) =>
  asksForEnglish(headers['accept-language']) ? inEnglish : (text) => text

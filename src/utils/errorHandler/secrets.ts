/** Error records are copied into diagnostics, so nothing secret may get into one. */

const SECRET =
  /^(?:(?:old_?|new_?|confirm_?|pay_?|login_?)*password\w*|code|(?:sms|verify|verification)_?code|\w*token|user_info|id_?card\w*|card_?(?:number|no)|\w*secret\w*|authorization)$/i
const MASK = '***'
const DEEPEST = 6

/** A business code is a number and says what went wrong; a code in words opens something. */
const isSecret = (name: string, value: unknown) =>
  SECRET.test(name) &&
  value !== '' &&
  value !== null &&
  value !== undefined &&
  !(name.toLowerCase() === 'code' && typeof value === 'number')

const maskText = (text: string) =>
  text.replace(/([?&])([\w-]+)=([^&#\s]+)/g, (pair, mark: string, name: string) => (isSecret(name, pair) ? `${mark}${name}=${MASK}` : pair))

/** A copy in which secrets are starred out, in records as in addresses. */
export function maskSecrets<T>(value: T, depth = 0): T {
  if (typeof value === 'string') return maskText(value) as T
  if (!value || typeof value !== 'object' || depth > DEEPEST) return value
  if (Array.isArray(value)) return value.map((entry) => maskSecrets(entry, depth + 1)) as T
  return Object.fromEntries(
    Object.entries(value).map(([name, entry]) => [name, isSecret(name, entry) ? MASK : maskSecrets(entry, depth + 1)]),
  ) as T
}

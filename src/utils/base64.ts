const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
/** By character code: thousands of letters are read at each start, before anything can be seen. */
const SIXES = new Uint8Array(128)
for (let value = 0; value < ALPHABET.length; value++) SIXES[ALPHABET.charCodeAt(value)] = value
const sixAt = (letters: string, at: number) => SIXES[letters.charCodeAt(at)] ?? 0

/** A mini program has no `atob`. */
export function base64ToBytes(text: string): Uint8Array {
  const letters = text.replace(/[^A-Z0-9+/=]/gi, '')
  const bytes = new Uint8Array(Math.floor((letters.length * 3) / 4))
  // Beyond the end there is no code, which is not above 0 either.
  const isPresent = (at: number) => letters.charCodeAt(at) > 0 && letters[at] !== '='
  let length = 0
  for (let at = 0; at < letters.length; at += 4) {
    const bits = (sixAt(letters, at) << 18) | (sixAt(letters, at + 1) << 12) | (sixAt(letters, at + 2) << 6) | sixAt(letters, at + 3)
    bytes[length++] = bits >> 16
    if (isPresent(at + 2)) bytes[length++] = bits >> 8
    if (isPresent(at + 2) && isPresent(at + 3)) bytes[length++] = bits
  }
  return bytes.subarray(0, length)
}

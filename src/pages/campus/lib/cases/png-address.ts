/** A PNG picture that came as bytes, as an address that an image shows; empty for what holds none. */

const SIGNS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'
/** With which each PNG picture begins. */
const PNG = 'iVBORw0KGgo'

function textOf(bytes: Uint8Array): string {
  let text = ''
  for (let at = 0; at < bytes.length; at += 3) {
    const [one = 0, two = 0, three = 0] = bytes.subarray(at, at + 3)
    const group = (one << 16) | (two << 8) | three
    text += [18, 12, 6, 0].map((shift, place) => (at + place > bytes.length ? '=' : SIGNS[(group >> shift) & 63])).join('')
  }
  return text
}

export function pngAddress(bytes: ArrayBuffer): string {
  // Some hosts' own encoder takes text for bytes.
  const own = uni.arrayBufferToBase64?.(bytes) ?? ''
  const text = own.startsWith(PNG) ? own : textOf(new Uint8Array(bytes))
  return text && `data:image/png;base64,${text}`
}

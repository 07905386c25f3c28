/** A PNG picture that came as bytes, as an address that an image shows; empty for what holds none. */

const SIGNS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/'

function textOf(bytes: Uint8Array): string {
  let text = ''
  for (let at = 0; at < bytes.length; at += 3) {
    const [one = 0, two = 0, three = 0] = bytes.subarray(at, at + 3)
    const group = (one << 16) | (two << 8) | three
    text += [18, 12, 6, 0].map((shift, place) => (at + place > bytes.length ? '=' : SIGNS[(group >> shift) & 63])).join('')
  }
  return text
}

/** Not every host has an encoder of its own, and some take text for bytes. */
export function pngAddress(bytes: ArrayBuffer): string {
  const text = textOf(new Uint8Array(bytes))
  return text && `data:image/png;base64,${text}`
}

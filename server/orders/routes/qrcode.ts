/** QR codes of links and of codes that staff scan. */
import { encode } from 'uqr'
import { REFUSED } from '@/api/codes'
import { Answer, defineFamily, refuse, unsigned } from '../../family'
import { waitingLine } from '../../shared/waiting-line'

function drawn(code: string) {
  try {
    return encode(code, { ecc: 'M', border: 2 })
  } catch {
    return refuse(REFUSED.badRequest, '二维码内容过长')
  }
}

/** Anybody may ask, and a long code takes a while: all other calls are answered between two of them. */
const inLine = waitingLine(1, 50, 503)

async function draw(code: string, size: number): Promise<Buffer> {
  const { size: side, data } = drawn(code)
  const dots = Buffer.from(data.flat().map((isDark) => (isDark ? 0 : 255)))
  // Slow to load, and seldom needed.
  const { default: sharp } = await import('sharp')
  const picture = sharp(dots, { raw: { width: side, height: side, channels: 1 } }).resize(size, size, { kernel: 'nearest' })
  return picture.png().toBuffer()
}

export default defineFamily({
  routes: {
    // An <image> asks for it, so it can carry no signature. PNG, because canvases of mini programs draw no SVG.
    'GET /qrcode/generate': unsigned(async ({ input, ip }) => {
      const [code, size] = [input.text('code', undefined, 1000), input.integer('size', 320, 40, 1000)]
      return new Answer('image/png', await inLine(ip, () => draw(code, size)))
    }),
  },
})

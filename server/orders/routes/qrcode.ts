/** QR codes of links and of codes that staff scan. */
import { encode } from 'uqr'
import { Answer, defineFamily, refuse, unsigned } from '../../family'

function drawn(code: string) {
  try {
    return encode(code, { ecc: 'M', border: 2 })
  } catch {
    return refuse(400, '二维码内容过长')
  }
}

export default defineFamily({
  routes: {
    // An <image> asks for it, so it can carry no signature. PNG, because canvases of mini programs draw no SVG.
    'GET /qrcode/generate': unsigned(async ({ input }) => {
      const { size: side, data } = drawn(input.text('code', undefined, 1000))
      const size = input.integer('size', 320, 40, 1000)
      const dots = Buffer.from(data.flat().map((isDark) => (isDark ? 0 : 255)))
      // Slow to load, and seldom needed.
      const { default: sharp } = await import('sharp')
      const picture = sharp(dots, { raw: { width: side, height: side, channels: 1 } }).resize(size, size, { kernel: 'nearest' })
      return new Answer('image/png', await picture.png().toBuffer())
    }),
  },
})

/** QR codes of links and of codes that staff scan. */
import { renderSVG } from 'uqr'
import { Answer, defineFamily, refuse, unsigned } from '../family'

export default defineFamily({
  routes: {
    // An <image> asks for it, so it can carry no signature. PNG, because canvases of mini programs draw no SVG.
    'GET /qrcode/generate': unsigned(async ({ input }) => {
      const code = input.text('code', undefined, 1000)
      const size = input.integer('size', 320, 40, 1000)
      const svg = renderSVG(code, { ecc: 'M', border: 2 })
      // Slow to load, and seldom needed.
      const { default: sharp } = await import('sharp')
      return new Answer(
        'image/png',
        await sharp(Buffer.from(svg))
          .resize(size, size, { kernel: 'nearest' })
          .png({ palette: true })
          .toBuffer()
          .catch(() => refuse(400, '二维码内容过长')),
      )
    }),
  },
})

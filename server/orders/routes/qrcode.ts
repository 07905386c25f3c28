/** QR codes and bars of links and of codes that staff scan. */
import { encode } from 'uqr'
import { REFUSED } from '@/api/codes'
import { code128 } from '../../code128'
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

async function draw(rows: boolean[][], width: number, height: number): Promise<Buffer> {
  const dots = Buffer.from(rows.flat().map((isDark) => (isDark ? 0 : 255)))
  // Slow to load, and seldom needed.
  const { default: sharp } = await import('sharp')
  const picture = sharp(dots, { raw: { width: rows[0]!.length, height: rows.length, channels: 1 } })
  return picture.resize(width, height, { kernel: 'nearest', fit: 'fill' }).png().toBuffer()
}

export default defineFamily({
  routes: {
    // An <image> asks for it, so it can carry no signature. PNG, because canvases of mini programs draw no SVG.
    'GET /qrcode/generate': unsigned(async ({ input, ip }) => {
      const [code, size] = [input.text('code', undefined, 1000), input.integer('size', 320, 40, 1000)]
      return new Answer('image/png', await inLine(ip, () => draw(drawn(code).data, size, size)))
    }),
    'GET /barcode/generate': unsigned(async ({ input, ip }) => {
      const [, letters, digits] =
        /^([A-Z]{0,4})((?:\d\d){1,12})$/.exec(input.text('code', undefined, 40)) ?? refuse(REFUSED.badRequest, '条形码内容不对')
      const lines = code128(letters!, digits!)
      return new Answer('image/png', await inLine(ip, () => draw([lines], lines.length * 4, 200)))
    }),
  },
})

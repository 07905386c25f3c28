/** The picture that members save and show around: 620 wide, with a code that opens the shared page. */
import { textsOf } from '@/utils/i18n'
import { APP_LOGO, getAppName, getAppTagline, isMascotPicture, SHARE_IP_IMAGE } from './brand'
import {
  DISPLAY_FONT,
  drawCover,
  drawText,
  drawWhole,
  fillDisc,
  fillRect,
  fillRounded,
  gradient,
  loadPicture,
  measure,
  setText,
  TEXT_FONT,
  wrapText,
  type Context,
} from './canvas'
import { drawStruck, firstImage, type ShareImage } from './card'
import { buildPriceTexts, drawPrice, EGG, measurePrice, preparePrice, type DrawnPrice, type PriceFigures } from './prices'

const say = textsOf('sharePoster')

export const POSTER_WIDTH = 620
export const POSTER_HEIGHT = 1080

export interface PosterProduct extends PriceFigures {
  title?: string
  image?: string
  images?: ShareImage[]
  /** What is told of it, such as how a reading came out. It stands in the place of a price. */
  note?: string
}

export interface PosterOptions {
  qrCode?: string
  avatar?: string
  nickname?: string
  recommendText?: string
  qrTitle?: string
  qrSubtitle?: string
  footerText?: string
}

const INK = '#171717'
const GREY = '#6f6a63'
const MUTE = '#8f8a83'
const ORANGE = '#f5a623'
const LEFT = 28
const WIDTH = 564

/** Returns how high the poster is: without prices it ends earlier. */
export async function drawSharePoster(ctx: Context, product: PosterProduct, options: PosterOptions): Promise<number> {
  const image = firstImage({ images: product.images }) || product.image || SHARE_IP_IMAGE
  const { eggText, cashText, originalText } = buildPriceTexts(product)
  const [avatar, ownPicture, logo, qrCode, eggs] = await Promise.all([
    loadPicture(options.avatar),
    loadPicture(image),
    loadPicture(APP_LOGO),
    loadPicture(options.qrCode),
    preparePrice(eggText && EGG + eggText),
  ])
  const picture = ownPicture ?? (await loadPicture(SHARE_IP_IMAGE))
  fillRect(ctx, 0, 0, POSTER_WIDTH, POSTER_HEIGHT, '#ffffff')
  fillRect(ctx, 0, 0, POSTER_WIDTH, 108, gradient(ctx, [0, 0], [0, 108], '#ffe9cf', '#fff9f1'))

  const nickname = options.nickname || say('friend')
  if (avatar) {
    drawCover(ctx, avatar, LEFT, 24, 60, 60, 30)
  } else {
    fillDisc(ctx, 58, 54, 30, '#c2570c')
    drawText(ctx, [...nickname][0] ?? '', 58, 55, {
      font: `bold 26px ${TEXT_FONT}`,
      colour: '#ffffff',
      baseline: 'middle',
      align: 'center',
    })
  }
  drawLine(ctx, nickname, 104, 42, { font: `bold 24px ${TEXT_FONT}`, colour: INK, baseline: 'middle' })
  drawLine(ctx, options.recommendText || say('recommend'), 104, 70, {
    font: `19px ${TEXT_FONT}`,
    colour: GREY,
    baseline: 'middle',
  })

  fillRounded(ctx, LEFT, 128, WIDTH, 460, 18, picture ? '#f6ecda' : gradient(ctx, [LEFT, 128], [LEFT + WIDTH, 588], ORANGE, '#f7c25f'))
  if (picture && (!ownPicture || isMascotPicture(image))) drawWhole(ctx, picture, LEFT, 148, WIDTH, 420)
  else if (picture) drawCover(ctx, picture, LEFT, 128, WIDTH, 460, 18)

  if (logo) {
    fillRounded(ctx, LEFT, 614, 44, 44, 12, '#faf3e6')
    drawCover(ctx, logo, 30, 616, 40, 40, 10)
  }
  const nameLeft = logo ? 84 : LEFT
  drawText(ctx, getAppName(), nameLeft, 629, { font: `bold 26px ${DISPLAY_FONT}`, colour: INK, baseline: 'middle' })
  drawText(ctx, getAppTagline(), nameLeft, 654, { font: `18px ${DISPLAY_FONT}`, colour: GREY, baseline: 'middle' })

  setText(ctx, { font: `bold 30px ${TEXT_FONT}`, colour: INK, baseline: 'top' })
  const priceTop = 680 + 40 * wrapText(ctx, product.title?.trim() || say('title'), LEFT, 680, WIDTH, 40) + 12
  const hasPrice = drawPrices(ctx, eggs, cashText, originalText, priceTop)
  const note = hasPrice ? '' : (product.note?.trim() ?? '')
  if (note) drawLine(ctx, note, LEFT, priceTop, { font: `bold 28px ${TEXT_FONT}`, colour: '#c2570c', baseline: 'top' })
  const ruleTop = priceTop + (hasPrice || note ? 56 : 12)
  fillRect(ctx, LEFT, ruleTop, WIDTH, 1, '#ece7df')

  const codeTop = ruleTop + 28
  if (qrCode) {
    drawWhole(ctx, qrCode, LEFT, codeTop, 150, 150)
  } else {
    fillRounded(ctx, LEFT, codeTop, 150, 150, 8, '#f1efec')
    drawText(ctx, say('codePending'), 103, codeTop + 75, {
      font: `15px ${TEXT_FONT}`,
      colour: GREY,
      baseline: 'middle',
      align: 'center',
    })
  }
  drawLine(ctx, options.qrTitle || say('codeTitle'), 200, codeTop + 30, {
    font: `bold 26px ${TEXT_FONT}`,
    colour: INK,
    baseline: 'top',
  })
  drawLine(ctx, options.qrSubtitle || say('codeHint'), 200, codeTop + 70, {
    font: `19px ${TEXT_FONT}`,
    colour: GREY,
    baseline: 'top',
  })
  const footerLine = Math.min(1050, codeTop + 190)
  drawText(ctx, options.footerText || say('footer'), 310, footerLine, {
    font: `17px ${TEXT_FONT}`,
    colour: MUTE,
    align: 'center',
  })
  return footerLine + 30
}

/** One line that ends in "…" at the right margin. */
function drawLine(ctx: Context, text: string, x: number, y: number, style: Parameters<typeof setText>[1]): void {
  setText(ctx, style)
  wrapText(ctx, text, x, y, LEFT + WIDTH - x, 0, 1)
}

/** Whether there are any. */
function drawPrices(ctx: Context, eggs: DrawnPrice, cashText: string, originalText: string, top: number): boolean {
  let x = LEFT
  for (const [price, size, baseline, colour] of [
    [eggs, 28, top + 22, '#d9481f'],
    [{ text: cashText }, 40, top + 26, '#d92d20'],
  ] as const) {
    if (!price.text) continue
    drawPrice(ctx, price, x, baseline, size, colour)
    x += measurePrice(ctx, price, size) + 14
  }
  if (originalText) {
    const font = `22px ${TEXT_FONT}`
    drawStruck(ctx, originalText, x, top + 22, measure(ctx, originalText, font), font)
  }
  return !!(eggs.text || cashText || originalText)
}

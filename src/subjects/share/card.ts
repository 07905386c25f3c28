/** The picture that a chat shows for a shared screen: 500 wide, 400 high. */
import { t } from '@/utils/i18n'
import { keysOf } from '@/utils/tables'
import { APP_ICON, getAppName, getAppTagline, getDefaultShareTitle, SHARE_IP_IMAGE } from './brand'
import {
  breakLines,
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
  shade,
  TEXT_FONT,
  withOpacity,
  wrapText,
  type Context,
  type Picture,
} from './canvas'
import { buildPriceTexts, drawPrice, EGG, measurePrice, preparePrice, type DrawnPrice, type PriceFigures } from './prices'

/**
 * The drawing below uses fixed positions measured on this size, such as 478 for the right edge
 * with its margin of 22. Changing these two numbers alone does not rescale it.
 */
export const CARD_WIDTH = 500
export const CARD_HEIGHT = 400

/**
 * An entry may carry its address under any of three names; `firstImage` tries them in the order
 * url, image, src.
 */
export type ShareImage = string | { url?: string; image?: string; src?: string }

export interface ShareCardOptions extends PriceFigures {
  type?: string
  layout?: string
  ipImage?: string
  title?: string
  promo?: string
  note?: string
  image?: string
  images?: ShareImage[]
  badge?: string
  /**
   * If this or `priceSub` is given, both are shown as they are and nothing is computed from the
   * price figures.
   */
  priceMain?: string
  priceSub?: string
  tag?: string
  /**
   * Only the first three entries are considered, and they are drawn only on a card without a
   * thumbnail.
   */
  metas?: (string | undefined)[]
  cta?: string
  avatar?: string
  /**
   * `plate`, the default, puts a pale plate behind the name; `light` writes it white with a
   * shadow. Other values give dark letters without a plate.
   */
  brandStyle?: string
}

const INK = '#171717'
const GREY = '#6f6a63'
const ORANGE = '#f59a23'
const CREAM = '#fff9ee'
const VIOLET = '#3d2350'

/** All dark enough for white words. */
const ACCENTS = {
  product: '#c24f0a',
  home: '#b05c00',
  task: '#b05c00',
  activity: '#b5432f',
  brand: '#13705f',
  game: '#6a48b8',
  trial: '#1f5c99',
  invite: '#c2410c',
  report: '#1f5c99',
  rental: '#13713a',
  recycle: '#13713a',
  groupbuy: '#bd2650',
  citywalk: '#0e6b5b',
  seckill: '#b91c1c',
  flash: '#b91c1c',
}

const has = (text?: string) => !!text?.trim()

/**
 * A single `image` wins over the list. Of the list only the first entry is tried, so an empty one
 * there gives an empty address, which loads no picture.
 */
export function firstImage({ image, images }: Pick<ShareCardOptions, 'image' | 'images'>): string {
  const first = images?.[0]
  return image || (typeof first === 'string' ? first : first?.url || first?.image || first?.src) || ''
}

/**
 * 500 points with 9.9 in cash and an old price of ¥29.90 give the egg mark with "500金蛋 ¥9.90" as
 * main and "¥29.90" as sub. The computed discount is used only when no tag was given.
 */
function priceRow(options: ShareCardOptions) {
  const { priceMain = '', priceSub = '', tag = '' } = options
  if (priceMain || priceSub) return { main: priceMain, sub: priceSub, tag }
  const { eggText, cashText, originalText, discountText } = buildPriceTexts(options)
  return { main: eggText ? [EGG + eggText, cashText].filter(Boolean).join(' ') : cashText, sub: originalText, tag: tag || discountText }
}

/**
 * Loads everything first, then paints from back to front: head, thumbnail, brand, badge, chips and
 * body. It does not call `ctx.draw`, so the caller has to commit the drawing.
 */
export async function drawShareCard(ctx: Context, options: ShareCardOptions): Promise<void> {
  const type = keysOf(ACCENTS).find((one) => one === options.type) ?? 'product'
  const accent = ACCENTS[type]
  const title = options.title?.trim() || getDefaultShareTitle()
  const { promo = '', note = '', layout } = options

  const price = priceRow(options)
  // `loadPicture` answers undefined instead of throwing, so one lost picture does not spoil the
  // others. Mascot and avatar each get a second try with the app's own picture.
  const [picture, mascot, avatar, main] = await Promise.all([
    loadPicture(firstImage(options)),
    loadPicture(options.ipImage).then((picture) => picture ?? loadPicture(SHARE_IP_IMAGE)),
    loadPicture(options.avatar).then((picture) => picture ?? loadPicture(APP_ICON)),
    preparePrice(price.main),
  ])
  // A picture that fails counts as none: the mascot fills its place, and no hole is left in the text.
  const isMascot = layout === 'ip' || !picture || (!layout && type === 'home')
  const thumbnail = isMascot ? picture : undefined
  // With a thumbnail the head is lower, because the thumbnail starts at 184 and needs the space
  // beneath it.
  const heroHeight = thumbnail ? 168 : 258

  fillRect(ctx, 0, 0, CARD_WIDTH, CARD_HEIGHT, '#ffffff')
  // Becomes true only when the head itself carries the words, so that the body does not repeat
  // them.
  let isTextInHero = false
  if (!isMascot) {
    drawCover(ctx, picture!, 0, 0, CARD_WIDTH, heroHeight)
    // Darkens the lowest 70 of the photo, where the white chip texts stand.
    fillRect(
      ctx,
      0,
      heroHeight - 70,
      CARD_WIDTH,
      70,
      gradient(ctx, [0, heroHeight - 70], [0, heroHeight], 'rgba(0, 0, 0, 0)', 'rgba(0, 0, 0, 0.35)'),
    )
  } else if (mascot) {
    fillRect(ctx, 0, 0, CARD_WIDTH, heroHeight, gradient(ctx, [0, 0], [CARD_WIDTH, heroHeight], shade(accent, 0.84), CREAM))
    drawWhole(ctx, mascot, 0, 0, CARD_WIDTH, heroHeight)
  } else if (layout === 'ip' && type === 'brand') {
    // The brand card shows the app's name when the mascot is missing; its title stays in the body.
    fillRect(ctx, 0, 0, CARD_WIDTH, heroHeight, gradient(ctx, [0, 0], [CARD_WIDTH, heroHeight], accent, ORANGE))
    drawText(ctx, getAppName(), CARD_WIDTH / 2, heroHeight / 2, {
      font: `bold 34px ${DISPLAY_FONT}`,
      colour: '#ffffff',
      baseline: 'middle',
      align: 'center',
    })
  } else {
    drawTextHero(ctx, accent, heroHeight, title, promo.trim() || note.trim())
    isTextInHero = true
  }

  if (thumbnail) drawThumbnail(ctx, thumbnail)
  drawBrandPlate(ctx, avatar, options.brandStyle)
  // An empty badge means none at all; only a missing one gets the label of the type.
  drawBadge(ctx, options.badge ?? t(`shareCard.badges.${type}`))
  if (!thumbnail) drawChips(ctx, options.metas ?? [], heroHeight - 24)
  // The body gets what the head has not shown. The head takes the note only when there is no
  // promo, so only then is the note withheld here.
  drawBody(ctx, {
    accent,
    isNarrow: !!thumbnail,
    title: isTextInHero ? '' : title,
    promo: isTextInHero ? '' : promo,
    note: isTextInHero && !has(promo) ? '' : note,
    price: { ...price, main },
    button: options.cta || t(`shareCard.buttons.${type}`),
  })
}

/**
 * Title, bar and description run downwards from 92. With one title line the bar is at 92 + 38 + 6
 * = 136 and the description at 149; with two they move to 174 and 187.
 */
export function drawTextHero(ctx: Context, accent: string, height: number, title: string, description = ''): void {
  const ground = ctx.createLinearGradient(0, 0, CARD_WIDTH, height)
  ground.addColorStop(0, accent)
  ground.addColorStop(0.58, shade(accent, 0.12))
  ground.addColorStop(1, VIOLET)
  fillRect(ctx, 0, 0, CARD_WIDTH, height, ground)
  fillDisc(ctx, 442, 34, 82, 'rgba(255, 255, 255, 0.12)')
  fillRounded(ctx, 346, height - 68, 128, 32, 16, 'rgba(255, 255, 255, 0.12)')

  // The font has to be set before `wrapText`, which measures with whatever font is current.
  setText(ctx, { font: `bold 30px ${DISPLAY_FONT}`, colour: '#ffffff', baseline: 'top' })
  const barTop = 92 + 38 * wrapText(ctx, title, 34, 92, 432, 38) + 6
  if (!description) return
  fillRect(ctx, 34, barTop, 34, 3, '#ffffff')
  setText(ctx, { font: `17px ${DISPLAY_FONT}`, colour: '#ffffff', baseline: 'top' })
  wrapText(ctx, description, 34, barTop + 13, 432, 24)
}

function drawThumbnail(ctx: Context, picture: Picture): void {
  // Saving and restoring keeps the shadow to the white frame; otherwise it would fall on
  // everything drawn later. The picture sits 3 inside the frame, hence its radius of 15 within 18.
  ctx.save()
  ctx.setShadow(0, 4, 14, 'rgba(23, 23, 23, 0.16)')
  fillRounded(ctx, 22, 184, 148, 148, 18, '#ffffff')
  ctx.restore()
  drawCover(ctx, picture, 25, 187, 142, 142, 15)
}

function drawBrandPlate(ctx: Context, avatar: Picture | undefined, style = 'plate'): void {
  const name = getAppName()
  const tagline = getAppTagline()
  const nameFont = `bold 24px ${DISPLAY_FONT}`
  const taglineFont = `16px ${DISPLAY_FONT}`
  // Text starts at 22 + indent: at 96 beside the avatar, which ends at 80, or at 72 without one.
  // The plate is as wide as the longer of the two texts needs.
  const indent = avatar ? 74 : 50
  if (style === 'plate')
    fillRounded(
      ctx,
      14,
      6,
      indent + Math.max(measure(ctx, name, nameFont), measure(ctx, tagline, taglineFont)) + 18,
      62,
      16,
      'rgba(255, 255, 255, 0.82)',
    )
  if (avatar) {
    // The disc is 3 wider all round than the avatar and shows as a pale rim. Both have their
    // middle at 51, 43.
    fillDisc(ctx, 51, 43, 32, 'rgba(255, 255, 255, 0.92)')
    drawCover(ctx, avatar, 22, 14, 58, 58, 29)
  }
  const isLight = style === 'light'
  ctx.save()
  if (isLight) ctx.setShadow(0, 0, 6, 'rgba(0, 0, 0, 0.5)')
  drawText(ctx, name, 22 + indent, 30, { font: nameFont, colour: isLight ? '#ffffff' : INK, baseline: 'middle' })
  drawText(ctx, tagline, 22 + indent, 52, { font: taglineFont, colour: isLight ? '#ffffff' : INK, baseline: 'middle' })
  ctx.restore()
}

function drawBadge(ctx: Context, text: string): void {
  if (!text) return
  const font = `bold 18px ${TEXT_FONT}`
  // The badge grows to the left from 478 with 12 on either side of the text. A text 36 wide starts
  // its box at 418.
  const badgeX = 478 - measure(ctx, text, font) - 24
  fillRounded(ctx, badgeX, 22, 478 - badgeX, 30, 8, 'rgba(0, 0, 0, 0.42)')
  drawText(ctx, text, badgeX + 12, 37, { font, colour: '#ffffff', baseline: 'middle' })
}

function drawChips(ctx: Context, texts: (string | undefined)[], middle: number): void {
  const font = `16px ${TEXT_FONT}`
  let x = 22
  // The cut to three comes before empty texts are skipped, so an empty one uses up a place but
  // leaves no gap.
  for (const text of texts.slice(0, 3)) {
    if (!text) continue
    const width = measure(ctx, text, font) + 20
    fillRounded(ctx, x, middle - 12, width, 24, 6, 'rgba(0, 0, 0, 0.35)')
    drawText(ctx, text, x + 10, middle, { font, colour: '#ffffff', baseline: 'middle' })
    x += width + 8
  }
}

interface Body {
  accent: string
  /** The text stands beside a thumbnail. */
  isNarrow: boolean
  title: string
  promo: string
  note: string
  price: { main: DrawnPrice; sub: string; tag: string }
  button: string
}

/**
 * The lowest point that the body's text may reach, 14 above the card's edge.
 */
const BODY_END = 386

/**
 * Decides first what fits and draws afterwards, since dropping one piece moves up those beneath
 * it.
 */
function drawBody(ctx: Context, body: Body): void {
  const { accent, isNarrow, title, price, button } = body
  const { x, top, width, lineHeight, size } = isNarrow
    ? { x: 188, top: 186, width: 290, lineHeight: 34, size: 26 }
    : { x: 22, top: 276, width: 456, lineHeight: 36, size: 27 }
  const hasPrice = !!(price.main.text || price.sub || price.tag)
  const priceGap = isNarrow ? 28 : 26
  let { promo, note } = body
  const titleStyle = { font: `bold ${size}px ${TEXT_FONT}`, colour: INK, baseline: 'top' } as const
  setText(ctx, titleStyle)
  // Counts with the title font set just above. An empty title has no lines, so the promo moves up
  // to the top.
  let titleLines = breakLines(ctx, title, width).length

  // These three are functions because title lines, promo and note still change: each check below
  // sees what the one before has dropped. 46 is a gap of 10 and the promo's band of 36.
  const textEnd = () => top + titleLines * lineHeight + (has(promo) ? 46 : 0)
  const noteHeight = () => (has(note) ? 26 : 0)
  const isTooHigh = () => textEnd() + noteHeight() + (hasPrice ? priceGap + 10 : 0) > BODY_END
  // The order sets what is given up first. On a wide card without a price, two lines, promo and
  // note end at 276 + 72 + 46 + 26 = 420; with one line they end at 384 and the rest stays.
  if (titleLines > 1 && isTooHigh()) titleLines = 1
  if (isTooHigh()) note = ''
  if (isTooHigh()) promo = ''

  if (title) {
    setText(ctx, titleStyle)
    // The reduced line count is the limit here, so a title cut to one line ends in "…".
    wrapText(ctx, title, x, top, width, lineHeight, titleLines)
  }
  if (has(promo)) drawPromo(ctx, promo, accent, x, top + titleLines * lineHeight + 10)
  if (has(note)) drawText(ctx, note, x, textEnd() + 4, { font: `18px ${TEXT_FONT}`, colour: GREY, baseline: 'top' })

  const buttonFont = `bold 22px ${TEXT_FONT}`
  // The button keeps its right edge at 478 and grows to the left. A label 88 wide gives 132, while
  // short ones get the minimum of 108.
  const buttonWidth = Math.max(108, measure(ctx, button, buttonFont) + 44)
  const buttonLeft = 478 - buttonWidth
  if (hasPrice) drawPriceRow(ctx, price, accent, x, textEnd() + noteHeight() + priceGap, buttonLeft - 12, isNarrow)
  fillRounded(ctx, buttonLeft, 338, buttonWidth, 40, 20, gradient(ctx, [buttonLeft, 338], [478, 338], accent, shade(accent, -0.18)))
  drawText(ctx, button, buttonLeft + buttonWidth / 2, 359, { font: buttonFont, colour: '#ffffff', baseline: 'middle', align: 'center' })
}

function drawPromo(ctx: Context, text: string, accent: string, x: number, top: number): void {
  const font = `bold 22px ${TEXT_FONT}`
  // A long promo stops at the right margin and is shortened inside its band.
  const width = Math.min(measure(ctx, text, font) + 30, 478 - x)
  fillRounded(ctx, x, top, width, 36, 10, withOpacity(accent, 0.12))
  setText(ctx, { font, colour: accent, baseline: 'middle' })
  // The padding is 30, but 29 is taken off: the spare unit keeps a text that just fits from being
  // shortened by rounding.
  wrapText(ctx, text, x + 15, top + 18, width - 29, 36, 1)
}

/**
 * A long price is written smaller: without it an old one would stand there alone. What does not fit beside it is left out and takes
 * no room. The first of two rows ends above the button, the second beside it.
 */
function drawPriceRow(
  ctx: Context,
  { main, sub, tag }: Body['price'],
  accent: string,
  startX: number,
  baseline: number,
  limit: number,
  isTwoRows: boolean,
): void {
  const subFont = `20px ${TEXT_FONT}`
  const tagFont = `bold 17px ${TEXT_FONT}`
  let x = startX
  let y = baseline
  if (main.text) {
    const room = (isTwoRows ? 478 : limit) - x
    // Scales down from 30 and never up. A price that is 450 wide at 30 with room for 336 gives
    // 22.4, rounded down to 22.
    const size = Math.min(30, Math.floor((30 * room) / measurePrice(ctx, main, 30)))
    drawPrice(ctx, main, x, y, size, accent)
    x += measurePrice(ctx, main, size) + 12
  }
  // The second row starts at the left again, so the width of the main price no longer matters to
  // what follows.
  if (isTwoRows) {
    x = startX
    y += 26
  }
  const subWidth = sub ? measure(ctx, sub, subFont) : 0
  // If the old price does not fit, `x` stays where it is and the tag may take the place.
  if (sub && x + subWidth + 10 <= limit) {
    drawStruck(ctx, sub, x, y, subWidth, subFont)
    x += subWidth + 10
  }
  const tagWidth = tag ? measure(ctx, tag, tagFont) + 16 : 0
  if (tag && x + tagWidth <= limit) {
    fillRounded(ctx, x, y - 22, tagWidth, 26, 6, withOpacity(accent, 0.12))
    drawText(ctx, tag, x + 8, y - 4, { font: tagFont, colour: accent })
  }
}

/** An old price with the line through it. */
export function drawStruck(ctx: Context, text: string, x: number, baseline: number, width: number, font: string): void {
  drawText(ctx, text, x, baseline, { font, colour: GREY })
  // The line is 1.5 thick and its middle lies 7 above the baseline. `width` must have been
  // measured with the same font, or the line misses the ends of the text.
  fillRect(ctx, x, baseline - 7.75, width, 1.5, GREY)
}

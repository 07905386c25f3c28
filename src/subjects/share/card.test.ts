/*
 * Checks line breaking, price texts and the whole share card against a fake canvas that records
 * the words instead of painting them. Since width there is simply characters times font size, the
 * expected line breaks can be worked out by hand. The card tests replace the picture download with
 * a failure or a fixed answer, then look at which words were written and which were dropped to
 * make room.
 */
import { expect, it, vi } from 'vitest'
import { platform } from '@tests/platform'
import { wrapText, type Context } from './canvas'
import { drawShareCard, type ShareCardOptions } from './card'
import { buildPriceTexts } from './prices'

/** Each character is as wide as its font is high. */
function canvas() {
  const texts: { text: string; x: number; y: number }[] = []
  // Only reads are intercepted, so assigning `ctx.font` still lands in the state and the next
  // `measureText` uses that size. Any other name yields a function that does nothing.
  const ctx = new Proxy({ font: '10px x' } as Record<string, unknown>, {
    get: (state, name) =>
      name === 'font'
        ? state.font
        : name === 'measureText'
          ? (text: string) => ({ width: [...text].length * Number.parseFloat(/([\d.]+)px/.exec(String(state.font))![1]!) })
          : name === 'fillText'
            ? (text: string, x: number, y: number) => void texts.push({ text, x, y })
            : name === 'createLinearGradient'
              ? () => ({ addColorStop: vi.fn() })
              : vi.fn(),
  }) as unknown as Context
  return { ctx, texts }
}

async function drawnTexts(options: ShareCardOptions): Promise<string[]> {
  const { ctx, texts } = canvas()
  await drawShareCard(ctx, options)
  // No text may start below 386, the end of the card's body, whatever the options are.
  expect(texts.filter(({ y }) => y > 386)).toEqual([])
  return texts.map(({ text }) => text)
}

// At 10px a width of 50 holds five characters. Eleven characters need a shortened second line, and
// the "…" takes a place too, so four remain before it. Each egg counts as one character although
// it is two code units.
it.each([
  ['十个字正好放进两行里', 2, ['十个字正好', '放进两行里']],
  ['十个字正好放进两行里了', 2, ['十个字正好', '放进两行…']],
  ['一行就够', 1, ['一行就够']],
  ['🥚🥚🥚🥚🥚🥚', 1, ['🥚🥚🥚🥚…']],
])('wraps %s', (text, maxLines, lines) => {
  const { ctx, texts } = canvas()
  expect(wrapText(ctx, text, 0, 0, 50, 12, maxLines)).toBe(lines.length)
  expect(texts).toEqual(lines.map((line, index) => ({ text: line, x: 0, y: index * 12 })))
})

it.each([
  [{ points: 500, cashPrice: 9.9, originalPrice: '¥29.90' }, ['500金蛋', '¥9.90', '¥29.90', '不止50%']],
  [{ cashPrice: '10', originalPrice: 15 }, ['', '¥10', '¥15', '省33%']],
  [{ cashPrice: 10, originalPrice: 10 }, ['', '¥10', '¥10', '']],
  [{}, ['', '', '', '']],
])('writes the prices %j', (figures, texts) => {
  const { eggText, cashText, originalText, discountText } = buildPriceTexts(figures)
  expect([eggText, cashText, originalText, discountText]).toEqual(texts)
})

// Before any picture has come: what came once is kept.
it('writes the words into the head when no picture loads', async () => {
  platform.fails('downloadFile', 'offline')
  // `constructor` is no listed type but a name that every object inherits; it must fall back to
  // the product card.
  const texts = await drawnTexts({ type: 'constructor', title: '周末去喝茶', promo: '两人同行', note: '小河直街' })
  expect(texts.slice(0, 2)).toEqual(['周末去喝茶', '两人同行'])
  expect(texts.filter((text) => text === '周末去喝茶')).toHaveLength(1)
  expect(texts).toEqual(expect.arrayContaining(['小河直街', '去看看']))
})

it('drops lines, then the note, then the selling line, so that all of the rest fits', async () => {
  // 22 characters: at 27px a line of 456 holds 16, so the title needs two lines.
  const title = '手作粗陶茶壶一壶两杯适合周末慢慢喝的一套茶具'
  platform.answers('downloadFile', { tempFilePath: 'tmp/a' })
  const shown = { title, promo: '限时', note: '包邮', image: 'https://a.cn/a.png', cta: '去' }
  const all = await drawnTexts({ ...shown, metas: ['新品', '', '三店可取', '四'] })
  expect(all).toEqual(expect.arrayContaining(['手作粗陶茶壶一壶两杯适合周末慢…', '限时', '包邮', '新品', '三店可取']))
  expect(all).not.toContain('四')

  // With a price the text would end at 384 + 36 = 420. Without the note it is 394, still too low,
  // so the promo goes as well.
  const priced = await drawnTexts({ ...shown, points: 500, originalPrice: 29.9 })
  expect(priced).toEqual(expect.arrayContaining(['500金蛋', '¥29.90']))
  expect(priced).not.toContain('包邮')
  expect(priced).not.toContain('限时')

  // At 30px these 15 characters alone take 450, but only 336 are free before the button, so the
  // price must shrink and stay in one piece.
  expect(await drawnTexts({ ...shown, points: 1980, cashPrice: 199.5, originalPrice: 269 })).toContain('1,980金蛋 ¥199.50')
})

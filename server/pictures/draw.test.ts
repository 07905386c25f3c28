/*
 * Checks the breaking of lines by their text, and drawing by decoding the finished files: single
 * points of the picture, and title and page heights of the document. Nothing is compared with a
 * stored picture.
 */
import { PDFDocument } from 'pdf-lib'
import sharp from 'sharp'
import { expect, it } from 'vitest'
import { joinPages } from '../pdf'
import { drawPicture, linesOf } from './draw'

// A width of 106 at size 20 leaves room for 5.3 times the size: five Chinese signs fit, a sixth
// doesn't. In the first case 六 and its comma are one piece, so both open the second line.
it.each([
  ['Chinese ends anywhere, but not before a comma', '一二三四五六，七八', 3, ['一二三四五', '六，七八']],
  ['words of letters stay whole', 'A walk by the river', 3, ['A walk by', 'the river']],
  ['what is wider than a line is parted', 'aaaaaaaaaaaaaaaaaa', 3, ['aaaaaaaaa', 'aaaaaaaaa']],
  ['the last line tells that there was more', '一二三四五六七八九十再来一些', 2, ['一二三四五', '六七八九…']],
  ['emoji leave no gap', '老茶 🍵 好喝 ❤️', 1, ['老茶 好喝']],
])('%s', async (_, words, lines, expected) => {
  expect(await linesOf({ words, size: 20, width: 106, lines })).toEqual(expected)
})

it('draws words, with whatever signs, over shapes and pictures, and joins pages', async () => {
  const ground = '<rect width="100" height="50" fill="#fff"/>'
  const red = await drawPicture(10, 10, ['<rect width="10" height="10" fill="#f00"/>'])
  const picture = await drawPicture(100, 50, [
    ground,
    { picture: red, x: 80, y: 0, width: 20, height: 20 },
    { words: '<金&蛋"\uFFFF', x: 5, y: 40, size: 20, color: '#000', weight: 600 },
  ])
  const { data, info } = await sharp(picture).removeAlpha().raw().toBuffer({ resolveWithObject: true })
  const at = (x: number, y: number) => [...data.subarray((y * info.width + x) * 3, (y * info.width + x) * 3 + 3)]
  expect([at(90, 10), at(60, 10)]).toEqual([
    [255, 0, 0],
    [255, 255, 255],
  ])
  // Without alpha, a row is 100 points of 3 values, hence 300. The cut begins at a whole row, so
  // `i % 300` still gives the column.
  const isInked = (from: number, to: number) =>
    data.subarray(25 * 300, 42 * 300).some((value, i) => value < 80 && i % 300 >= from * 3 && i % 300 < to * 3)
  expect([isInked(5, 15), isInked(18, 36), isInked(90, 100)]).toEqual([true, true, false])

  const pages = await PDFDocument.load(await joinPages([picture, await drawPicture(50, 50, [ground], 'jpeg')], '金蛋'))
  // Pages are 595 wide: 100 by 50 becomes 297.5 high, and the square 595.
  expect([pages.getTitle(), ...pages.getPages().map((page) => page.getHeight())]).toEqual(['金蛋', 297.5, 595])
})

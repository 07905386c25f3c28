/*
 * Pins the numbers of the emoji table and the way `tokenizeEmoji` cuts a text into pictures and
 * plain text.
 */
import { expect, it } from 'vitest'
import { EMOJI_ORDER, EMOJI_TABLE, tokenizeEmoji } from '.'

const shown = (text?: string) => tokenizeEmoji(text).map((segment) => (segment.type === 'img' ? segment.key : segment.text))

it('keeps the numbers that stand in stored texts', () => {
  expect(EMOJI_ORDER).toHaveLength(81)
  expect(EMOJI_TABLE['😭']).toMatchObject({ idx: 16, file: 'sad_1.png', label: '大哭' })
  expect(EMOJI_TABLE['\u2764\uFE0F']).toMatchObject({ idx: 30, file: 'gesture_7.png' })
  expect(EMOJI_TABLE['🙏']).toMatchObject({ idx: 80, file: 'extra_ganxie.png', label: '感谢' })
})

// 99 fits the two-digit token but has no entry, so it comes back as text of its own; 123 has three
// digits and is never cut out, so it keeps its leading space.
it.each([
  ['好👍', ['好', 't24']],
  ['[:pembrik_7:]哈[:pembrik_07:]', ['t7', '哈', 't7']],
  ['😀😀\u270C\uFE0F', ['t0', 't0', 't79']],
  ['[:pembrik_99:] [:pembrik_123:]', ['[:pembrik_99:]', ' [:pembrik_123:]']],
  ['\u2764', ['\u2764']],
  ['👍🏻👍', ['👍🏻', 't24']],
  ['👩\u200D🚀 \u2764\uFE0F\u200D🔥🔥', ['👩\u200D🚀 \u2764\uFE0F\u200D🔥', 't32']],
  ['', ['']],
  [undefined, ['']],
])('cuts %j', (text, segments) => {
  expect(shown(text)).toEqual(segments)
})

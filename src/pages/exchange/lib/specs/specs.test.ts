import { expect, it } from 'vitest'
import { mergeSpecGroups, parseSpecGroups } from './groups'
import { expandSizeRange, normalizeSizeToken, sizesInText, splitSizeValues } from './sizes'

it.each([
  ['S-XL', ['S', 'M', 'L', 'XL']],
  ['m ~ xxl', ['M', 'L', 'XL', '2XL']],
  ['36码至40码', ['36', '37', '38', '39', '40']],
  ['xxl', ['XXL']],
  ['M码', ['M码']],
  ['均码装', ['均码装']],
  ['XL-S', []],
  ['1-100', []],
  ['S-7XL', []],
  ['S-M-L', []],
  ['红色', []],
])('reads the sizes of %s', (text, sizes) => {
  expect(expandSizeRange(text)).toEqual(sizes)
})

it('reads sizes out of lists and texts', () => {
  expect(['XXXXXXL', ' x l ', '36码'].map(normalizeSizeToken)).toEqual(['6XL', 'XL', '36'])
  expect(expandSizeRange('30-80')).toHaveLength(51)
  expect(splitSizeValues(['S-XL/2XL', ['M', '红']])).toEqual(['S', 'M', 'L', 'XL', '2XL'])
  expect(sizesInText('颜色：黑色 尺码：S-XL')).toEqual(['S', 'M', 'L', 'XL'])
  expect(sizesInText('尺寸: 36~40 码数：free')).toEqual(['36', '37', '38', '39', '40', 'F'])
})

it('makes one list of groups of what the server and the shop say', () => {
  const parsed = parseSpecGroups('{"Colors":"红,蓝/绿","材质":"棉,麻","产地":["杭州"],"spec":"尺码：S-M","skus":[{"size":"XL"}]}')
  expect(parsed).toEqual([
    { key: 'Colors', name: '颜色', values: ['红', '蓝', '绿'] },
    { key: 'sizes', name: '尺码', values: ['S', 'M'] },
  ])
  expect(parseSpecGroups({ skus: [{ 尺码: 'S' }, { 尺码: 'M' }] })).toEqual([{ key: 'sizes', name: '尺码', values: ['S', 'M'] }])
  expect([parseSpecGroups('{'), parseSpecGroups(null), parseSpecGroups({ size: 'M' })]).toEqual([[], [], []])
  expect(
    mergeSpecGroups(
      [
        { key: 'colors', name: '色', values: ['', '黑'], hint: 1 },
        { key: 'sizes', values: [] },
      ],
      undefined,
      parsed,
    ).map(({ name, values }) => [name, values]),
  ).toEqual([
    ['色', ['黑']],
    ['尺码', ['S', 'M']],
  ])
})

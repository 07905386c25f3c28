import { expect, it } from 'vitest'
import { normalizeLevelTags, schoolShortName } from './schools'

it.each([
  ['北京大学', '北京'],
  ['中山大学（珠海校区）', '中山'],
  ['中国人民大学（苏州校区)', '人民'],
  ['深圳职业技术学院', '深圳'],
  ['华南理工大学', '理工'],
  ['', '高校'],
])('%s is short for %s', (name, short) => expect(schoolShortName(name)).toBe(short))

it('reads levels from a list or a text', () => {
  expect([['211', ' 双一流 ', ''], '211，双一流/985', undefined].map(normalizeLevelTags)).toEqual([
    ['211', '双一流'],
    ['211', '双一流', '985'],
    [],
  ])
})

import { expect, it } from 'vitest'
import { normalizeCityName } from './city-name'

it('knows a city by whatever name it comes', () => {
  const names = {
    广州市: '广州',
    广东省广州市: '广东省广州',
    ' 广东省 广州市 ': '广州',
    '%E5%B9%BF%E5%B7%9E': '广州',
    'å¹¿å·žå¸‚': '广州',
    锡林郭勒盟: '锡林郭勒',
    '北京 朝阳区': '朝阳区',
    'é广州%': '广州',
    Guangzhou: '',
    京: '',
  }
  expect(Object.fromEntries(Object.keys(names).map((name) => [name, normalizeCityName(name)]))).toEqual(names)
  expect(normalizeCityName(undefined)).toBe('')
})

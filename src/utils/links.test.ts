import { expect, it } from 'vitest'
import { linkIn } from './links'

it.each([
  ['7.43 复制打开看看【小满的作品】新店，真香 https://v.example.com/iRNBho5/ Q@K.Jv 01/23', 'https://v.example.com/iRNBho5/'],
  ['HTTP://s.example.com/a/Xy1，复制本条信息，打开 App 查看！', 'HTTP://s.example.com/a/Xy1'],
  ['https://example.com/a_(1)?b=%E4&c=2,3#d', 'https://example.com/a_(1)?b=%E4&c=2,3#d'],
  ['My post (https://example.com/b) and “https://example.com/c”', 'https://example.com/b'],
  ['example.com/mine ', 'example.com/mine '],
])('takes of %j the address', (pasted, link) => {
  expect(linkIn(pasted)).toBe(link)
})

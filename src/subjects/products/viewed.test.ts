import { expect, it } from 'vitest'
import { forgetViewed, keepViewed, viewedProducts } from './viewed'

it('keeps each product once, the latest first, and those of brands apart', () => {
  const look = (id: number, source: string) => keepViewed({ id, source, name: `${source} ${id}`, points: 1, cash: 0 })
  look(1, 'integral')
  look(1, 'merchant')
  look(2, 'integral')
  look(1, 'integral')
  expect(viewedProducts().map(({ name }) => name)).toEqual(['integral 1', 'integral 2', 'merchant 1'])
  forgetViewed([{ id: 1 }])
  expect(viewedProducts().map(({ name }) => name)).toEqual(['integral 2', 'merchant 1'])
})

import { expect, it } from 'vitest'
import { isYes, recordOf, textIn, type Foreign } from './fields'

it('reads the fields that a record has, and those of the records inside it, but no others', () => {
  const order: Foreign<{ title: string; shop?: { name: string } }> = recordOf<unknown>('{ "title": " Tea ", "shop": { "name": "Pond" } }')
  expect([textIn(order, 'title'), textIn(order.shop, 'name')]).toEqual(['Tea', 'Pond'])
  // @ts-expect-error a name that is gone must not pass the type check
  expect(textIn(order, 'headline')).toBe('')
  // @ts-expect-error nor one of another record
  expect(textIn(order.shop, 'title')).toBe('')
})

it('takes true, 1 and "1" for a yes, and no other status', () => {
  expect([true, 1, '1', false, 0, '0', 2, 'true', undefined].map(isYes)).toEqual([true, true, true, ...Array<boolean>(6).fill(false)])
})

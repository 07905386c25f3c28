/*
 * Checks that a related product shows eggs and cash together, and cash alone when the egg price is
 * 0.
 */
import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import RelatedThing from './RelatedThing.vue'

it('names the whole price of what a post is about, also where it takes no eggs', () => {
  const wordsOf = (price: object) =>
    mount(RelatedThing, { props: { thing: { type: 'product', target_id: 34, title: '', ...price } } }).text()
  // The s flag lets the dot cross line breaks.
  expect(wordsOf({ integral_price: 150, cash_price: 9 })).toMatch(/150.*¥9/s)
  expect(wordsOf({ integral_price: 0, cash_price: 5 })).toContain('¥5')
})

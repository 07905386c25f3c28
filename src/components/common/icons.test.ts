import { mount } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { glyphs } from '@/generated/glyphs'
import { hasGlyph, resolveGlyphName } from '@/icons/resolve'
import GameIpIcon from './GameIpIcon.vue'
import IconFont from './IconFont.vue'

it.each([
  [{ type: ' star ', size: '20' }, glyphs.star, 'font-size: 20px'],
  [{ type: 'bi-gift-fill', size: '2em' }, glyphs['gift-filled'], 'font-size: 2em'],
  [{ type: 'constructor' }, 'inside', 'font-size: 16px'],
  [{ type: 'star', customPrefix: 'other' }, 'inside', 'font-size: 16px'],
])('draws %j', async (props, text, style) => {
  const icon = mount(IconFont, { props, slots: { default: 'inside' } })
  expect(icon.text()).toBe(text)
  expect(icon.attributes('style')).toContain(style)
  await icon.trigger('click')
  expect(icon.emitted('click')).toHaveLength(1)
})

it('knows the names that servers use', () => {
  const sent = [
    'bi-bag-check-fill',
    'bi-shop-window',
    'bi-calendar2-week',
    'bi-person-badge-fill',
    'bi-cash-coin',
    'bi-check2-circle-fill',
    'bi-house-door',
    'bi-train-front-fill',
  ]
  expect(sent.map(resolveGlyphName)).toEqual([
    'shop-filled',
    'shop',
    'calendar',
    'person-filled',
    'wallet',
    'checkbox-filled',
    'home',
    'paperplane-filled',
  ])
  expect(['gift', 'bi-gift-fill', '/static/level/2.png', 'V2', null].map(hasGlyph)).toEqual([true, true, false, false, false])
})

it('shows the picture that a name of the icon font stands for', () => {
  expect(
    mount(GameIpIcon, { props: { name: 'wallet-filled' } })
      .find('image')
      .attributes('src'),
  ).toContain('/game_icon_coin_bag.png')
})

it.each([
  [10, '9rpx'],
  ['abc', '22rpx'],
  ['80', '44rpx'],
])('takes the size %j', (size, glyph) => {
  expect(
    mount(GameIpIcon, { props: { name: 'no_such', size } })
      .findComponent(IconFont)
      .props('size'),
  ).toBe(glyph)
})

it('stands a glyph in for a picture that does not load, until the icon changes', async () => {
  const icon = mount(GameIpIcon, { props: { name: 'gift', size: 40 } })
  await icon.find('image').trigger('error')
  expect(icon.text()).toBe(glyphs['star-filled'])
  await icon.setProps({ name: 'star' })
  expect(icon.find('image').exists()).toBe(true)
})

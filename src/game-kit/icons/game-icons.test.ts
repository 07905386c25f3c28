/*
 * Checks how icons are found and dealt. Addresses are compared by icon name, and the random picks
 * by their size and distinct members, since their order changes from run to run.
 */
import { expect, it } from 'vitest'
import {
  DEFAULT_IP_ICON_POOL,
  IP_ICON_ALIASES,
  IP_ICON_NAMES,
  buildIpIconPairDeck,
  getEmojiIpIconUrl,
  getGameIpIconUrl,
  getIpIconUrl,
  getIpIconUrlByAlias,
  pickIpIcons,
} from '.'

/**
 * Gives the icon's name from its address, or the text itself where it is no icon address, so a
 * failed lookup stays visible.
 */
const fileOf = (url: string) => /game_icon_(\w+)\.png\?v=\w+$/.exec(url)?.[1] ?? url

it('finds pictures by name, old name, game and emoji, and none for what it does not know', () => {
  expect(fileOf(getIpIconUrl('card_rank_Q'))).toBe('card_rank_Q')
  expect(getIpIconUrl('wallet-filled')).toBe('')
  expect(fileOf(getIpIconUrlByAlias('wallet-filled'))).toBe('coin_bag')
  expect(fileOf(getGameIpIconUrl('guaguale'))).toBe('ticket')
  expect(getGameIpIconUrl('scratch-card')).toBe(getGameIpIconUrl('guaguale'))
  expect(getGameIpIconUrl('Water-Sort')).toBe(getGameIpIconUrl('water_sort'))
  expect(fileOf(getEmojiIpIconUrl('❤️'))).toBe('heart_red')
  expect(fileOf(getEmojiIpIconUrl('gift-filled'))).toBe('gift')
  for (const find of [getIpIconUrl, getIpIconUrlByAlias, getGameIpIconUrl, getEmojiIpIconUrl])
    expect([find('constructor'), find(''), find(undefined)]).toEqual(['', '', ''])
})

it('has a picture for every name it hands out', () => {
  expect(DEFAULT_IP_ICON_POOL).toHaveLength(51)
  expect([...DEFAULT_IP_ICON_POOL, ...Object.values(IP_ICON_ALIASES)].filter((name) => !IP_ICON_NAMES.has(name))).toEqual([])
})

it('picks each icon once', () => {
  // `star-filled` resolves to `star` and merges with it, and the unknown and empty names drop out:
  // five are asked for, two come.
  expect(pickIpIcons(5, ['star', 'star-filled', 'gift', 'no_such', '']).sort()).toEqual(['gift', 'star'])
  expect(pickIpIcons('x')).toEqual([])
  // Asking for more than the pool holds gives the whole pool of 51.
  expect(new Set(pickIpIcons(60)).size).toBe(51)
})

it('deals each icon in pairs', () => {
  const deck = buildIpIconPairDeck(32)
  expect(deck).toHaveLength(64)
  expect(new Set(deck).size).toBe(32)
  // A pool smaller than the number of pairs is used in turn, so one icon fills all three pairs.
  expect(buildIpIconPairDeck(3, ['gift'])).toEqual(Array(6).fill('gift'))
  expect(() => buildIpIconPairDeck(4, ['no_such'])).toThrow('可用 IP 图标为空，无法生成牌堆')
})

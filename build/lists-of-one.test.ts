import { expect, it } from 'vitest'
import { listsOfOne } from './lists-of-one'

const inTemplate = (template: string) => `<template>${template}</template>`

it.each([
  ['<view :key="deals" />', '<view v-for="onlyOne in [String(deals)]" :key="onlyOne" />'],
  [
    '<view v-if="a" :key="b">1</view><view v-else :key="c">2</view>',
    '<template v-if="a"><view  v-for="onlyOne in [String(b)]" :key="onlyOne">1</view></template>' +
      '<template v-else><view  v-for="onlyOne in [String(c)]" :key="onlyOne">2</view></template>',
  ],
  // What others put into it stays where it is, and lists have their keys already.
  ['<view :key="text"><slot /></view>', '<view ><slot /></view>'],
  ['<view v-for="one in all" :key="one" />', '<view v-for="one in all" :key="one" />'],
  ['<template v-for="one in all"><view :key="one" /></template>', '<template v-for="one in all"><view :key="one" /></template>'],
  // Whoever listens for a key still hears it.
  ['<view v-for="one in all" :key="one" /><till @key="type" />', '<view v-for="one in all" :key="one" /><till @key="type" />'],
])('lets %s be made anew in a mini program', (written, built) => {
  expect(listsOfOne(inTemplate(written))).toBe(inTemplate(built))
})

import { expect, it } from 'vitest'
import { lostDirectives } from './lost-directives'

const PAGE = `<template>
  <till v-if="guest" :sum="sum" @key="type" @charge="charge" />
  <view v-else @click="scan" />
  <!-- #ifdef H5 --><view @wheel="zoom" /><!-- #endif -->
</template>`
const TILL = '<till wx:if="{{a}}" u-p="{{b}}" bindkey="{{c}}" bindcharge="{{d}}"/>'
const SCAN = '<view wx:else bindtap="{{e}}"/>'

it.each([
  ['nothing', TILL + SCAN, []],
  ['a listener', TILL.replace('bindkey', 'key') + SCAN, ['the build has lost @key="type"']],
  // What the framework asks by itself doesn't stand for it.
  ['a condition', TILL.replace('{{a}}', '{{b}}') + SCAN, ['the build has lost v-if="guest"']],
])('finds that %s was lost', (_, built, lost) => {
  expect(lostDirectives(PAGE, built)).toEqual(lost)
})

import type { Plugin } from 'vite'

const AWAY = `<script setup lang="ts">
uni.switchTab({ url: '/pages/home/index' })
</script>

<template>
  <view />
</template>
`

/** The pages of src/pages/dev are for those who build the app: in a build for members they only lead home. */
export const withoutTrialPages = (): Plugin => ({
  name: 'without-trial-pages',
  apply: 'build',
  enforce: 'pre',
  load: (id) => (/\/src\/pages\/dev\/[^?]*\.vue$/.test(id) ? AWAY : null),
})

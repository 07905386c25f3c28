import { existsSync, readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import uniModule from '@dcloudio/vite-plugin-uni'
import pages, { PageContext } from '@uni-helper/vite-plugin-uni-pages'
import { defineConfig } from 'vite'
import { asNeeded } from './build/as-needed'
import { buttonWords } from './build/button-words'
import { compressed } from './build/compressed'
import { fontFiles } from './build/font-files'
import { firstPage } from './build/first-page'
import { leftParts } from './build/left-parts'
import { DEV_API, DEV_APP } from './build/machine.mjs'
import { componentsAsOnTheWeb } from './build/mini-components'
import { nativeApp } from './build/native-app'
import { notices } from './build/notices'
import { offlineWorker } from './build/offline-worker'
import { ownScriptsOnly } from './build/own-scripts'
import { packs } from './build/packs'
import { pageFrame } from './build/page-frame'
import { startAgainForNewAreas } from './build/new-areas'
import { pageFiles } from './build/page-files'
import { partsLater } from './build/parts-later'
import { ENTRY_PAGE, findMainAreas, mendPageList, PAGE_LIST, readPagesQuickly } from './build/page-list'
import { tellPagesApart } from './build/page-names'
import { withoutTrialPages } from './build/trial-pages'
import { noStrangers } from './build/no-strangers'
import { secondTaps } from './build/second-taps'
import { needsSignKey } from './build/sign-key'
import { splitPackages } from './build/split-packages'
import { hostSettings } from './build/host-settings'

// This plugin is CommonJS: seen from an ES module, its function is one level deeper.
const uni = (uniModule as unknown as { default: typeof uniModule }).default

const mainAreas = findMainAreas()
const subPackages = ['src/pages', 'src/pages-h5']
  .filter((folder) => existsSync(folder))
  .flatMap((folder) =>
    readdirSync(folder, { withFileTypes: true })
      .filter((area) => area.isDirectory())
      .map(({ name }) => `${folder}/${name}`),
  )
  .filter((folder) => !mainAreas.has(folder))

const pageOptions = { homePage: ENTRY_PAGE, subPackages, exclude: ['**/components/**', '**/lib/**'], dts: false }

mendPageList()
readPagesQuickly()
tellPagesApart()
// The framework decides by this list whether the app has pages to go to at all, before the plugin would write the first one.
if (!existsSync(PAGE_LIST)) await new PageContext(pageOptions).updatePagesJSON()

/** Digits of one width, so that a later build sorts after an earlier one as text. */
process.env.VITE_APP_BUILD_ID ??= new Date().toISOString().replace(/\D/g, '').slice(0, 14)

/** The mixins of the design hold nested rules, and a page writes its own declarations after them: that is as it should be. */
function tellOfStyles(message: string): void {
  if (!/mixed-decls|repetitive deprecation/.test(message)) console.warn(message)
}

export default defineConfig({
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  plugins: [
    needsSignKey(),
    noStrangers(),
    withoutTrialPages(),
    pageFrame(),
    buttonWords(),
    partsLater(),
    pages(pageOptions),
    packs(),
    componentsAsOnTheWeb(),
    nativeApp(),
    uni(),
    ownScriptsOnly(),
    leftParts(),
    secondTaps(),
    asNeeded(),
    pageFiles(),
    firstPage(),
    fontFiles(),
    notices(),
    offlineWorker(),
    compressed(),
    splitPackages(subPackages),
    hostSettings(),
    startAgainForNewAreas([...subPackages, ...mainAreas]),
  ],
  css: { preprocessorOptions: { scss: { logger: { warn: tellOfStyles } } } },
  server: {
    port: Number(new URL(DEV_APP).port),
    // The framework would let every web page that a developer opens read all files of theirs.
    cors: false,
    fs: { strict: true },
    // What the built app finds on its own address, since the same server answers both.
    proxy: {
      '/api': { target: DEV_API, ws: true },
      // Links to the site name the address by which it was reached.
      '^/(invite|s|campus)/': { target: DEV_API },
      '^/(static/(images|dramas)|uploads|h5web|h5/api)/': DEV_API,
      // The build puts the files of an area beside its pages.
      '^/pages/[^/]+/static/': { bypass: ({ url }) => `/src${url}` },
    },
  },
})

/**
 * Makes the picture at the top of README.md from pictures of the walk:
 *   npm run walk -- src/pages/home src/pages/tab-task src/pages/tab-exchange src/pages/game/index.vue src/pages/citywalk/index.vue
 *   npm run portrait
 */
import { mkdirSync } from 'node:fs'
import sharp from 'sharp'

const PAGES = ['home/index', 'tab-task/index', 'tab-exchange/index', 'game/index', 'citywalk/index']
const [WIDTH, HEIGHT, GAP] = [375, 812, 25]

const corners = Buffer.from(`<svg width="${WIDTH}" height="${HEIGHT}"><rect width="${WIDTH}" height="${HEIGHT}" rx="32"/></svg>`)
const phones = await Promise.all(
  PAGES.map(async (page, index) => ({
    input: await sharp(`dist/walk/pages/${page}-en-in.jpg`)
      .composite([{ input: corners, blend: 'dest-in' }])
      .png()
      .toBuffer(),
    left: index * (WIDTH + GAP),
    top: 0,
  })),
)
mkdirSync('docs', { recursive: true })
const { size } = await sharp({
  create: { width: PAGES.length * (WIDTH + GAP) - GAP, height: HEIGHT, channels: 4, background: 'transparent' },
})
  .composite(phones)
  .webp({ quality: 80 })
  .toFile('docs/app.webp')
console.log(`docs/app.webp, ${Math.round(size / 1000)} KB`)

/** Draws the mascots, and with them the pictures that the app ships beside its pages: tab icons, marks on the map, what shows without a server. */
import { mkdirSync, readFileSync, readdirSync, rmSync } from 'node:fs'
import { icons } from '@iconify-json/ph'
import sharp from 'sharp'
import { centred, drawPoster } from '../server/pictures/poster'
import { GOLDEN } from '../src/subjects/members/invite/posters'
import { thing } from './artwork/drawing'

const MASCOTS = 'build/artwork/mascots'
const SERVED = 'server/static/images/pembrik'
mkdirSync(SERVED, { recursive: true })
await Promise.all(
  readdirSync(MASCOTS).map((file) =>
    sharp(`${MASCOTS}/${file}`, { density: 192 })
      .resize(480, 480, { fit: 'contain', background: '#0000' })
      .png({ palette: true })
      .toFile(`${SERVED}/${file.replace('.svg', '.png')}`),
  ),
)

/** Readable on the white bar and on the dark one, like the labels. */
const GREY = '#7A7E83'
const GOLD = '#F5A623'
const ON_GOLD = '#171717'

const TABS = { home: 'house', 'tab-task': 'clipboard-text', 'tab-exchange': 'gift', 'tab-community': 'chat-circle', 'tab-user': 'user' }
const TAB_FOLDER = 'src/static/tab'
/** The platform draws the icon in a square of this many px; three times as many for sharp screens. */
const TAB_SIZE = 34

function glyph(name: string, size: number, color: string): string {
  const icon = icons.icons[name]
  if (!icon) throw new Error(`The icon set has no '${name}'`)
  const place = (TAB_SIZE - size) / 2
  return `<svg x="${place}" y="${place}" width="${size}" height="${size}" viewBox="0 0 256 256" color="${color}">${icon.body}</svg>`
}

const picture = (content: string) =>
  sharp(
    Buffer.from(
      `<svg xmlns="http://www.w3.org/2000/svg" width="${TAB_SIZE * 3}" height="${TAB_SIZE * 3}" viewBox="0 0 ${TAB_SIZE} ${TAB_SIZE}">${content}</svg>`,
    ),
  ).png({ palette: true })

mkdirSync(TAB_FOLDER, { recursive: true })
/** Five wide, six high, like all small round things of the app. */
const egg = `<path fill="${GOLD}" d="M17 0C25 0 31.4 11 31.4 20C31.4 28.6 25 34 17 34C9 34 2.6 28.6 2.6 20C2.6 11 9 0 17 0Z"/>`
for (const [tab, icon] of Object.entries(TABS)) {
  await picture(glyph(`${icon}-bold`, 26, GREY)).toFile(`${TAB_FOLDER}/${tab}.png`)
  await picture(egg + glyph(`${icon}-fill`, 20, ON_GOLD)).toFile(`${TAB_FOLDER}/${tab}-on.png`)
}

/** What a member's footprints are on the map: a small egg for each kind, in the colours of both editions. */
const MARKERS = { city: 'buildings-fill', spot: 'footprints-fill', light: 'lightbulb-filament-fill', first: 'medal-fill' }
const EDITIONS = {
  'footprint-pembrik': {
    city: ['#0E6B5B', '#FFFFFF'],
    spot: ['#FFFFFF', '#0E6B5B'],
    light: ['#E9B949', '#171717'],
    first: ['#F5A623', '#171717'],
  },
  footprint: { city: ['#0A4C41', '#FFFFFF'], spot: ['#FFFFFF', '#0A4C41'], light: ['#E9B949', '#171717'], first: ['#B8860B', '#FFFFFF'] },
}
for (const [folder, colours] of Object.entries(EDITIONS)) {
  const path = `src/pages/user/static/${folder}`
  mkdirSync(path, { recursive: true })
  for (const [kind, [ground, ink]] of Object.entries(colours)) {
    const shape = (color: string, inset: number) =>
      `<path transform="translate(${inset} ${inset}) scale(${1 - inset / 17})" fill="${color}" d="M17 0C25 0 31.4 11 31.4 20C31.4 28.6 25 34 17 34C9 34 2.6 28.6 2.6 20C2.6 11 9 0 17 0Z"/>`
    const rim = kind === 'first' ? '#8A6A12' : kind === 'spot' ? '#0E6B5B' : '#FFFFFF'
    const icon = glyph(MARKERS[kind as keyof typeof MARKERS], 17, ink!).replace('y="8.5"', 'y="10.5"')
    await picture(shape(rim, 0) + shape(ground!, 2) + icon).toFile(`${path}/marker-${kind}.png`)
  }
}

/** Devices that members hand in, on tiles that come with their pages. */
const DEVICES = { phone: 'mobile-phone', pad: '', laptop: 'laptop', watch: 'watch', earphone: 'headphone', camera: 'camera' }
const DEVICE_FOLDER = 'src/pages/integral/static/images/recycle'
mkdirSync(DEVICE_FOLDER, { recursive: true })
await Promise.all(
  Object.entries(DEVICES).map(([name, art]) =>
    sharp(Buffer.from(art ? thing(art) : readFileSync('build/artwork/things/tablet.svg')), { density: 320 })
      .resize(128, 128, { fit: 'contain', background: '#0000' })
      .png({ palette: true })
      .toFile(`${DEVICE_FOLDER}/${name}.png`),
  ),
)

/** Mini programs bring no `.webp` along. */
const PHOTO = { quality: 84, mozjpeg: true }
/** What was drawn there under another name would travel with the app. */
function emptied(folder: string): string {
  rmSync(folder, { recursive: true, force: true })
  mkdirSync(folder, { recursive: true })
  return folder
}

/** The invitation of distributors whose server draws none. */
const INVITING = emptied('src/pages/distribution/static')
const poster = await drawPoster({
  template: GOLDEN,
  inside: [
    { picture: `${SERVED}/gold-egg.png`, x: 275, y: 610, width: 200, height: 200 },
    centred('打开 Pembrik', 886, 44, 600),
    centred('和我一起攒金蛋', 944, 30),
  ],
})
await sharp(poster).resize(750).jpeg(PHOTO).toFile(`${INVITING}/share-poster-default.jpg`)

/** Over the guide for new customers: two ducks at a pond, with room for a title on the left. */
const GUIDE = emptied('src/pages/social/static')
const pond = `<svg xmlns="http://www.w3.org/2000/svg" width="1000" height="440"><path fill="#E0EEE9" d="M0 0H1000V440H0Z"/><path fill="#BFDACF" d="M0 330C200 270 420 300 620 318S900 300 1000 270V440H0Z"/><ellipse cx="730" cy="396" rx="250" ry="26" fill="#A9CBDD"/></svg>`
const guests = [
  { duck: 'duck_wave', size: 290, left: 520, top: 108 },
  { duck: 'duck_egg', size: 200, left: 775, top: 190 },
]
await sharp(Buffer.from(pond))
  .composite(
    await Promise.all(
      guests.map(async ({ duck, size, left, top }) => ({
        left,
        top,
        input: await sharp(`${MASCOTS}/${duck}.svg`, { density: 192 })
          .resize(size, size, { fit: 'contain', background: '#0000' })
          .toBuffer(),
      })),
    ),
  )
  .jpeg(PHOTO)
  .toFile(`${GUIDE}/guide-banner.jpg`)

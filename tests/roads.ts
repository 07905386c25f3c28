/**
 * Walks the roads on which members earn, buy and give, from the first tap to the end, in the app that `npm start` builds:
 *   npm run roads            all of them
 *   npm run roads -- gift    those with this word in their name
 *   npm run roads:mp         in the built mini program (`npm run build:mp`)
 * Each file in tests/roads holds those of one area. A picture of where a road ended stays under dist/roads.
 */
import { mkdirSync, readdirSync } from 'node:fs'
import { needSignKey } from '../build/machine.mjs'
import { openBrowser } from './browser'
import { APPS, type AppName } from './roads/lib/apps'
import { openServer, type Road } from './roads/lib/world'
import { tellFaults, walk } from './walk/phones'

// A missing server or browser is told in one sentence, without the way through this code.
process.on('uncaughtException', (error) => {
  console.error(error.message || error)
  process.exit(1)
})

const app = (process.argv.find((argument) => argument.startsWith('--in='))?.slice(5) ?? 'web') as AppName
const word = process.argv.slice(2).find((argument) => !argument.startsWith('--')) ?? ''
const FOLDER = `dist/roads/${app}`
const key = needSignKey()

const areas = readdirSync('tests/roads').filter((file) => file.endsWith('.ts'))
const roads = await Promise.all(
  areas.map(async (file) => {
    const area = (await import(`./roads/${file}`)) as { default: Record<string, Road> }
    return Object.entries(area.default).map(([name, road]) => ({ name: `${file.slice(0, -3)}: ${name}`, road }))
  }),
).then((found) => found.flat().filter(({ name }) => name.includes(word)))

const open = roads.filter(({ name, road }) => {
  const reason = road.closed?.[app]
  if (reason) console.log(`- ${name}: ${reason}`)
  return !reason
})

await APPS[app].need()
mkdirSync(FOLDER, { recursive: true })

const started = Date.now()
const broken = await walk(open, {
  phoneOf: ({ name }) => name,
  async open({ name }) {
    // One road may let days pass that another one's gift doesn't survive, so each has a server of its own.
    const [browser, server] = await Promise.all([openBrowser(), openServer(key, app)])
    const world = server.worldOf(browser, `${FOLDER}/${name.replace(/\W+/g, '-')}.jpg`)
    return {
      async visit({ road }) {
        const begun = Date.now()
        const fault = await road(world).then(() => '', String)
        console.log(`${fault ? '✗' : '✓'} ${name} (${Math.round((Date.now() - begun) / 1000)} s)${fault && `\n  ${fault}`}`)
        return fault ? [fault] : []
      },
      close: () => Promise.all([browser.close(), server.close()]),
    }
  },
})

tellFaults(broken, ({ name }) => name)
console.log(`${open.length} roads in ${APPS[app].name} in ${Math.round((Date.now() - started) / 1000)} s, ${broken.size} broken`)
process.exitCode = broken.size ? 1 : 0

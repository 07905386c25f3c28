/**
 * Walks the roads on which members earn, buy and give, from the first tap to the end, in the app that `npm start` builds:
 *   npm run roads            all of them
 *   npm run roads -- gift    those with this word in their name
 * Each file in tests/roads holds those of one area. A picture of where a road ended stays under dist/roads.
 */
import { mkdirSync, readdirSync } from 'node:fs'
import { needSignKey } from '../build/machine.mjs'
import { buildWeb } from '../build/made.mjs'
import { openBrowser } from './browser'
import { openServer, type Road } from './roads/lib/world'
import { tellFaults, walk } from './walk/phones'

const FOLDER = 'dist/roads'

// A missing server or browser is told in one sentence, without the way through this code.
process.on('uncaughtException', (error) => {
  console.error(error.message || error)
  process.exit(1)
})

const word = process.argv[2] ?? ''
const key = needSignKey()

const areas = readdirSync('tests/roads').filter((file) => file.endsWith('.ts'))
const roads = await Promise.all(
  areas.map(async (file) => {
    const area = (await import(`./roads/${file}`)) as { default: Record<string, Road> }
    return Object.entries(area.default).map(([name, road]) => ({ name: `${file.slice(0, -3)}: ${name}`, road }))
  }),
).then((found) => found.flat().filter(({ name }) => name.includes(word)))

const { ok, output } = await buildWeb()
if (!ok) throw new Error(`${output}\nThe app could not be built: the reason stands above.`)
mkdirSync(FOLDER, { recursive: true })

const started = Date.now()
const broken = await walk(roads, {
  phoneOf: ({ name }) => name,
  async open({ name }) {
    // One road may let days pass that another one's gift doesn't survive, so each has a server of its own.
    const [browser, server] = await Promise.all([openBrowser(), openServer(key)])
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
console.log(`${roads.length} roads in ${Math.round((Date.now() - started) / 1000)} s, ${broken.size} broken`)
process.exitCode = broken.size ? 1 : 0

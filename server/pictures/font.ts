/**
 * The only font of drawn pictures: the machine's own are never asked, so that words look the same wherever the server runs.
 * It has every weight, and comes packed in pieces, which are unpacked once.
 */
import { existsSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { waitingLine } from '../shared/waiting-line'

const PACKED = join(dirname(createRequire(import.meta.url).resolve('@fontsource-variable/noto-sans-sc')), 'files')
const UNPACKED = fileURLToPath(new URL('../../node_modules/.cache/font/', import.meta.url))
const SETTINGS = join(UNPACKED, 'fonts.conf')

async function unpack(): Promise<void> {
  const { decompress } = await import('wawoff2')
  const folder = `${UNPACKED.slice(0, -1)}-${process.pid}`
  mkdirSync(folder, { recursive: true })
  for (const name of readdirSync(PACKED).filter((file) => file.endsWith('.woff2')))
    writeFileSync(join(folder, name.replace('woff2', 'ttf')), await decompress(readFileSync(join(PACKED, name))))
  writeFileSync(join(folder, 'fonts.conf'), '<?xml version="1.0"?><fontconfig><dir prefix="relative">.</dir></fontconfig>')
  try {
    renameSync(folder, UNPACKED)
  } catch (error) {
    // Another server was quicker.
    rmSync(folder, { recursive: true })
    if (!existsSync(SETTINGS)) throw error
  }
}

let unpacking: Promise<void> | undefined
/** What draws pictures, and knows this font alone. Slow to load, and seldom needed. */
export async function withFont() {
  if (!existsSync(SETTINGS)) await (unpacking ??= unpack().finally(() => (unpacking = undefined)))
  // Read when the first words are drawn.
  process.env.FONTCONFIG_FILE = SETTINGS
  return (await import('sharp')).default
}

let last: Promise<unknown> = Promise.resolve()
/** Words are set for one picture after another: what sets them ends the whole server when it is asked for two at once. */
export function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = last.then(work, work)
  last = result
  return result
}
const behind = waitingLine(1, 50, 503)
/** For what anybody can ask for in countless forms: only one of them waits there, so that all other pictures get their turn. */
export function behindOthers<Result>(ip: string, work: () => Promise<Result>): Promise<Result> {
  return behind(ip, () => inTurn(work))
}

/** How wide a character is, in parts of its height. */
const widths = new Map<string, number>()
const SAMPLE = 200

export async function measure(text: string, weight: number): Promise<(character: string) => number> {
  const sharp = await withFont()
  // Only what has ink has a width: it stands between two strokes.
  const inkOf = async (words: string) => {
    const markup = words.replace(/[&<>]/g, (sign) => `&#${sign.charCodeAt(0)};`)
    const line = sharp({ text: { text: `|${markup}|`, font: `Noto Sans SC Thin ${SAMPLE} @wght=${weight}`, dpi: 72 } })
    return (await inTurn(() => line.metadata())).width
  }
  const fresh = [...new Set(text)].filter((character) => !widths.has(weight + character))
  if (fresh.length) {
    const strokes = await inkOf('')
    for (const character of fresh) widths.set(weight + character, ((await inkOf(character)) - strokes) / SAMPLE)
  }
  return (character) => widths.get(weight + character)!
}

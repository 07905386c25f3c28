/**
 * What a template gives to a component and the host loses, though it works on the web. There a listener that the component
 * tells nothing of is put on its root, and so is a class; the host of a mini program knows neither. A tap that the component
 * tells of comes twice instead, where its root lets the phone's own pass.
 */
import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'

const TAG = /<([\w-]+)((?:\s+[^\s=>/]+(?:="[^"]*")?)*)\s*\/?>/g
const LISTENER = /\sbind:?([\w:-]+)="/g
/** What a finger does travels up by itself, the `tap` of all that lies in the component included. */
const BY_ITSELF = /^(?:__l$|tap$|long|touch)/
/** Its root is an element of the host, whose names are single words, and lets a tap go on. */
const PASSES_TAP = /^<\w+\s[^>]*\sbindtap=/
/** The framework's own, which mean no look. */
const NO_LOOK = /data-v-\w+|\br\b|[^\w-]/g

const camel = (name: string) => name.replace(/[:-](\w)/g, (_, letter: string) => letter.toUpperCase())

/** `file` is a template of the build, which lies in `build`. */
export function lostInComponents(build: string, file: string): string[] {
  const read = (name: string) => readFileSync(join(build, name), 'utf8')
  const { usingComponents = {} } = JSON.parse(read(file.replace(/wxml$/, 'json'))) as { usingComponents?: Record<string, string> }
  return [...read(file).matchAll(TAG)].flatMap(([, tag = '', given = '']) => {
    const place = usingComponents[tag]
    if (!place) return []
    const path = place.startsWith('/') ? place : join(dirname(file), place)
    const emits = /emits:(.*?),setup/s.exec(read(`${path}.js`))?.[1] ?? ''
    const told = [...emits.matchAll(/"([^"]+)"/g)].map(([, name]) => camel(name!))
    const [, looks = ''] = / class="([^"]*)"/.exec(given) ?? []
    const built = read(`${path}.wxml`)
    const isLookLost = looks.replace(NO_LOOK, '') && !/^<[^>]*virtualHostClass/.test(built)
    const isToldTwice = given.includes(' bindtap=') && told.includes('tap') && PASSES_TAP.test(built)
    return [
      ...[...given.matchAll(LISTENER)]
        .map(([, name]) => name!)
        .filter((name) => !BY_ITSELF.test(name) && !told.includes(camel(name)))
        .map((name) => `nothing happens upon @${name} of <${tag}>: let ${path}.vue emit it`),
      ...(isToldTwice ? [`one tap on <${tag}> counts twice: let the root of ${path}.vue say @click.stop`] : []),
      ...(isLookLost ? [`<${tag}> loses its class: give ${path}.vue one root instead of several, or put the class around it`] : []),
    ]
  })
}

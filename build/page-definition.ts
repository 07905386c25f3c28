/** Reads what pages say of themselves in `definePage`. */
import { readFileSync } from 'node:fs'

/** Its brackets close at the end of a line, as the layout of our code has it. */
export const DEFINITION = /^definePage\((\{[^]*?\})\)$/m

export function definitionIn(code: string): PageDefinition | undefined {
  const [, given] = DEFINITION.exec(code) ?? []
  return given ? (new Function(`return ${given}`)() as PageDefinition) : undefined
}

const read = (route: string) => readFileSync(`src/${route.replace(/^\//, '')}.vue`, 'utf8')

/** A page that is just being written may not say anything yet. */
export const definitionOf = (route: string): PageDefinition => definitionIn(read(route)) ?? { title: ['', ''] }

/** With all that it says of itself, which may have a ">" between quotes. */
const GAME_TAG = /<(?:GamePage|(?:Game|Canvas|Board|Card|Practice|Timed)Round)\b(?:"[^"]*"|[^">])*/

/** A game fills the window, unless it says that it is higher. */
export function isBoard(route: string): boolean {
  const [tag] = GAME_TAG.exec(read(route)) ?? []
  return !!tag && !/\s:?(?:scrolls\b|banner=)/.test(tag)
}

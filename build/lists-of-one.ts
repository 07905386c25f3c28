/**
 * Whatever has a new `key` is made anew: it reads again what it shows, and moves again. A mini program does so in lists alone, and
 * there it becomes a list of one. What others put into a component might get lost on that way, and so stays as it is.
 */
import { parse } from 'vue/compiler-sfc'

interface Place {
  source: string
  start: { offset: number }
  end: { offset: number }
}
interface Attribute {
  type: number
  name: string
  arg?: { content: string }
  exp?: { content: string }
  loc: Place
}
interface Element {
  tag?: string
  props?: Attribute[]
  children?: Element[]
  loc: Place
}

const DIRECTIVE = 7
const directive = ({ props = [] }: Element, ...names: string[]) =>
  props.find(({ type, name }) => type === DIRECTIVE && names.includes(name))
/** A component may also tell of a key: `@key` is no `:key`. */
const keyOf = ({ props = [] }: Element) =>
  props.find(({ type, name, arg }) => type === DIRECTIVE && name === 'bind' && arg?.content === 'key')
const holdsSlot = ({ tag, children = [] }: Element): boolean => tag === 'slot' || children.some(holdsSlot)

export function listsOfOne(code: string): string {
  const root = code.includes(':key=') && parse(code).descriptor.template?.ast
  if (!root) return code
  const changes: { at: number; gone?: string; come?: string }[] = []
  const replace = ({ start, source }: Place, come?: string) => changes.push({ at: start.offset, gone: source, come })

  function look(element: Element, isRow = false): void {
    const key = keyOf(element)
    const isList = !!directive(element, 'for')
    if (key && !isList && !isRow) {
      const isKept = holdsSlot(element)
      replace(key.loc, isKept ? '' : `v-for="onlyOne in [String(${key.exp!.content})]" :key="onlyOne"`)
      // A list works out its own condition for each of its rows, and no `v-else` follows it.
      const condition = !isKept && directive(element, 'if', 'else-if', 'else')
      if (condition) {
        replace(condition.loc)
        changes.push({ at: element.loc.start.offset, come: `<template ${condition.loc.source}>` })
        changes.push({ at: element.loc.end.offset, come: '</template>' })
      }
    }
    element.children?.forEach((child) => look(child, isList && element.tag === 'template'))
  }
  look(root as unknown as Element)

  return changes
    .reverse()
    .sort((one, other) => other.at - one.at)
    .reduce((made, { at, gone = '', come = '' }) => made.slice(0, at) + come + made.slice(at + gone.length), code)
}

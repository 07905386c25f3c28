/**
 * What a template says and the build of the mini program has lost on the way, such as a listener: the page looks well, and its
 * button does nothing. What a template says once stands once in what is built of it, so counting finds it.
 */
import shared from '@dcloudio/uni-cli-shared'
import { parse } from 'vue/compiler-sfc'

interface Element {
  props?: { type: number; name: string; arg?: { content: string }; loc: { source: string } }[]
  children?: Element[]
}

const DIRECTIVE = 7
/** How the host says it. The framework adds a `wx:if` of its own, until a component has its properties. */
const BUILT: Record<string, string> = {
  if: ' wx:if="{{([^}]+)}}"(?![^>]* u-p="{{\\1}}")',
  'else-if': ' wx:elif=',
  else: ' wx:else',
  for: ' wx:for=',
  slot: ' slot=',
}
const camel = (name: string) => name.replace(/[:-](\w)/g, (_, letter: string) => letter.toUpperCase())
const listener = (event: string) => ` (?:bind|catch):?(?:${/^(?:tap|click)$/.test(event) ? 'tap|click' : camel(event)})=`

/** `written` is a page or component, `built` its template in the build. */
export function lostDirectives(written: string, built: string): string[] {
  const said = new Map<string, string[]>()
  function look({ props = [], children = [] }: Element): void {
    for (const { type, name, arg, loc } of props) {
      const sign = type === DIRECTIVE && (name === 'on' ? arg && listener(arg.content) : BUILT[name])
      if (sign) said.set(sign, [...(said.get(sign) ?? []), loc.source])
    }
    children.forEach(look)
  }
  shared.initPreContext('mp-weixin')
  look((parse(shared.preHtml(written, 'page.vue')).descriptor.template?.ast ?? {}) as Element)
  return [...said]
    .filter(([sign, all]) => all.length > [...built.matchAll(new RegExp(sign, 'g'))].length)
    .map(([, all]) => `the build has lost ${all.length > 1 ? 'one of ' : ''}${all.join(', ')}`)
}

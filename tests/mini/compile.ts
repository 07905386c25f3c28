/** The built mini program, read by its host's own compilers: they refuse what a phone would refuse. */
import { readFileSync, readdirSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join, resolve } from 'node:path'
import { buildSync } from 'esbuild'

export const BUILD = resolve('dist/build/mp-weixin')
const ROOM = { maxBuffer: 2 ** 28 }

const require = createRequire(import.meta.url)
const compileTemplates = require('miniprogram-compiler/src/wcc') as (
  root: string,
  templates: string[],
  scripts: string[],
  options: object,
) => string
/** File names, each with the text of a script literal; a refusal is returned instead of thrown. */
const compileStyles = require('miniprogram-compiler/src/wcsc') as (
  root: string,
  styles: string[],
  options: object,
) => Record<string, string> | Error

/** Names of the platform's operations: whatever else the app calls does not exist on a phone. */
function operationsOfHost(): string[] {
  const types = readFileSync(require.resolve('miniprogram-api-typings/types/wx/lib.wx.api.d.ts'), 'utf8')
  const host = types.slice(types.lastIndexOf('interface Wx '))
  return [...new Set([...host.matchAll(/\n {8}([a-zA-Z]+)(?:<[^(]*>)?\(/g)].map(([, name]) => name!))]
}

/** One script for the browser: the app's files, its templates and styles, and the stand-in for the host. */
export function compileMiniProgram(): string {
  const names = readdirSync(BUILD, { recursive: true, encoding: 'utf8' }).map((name) => name.replaceAll('\\', '/'))
  const without = (ending: string) => names.filter((name) => name.endsWith(ending)).map((name) => name.slice(0, -ending.length))
  const read = (name: string) => readFileSync(join(BUILD, name), 'utf8')

  const styles = compileStyles(BUILD, without('.wxss'), ROOM)
  if (styles instanceof Error) throw styles
  const { comm: setCss, ...pages } = styles
  const files = Object.fromEntries(
    names.filter((name) => /\.js(?:on)?$/.test(name)).map((name) => [name, name.endsWith('.json') ? JSON.parse(read(name)) : read(name)]),
  )
  const host = buildSync({
    entryPoints: [join(import.meta.dirname, 'phone.js')],
    bundle: true,
    write: false,
    format: 'iife',
    define: { global: 'window' },
  })

  return `
    ${compileTemplates(
      BUILD,
      without('.wxml'),
      names.filter((name) => name.endsWith('.wxs')),
      ROOM,
    )}
    window.mini = {
      files: ${JSON.stringify(files)},
      operations: ${JSON.stringify(operationsOfHost())},
      styles: { ${Object.entries(pages)
        .filter(([name]) => name.endsWith('.wxss'))
        .map(([name, text]) => `${JSON.stringify(name)}: "${text}"`)
        .join(',\n')} },
    };
    (0, eval)("${setCss}");
    ${host.outputFiles[0]!.text.replace(String.raw`/(\d+)rpx/ig, "$1px"`, String.raw`/([\d.]+)rpx/g, (_, size) => size / 2 + "px"`)}`
}

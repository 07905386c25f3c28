/** The built mini program, read by its host's own compilers: they refuse what a phone would refuse. */
import { execFileSync } from 'node:child_process'
import { chmodSync, mkdtempSync, readFileSync, readdirSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { buildSync } from 'esbuild'

export const BUILD = resolve('dist/build/mp-weixin')
const ROOM = { maxBuffer: 2 ** 28 }

const require = createRequire(import.meta.url)
const PROGRAMS: Partial<Record<NodeJS.Platform, string>> = { darwin: 'mac/wcc', win32: 'windows/wcc.exe' }
const TEMPLATE_COMPILER = require.resolve(`miniprogram-compiler/bin/${PROGRAMS[process.platform] ?? 'linux/wcc'}`)
/** File names, each with the text of a script literal; a refusal is returned instead of thrown. */
const compileStyles = require('miniprogram-compiler/src/wcsc') as (
  root: string,
  styles: string[],
  options: object,
) => Record<string, string> | Error

/** They are too many for a command line, and so the compiler reads them from a file. */
function compileTemplates(templates: string[], scripts: string[]): string {
  const components = templates.flatMap((name) => {
    const about = JSON.parse(readFileSync(join(BUILD, `${name}.json`), 'utf8')) as { usingComponents?: object }
    const tags = Object.keys(about.usingComponents ?? {})
    return about.usingComponents ? [[`${name}.wxml`, tags.length, ...tags].join(' ')] : []
  })
  const list = join(mkdtempSync(join(tmpdir(), 'templates-')), 'list')
  const options = ['-d', '-cc', [components.length, ...components].join(' '), ...templates.map((name) => `${name}.wxml`), ...scripts]
  writeFileSync(list, [...options, '-gn', '$gwx'].join('\n'))
  chmodSync(TEMPLATE_COMPILER, 0o755)
  return execFileSync(TEMPLATE_COMPILER, ['--config-path', list], { cwd: BUILD, ...ROOM }).toString()
}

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
    loader: { '.png': 'dataurl' },
  })

  // Templates ask which host draws them: for one that names no version they leave out what keeps the elements after a `wx:if` in place.
  return `
    window.__webview_engine_version__ = 0.02;
    ${compileTemplates(
      without('.wxml'),
      names.filter((name) => name.endsWith('.wxs')),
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
    ${host.outputFiles[0]!.text.replace(String.raw`/(\d+)rpx/ig, "$1px"`, String.raw`/([\d.]+)rpx/g, (_, size) => size / 2 + "px"`)
      // What a canvas tells of a touch names no place but its own.
      .replace(
        'currentTarget: convertEventTarget(this, null)',
        'currentTarget: this.is === "canvas" ? void 0 : convertEventTarget(this, null)',
      )}`
}

/**
 * `npm run check -- src/pages/task`: lint, types, tests and walk of one folder only, cheap enough to run beside other
 * work. The walk of pages uses the development server (`npm run dev`).
 */
import { existsSync, mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { ROOT, run, stop } from './machine.mjs'

const asked = process.argv[2]?.replace(/\/$/, '')
if (!asked) stop('Name a folder, for example: npm run check -- src/pages/task')
const folder = [asked, `src/${asked}`, `src/pages/${asked}`].find((path) => existsSync(join(ROOT, path)))
if (!folder) stop(`There is no folder '${asked}': name one as it stands in the project, for example src/pages/task.`)

let failed = false
function tell(name, ok, output) {
  failed ||= !ok
  console.log(`${ok ? '✓' : '✗'} ${name}${output.trim() && `\n${output.trim()}`}`)
}

/** Checks the folder and whatever it uses, but reports the folder's own mistakes only. */
async function types() {
  const name = folder.replaceAll('/', '-')
  mkdirSync(join(ROOT, 'dist/check'), { recursive: true })
  const config = join(ROOT, `dist/check/${name}.json`)
  writeFileSync(
    config,
    JSON.stringify({
      extends: join(ROOT, 'tsconfig.json'),
      compilerOptions: { paths: { '@/*': [join(ROOT, 'src/*')], '@tests/*': [join(ROOT, 'tests/*')] } },
      include: [join(ROOT, folder), join(ROOT, 'src/**/*.d.ts'), join(ROOT, 'build/**/*.d.ts')],
      exclude: [],
    }),
  )
  const { output } = await run('vue-tsc', ['--noEmit', '-p', config])
  const mistakes = output.split('\n').filter((line) => line.startsWith(folder) || line.startsWith('error'))
  tell('Types', !mistakes.length, mistakes.join('\n'))
}

async function step(name, program, args) {
  const { ok, output } = await run(program, args)
  tell(name, ok, ok && program !== 'tsx' ? '' : output)
}

await Promise.all([
  step('Lint', 'eslint', [folder]),
  types(),
  step('Tests', 'vitest', ['run', '--passWithNoTests', folder]),
  /^src\/pages/.test(folder) && step('Walk', 'tsx', ['tests/walk.ts', folder, '--dev']),
])
process.exit(failed ? 1 : 0)

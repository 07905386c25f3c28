/**
 * What a machine needs before the project can run on it. Plain JavaScript without packages, because the first
 * command of a fresh copy starts here. Whatever is missing ends the command with one sentence that says what to do.
 */
import { spawn, spawnSync } from 'node:child_process'
import { accessSync, constants, existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { availableParallelism, constants as system, setPriority } from 'node:os'
import { delimiter, join } from 'node:path'
import { parseEnv } from 'node:util'

export const ROOT = new URL('..', import.meta.url).pathname
const OLDEST_NODE = [20, 19]

/** Where `npm run dev` serves API and app. A second copy of the project beside the first gives both ports of its own. */
export const DEV_API = `http://127.0.0.1:${process.env.API_PORT || 3100}`
export const DEV_APP = `http://127.0.0.1:${process.env.APP_PORT || 5173}`

/** Ends the command: `message` says what is wrong and what to do. */
export function stop(message) {
  console.error(`\n${message}`)
  process.exit(1)
}

export function needNode() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < OLDEST_NODE[0] || (major === OLDEST_NODE[0] && minor < OLDEST_NODE[1]))
    stop(`This is Node ${process.versions.node}; install Node ${OLDEST_NODE.join('.')} or newer and run the command again.`)
}

const readJson = (file) => {
  try {
    return JSON.parse(readFileSync(join(ROOT, file), 'utf8'))
  } catch {
    return undefined
  }
}

/** Whether every package stands in node_modules in the version that the lock file names. */
function isInstalled() {
  const wanted = readJson('package-lock.json')?.packages ?? {}
  const found = readJson('node_modules/.package-lock.json')?.packages
  return (
    !!found &&
    Object.entries(wanted).every(
      ([path, { version, optional, link }]) =>
        !path || optional || link || (found[path]?.version === version && existsSync(join(ROOT, path))),
    )
  )
}

export function needPackages(env = {}) {
  if (isInstalled()) return
  console.log('Installing the packages, half a minute or more …')
  // What was installed once is completed, never emptied: something may be running from it. What was cut off holds halves of packages,
  // and is known by its missing list.
  const list = join(ROOT, 'node_modules/.package-lock.json')
  const before = existsSync(list) && readFileSync(list)
  rmSync(list, { force: true })
  const work = before ? 'install' : 'ci'
  const { status } = spawnSync('npm', [work, '--include=dev', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: ROOT,
    stdio: ['ignore', 'inherit', 'inherit'],
    shell: process.platform === 'win32',
    env: { ...process.env, ...env },
  })
  if (status === 0) return
  // Npm has put back what was there.
  if (status && before) writeFileSync(list, before)
  stop('The packages could not be installed: check the connection to the package registry and run the command again.')
}

/** The program of the browser: CHROMIUM_PATH, or the first known name on the path. */
export function findChromium() {
  if (process.env.CHROMIUM_PATH) return process.env.CHROMIUM_PATH
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const folders = [
    ...(process.env.PATH ?? '').split(delimiter),
    '/Applications/Google Chrome.app/Contents/MacOS',
    '/Applications/Chromium.app/Contents/MacOS',
  ]
  return folders.flatMap((folder) => [...names, 'Google Chrome', 'Chromium'].map((name) => join(folder, name))).find(canRun)
}

function canRun(file) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** The browser that opens the pages; on a machine where we may, it is installed, with letters for Chinese. */
export function needChromium() {
  const found = findChromium()
  if (found && canRun(found)) return
  if (process.env.CHROMIUM_PATH)
    stop(`CHROMIUM_PATH names '${process.env.CHROMIUM_PATH}', which cannot be run: correct it, or unset it to use the installed Chromium.`)
  if (process.platform === 'linux' && process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Installing Chromium …')
    const options = { stdio: ['ignore', 'ignore', 'inherit'], env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } }
    spawnSync('apt-get', ['update', '-qq'], options)
    spawnSync('apt-get', ['install', '-y', '-qq', '--no-install-recommends', 'chromium', 'fonts-noto-cjk'], options)
    if (findChromium()) return
  }
  stop(
    'Chromium is missing: install it (on Debian: apt-get install chromium), or name its program in CHROMIUM_PATH, and run the command again.',
  )
}

/** The port that the app's address names. */
export async function needPort(port) {
  const free = await new Promise((resolve) => {
    const probe = createServer()
    probe.once('error', () => resolve(false))
    probe.listen(port, '127.0.0.1', () => probe.close(() => resolve(true)))
  })
  if (!free) stop(`Port ${port} is in use: stop the program that has it, or choose another port, for example PORT=${port + 100} npm start.`)
}

export const NO_SIGN_KEY = 'VITE_REQUEST_SIGN_KEY is not set: give it the 64 hexadecimal digits with which the app signs its requests.'

export const NO_SERVER =
  'VITE_API_BASE_URL is not set: mini program and native app need the https address of their server, such as https://api.example.com/api/v1. For a look with npm run walk:mp or walk:app any will do.'

/** The signing key that app and server share: the environment's, or that of the development settings. */
export function needSignKey() {
  const file = join(ROOT, '.env.development')
  const development = existsSync(file) ? parseEnv(readFileSync(file, 'utf8')) : {}
  process.env.VITE_REQUEST_SIGN_KEY ||= development.VITE_REQUEST_SIGN_KEY ?? ''
  if (!process.env.VITE_REQUEST_SIGN_KEY) stop(NO_SIGN_KEY)
  return process.env.VITE_REQUEST_SIGN_KEY
}

const PROGRAMS = {
  eslint: 'eslint/bin/eslint.js',
  tsx: 'tsx/dist/cli.mjs',
  uni: '@dcloudio/vite-plugin-uni/bin/uni.js',
  vitest: 'vitest/vitest.mjs',
  'vue-tsc': 'vue-tsc/bin/vue-tsc.js',
}

/** Runs a program of the project or of the machine, and keeps what it prints. */
export function run(program, args, { cwd = ROOT, env = {}, aside = false } = {}) {
  const started = Date.now()
  return new Promise((resolve) => {
    const [command, first] = PROGRAMS[program] ? [process.execPath, [join(ROOT, 'node_modules', PROGRAMS[program])]] : [program, []]
    const child = spawn(command, [...first, ...args], {
      shell: process.platform === 'win32' && !first.length,
      cwd,
      stdio: ['ignore', 'pipe', 'pipe'],
      // Pictures are drawn and files packed on as many threads as this says, four if nothing does.
      env: { NODE_OPTIONS: '--max-old-space-size=8192', UV_THREADPOOL_SIZE: String(availableParallelism()), ...process.env, ...env },
    })
    // What it starts in turn stands back too.
    if (aside && child.pid) setPriority(child.pid, system.priority.PRIORITY_BELOW_NORMAL)
    let output = ''
    for (const stream of [child.stdout, child.stderr]) stream.setEncoding('utf8').on('data', (part) => (output += part))
    child.on('close', (code, signal) => {
      // What starts another program passes on how that ended: as 128 and the number of the signal. 13 means that nothing was left to wait for.
      const ender = signal ?? Object.entries(system.signals).find(([, number]) => number + 128 === code)?.[0]
      if (ender) output += `\n${program} was ended by ${ender}.\n`
      else if (code > 1) output += `\n${program} ended with ${code}.\n`
      resolve({ ok: code === 0, isCutOff: code !== 0 && code !== 1, output, seconds: Math.round((Date.now() - started) / 1000) })
    })
  })
}

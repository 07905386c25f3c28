/**
 * `npm start`: installs what is missing, builds the web app and serves it with its API and data on one address.
 * PORT chooses another port, DATA another folder for the data.
 */
import { spawn } from 'node:child_process'
import { ROOT, needNode, needPackages, needPort, needSignKey, stop } from './machine.mjs'

const port = Number(process.env.PORT || 3100)
if (!Number.isInteger(port) || port < 1 || port > 65535) stop(`PORT is '${process.env.PORT}': give it a number from 1 to 65535.`)

needNode()
await needPort(port)
needPackages({ PICTURES: 'later' })
needSignKey()

const { buildWeb, makeOwnAssets, makePictures } = await import('./made.mjs')

async function make(what, ...makes) {
  console.log(what)
  for (const { ok, output } of await Promise.all(makes.map((each) => each())))
    if (!ok) stop(`${output}\nThe app could not be built: the reason stands above.`)
}

await make('Drawing icons, packing texts …', makeOwnAssets)
const address = `http://127.0.0.1:${port}`
// It fills its tables while the app is built.
const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
  cwd: ROOT,
  stdio: ['ignore', 'inherit', 'inherit'],
  // A machine may say "production" for all its programs. There sample members couldn't log in, nor would this app be found.
  env: { ...process.env, NODE_ENV: 'development', API_PORT: String(port) },
})
server.on('exit', (code) => process.exit(code ?? 0))
process.on('exit', () => server.kill())
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal))
await make(
  'Building the app and drawing its pictures: a minute or two, unless nothing changed since the last time …',
  buildWeb,
  makePictures,
)

while (
  !(await fetch(`${address}/`).then(
    (answer) => answer.ok,
    () => false,
  ))
)
  await new Promise((resolve) => setTimeout(resolve, 100))

console.log(`
  Pembrik is ready: ${address}
  Log in with the phone number 13800000001 and the password pembrik123.
  Ctrl+C ends it.
`)
openInBrowser()

/** Only where a person sits in front of a screen. */
function openInBrowser() {
  if (!process.stdout.isTTY || process.env.CI || (process.platform === 'linux' && !process.env.DISPLAY && !process.env.WAYLAND_DISPLAY))
    return
  const [command, ...args] = { darwin: ['open'], win32: ['cmd', '/c', 'start', ''] }[process.platform] ?? ['xdg-open']
  spawn(command, [...args, address], { stdio: 'ignore', detached: true })
    .on('error', () => {})
    .unref()
}

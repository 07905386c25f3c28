/** Follows each installation: makes what is generated. Whatever asks for it next finds it there. */
import { makeAssets, makeOwnAssets } from './made.mjs'

console.log('Drawing icons and pictures, packing texts …')
// `npm start` has the server's pictures drawn while it builds the app.
const { ok, output } = await (process.env.PICTURES === 'later' ? makeOwnAssets() : makeAssets())
if (!ok) {
  console.error(output)
  process.exit(1)
}

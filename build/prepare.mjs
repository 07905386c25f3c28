/** Follows each installation: makes what is generated. Whatever asks for it next finds it there. */
import { makeAssets } from './made.mjs'

console.log('Drawing icons and pictures, packing texts …')
const { ok, output } = await makeAssets()
if (!ok) {
  console.error(output)
  process.exit(1)
}

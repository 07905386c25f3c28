/*
 * Writes the packs once; a failure rejects here and fails the command.
 */
import { writePacks } from './packs'

await writePacks()

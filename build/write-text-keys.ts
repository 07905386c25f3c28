/*
 * Writes the text keys once; a failure rejects here and fails the command.
 */
import { writeTextKeys } from './packs'

await writeTextKeys()

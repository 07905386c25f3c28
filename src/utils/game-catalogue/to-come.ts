/**
 * Games whose page is still to come. Whoever builds one moves its line from here into `lib/<game>/game.ts`, beside its rules.
 */
import type { KnownGame } from './registry'

export const GAMES_TO_COME: KnownGame[] = []

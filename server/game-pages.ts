/** Which games the app has a page for: in no other can one play or win anything. */
import { existsSync } from 'node:fs'
import { GAME_ROUTES } from '@/game-kit/codes/routes'

export const hasGamePage = (code: string) => existsSync(new URL(`../src${GAME_ROUTES[code]}.vue`, import.meta.url))

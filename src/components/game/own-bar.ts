import { getTopRoute } from '@/utils/auth'

/** Pages that draw their own title bar: what stands in them leaves the platform's alone. */
const routes = new Set<string>()

/** Call it once the page is mounted, when its address is known. */
export const markOwnBar = (): void => void routes.add(getTopRoute())
export const hasOwnBar = (): boolean => routes.has(getTopRoute())

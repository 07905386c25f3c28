/** When and where a component last broke while it was drawn. */
import { getTopRoute } from '@/utils/auth'

export const lastRenderError = { at: 0, route: '' }

export function rememberRenderError(): void {
  Object.assign(lastRenderError, { at: Date.now(), route: getTopRoute() })
}

import { siteRoot } from '@/utils/server-address'

/** Opens the app anywhere, with the invitation in it. */
export const inviteLink = (code: string): string => `${siteRoot}/invite/${encodeURIComponent(code)}`

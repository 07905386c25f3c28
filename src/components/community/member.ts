import { getAccessToken, getStoredUserInfo } from '@/utils/auth'

/** Whose likes, drafts and follows these are; empty for a visitor. */
export const currentMember = () => (getAccessToken() ? String(getStoredUserInfo()?.id ?? '') : '')

/** The same with the name and picture on their posts. */
export function currentAuthor(): string {
  const { nickname, avatar } = getStoredUserInfo() ?? {}
  return [currentMember(), nickname, avatar].join()
}

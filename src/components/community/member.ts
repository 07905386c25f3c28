import { getAccessToken, getStoredUserInfo } from '@/utils/auth'

/** Whose likes, drafts and follows these are; empty for a visitor. */
export const currentMember = () => (getAccessToken() ? String(getStoredUserInfo()?.id ?? '') : '')

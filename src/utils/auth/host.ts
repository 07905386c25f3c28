/** What the host's own login tells us. */
import { callPlatform } from '@/utils/platform'

export interface AppleCredential {
  identityToken?: string
  identity_token?: string
  fullName?: string | { givenName?: string; familyName?: string }
}
export interface HostAnswer extends AppleCredential {
  code?: string
  authResult?: AppleCredential
  appleInfo?: AppleCredential
}

/** Rejects with the platform's failure, or with "TIMEOUT" when the host shows nothing for so long. */
export async function askHostLogin(provider: 'weixin' | 'apple', patience: number): Promise<HostAnswer> {
  let timer: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_, reject) => void (timer = setTimeout(() => reject(new Error('TIMEOUT')), patience)))
  try {
    return (await Promise.race([
      callPlatform('login', { provider, ...(provider === 'weixin' && { onlyAuthorize: true }) }),
      tooLate,
    ])) as HostAnswer
  } finally {
    clearTimeout(timer)
  }
}

export const appleCredentialOf = (answer: HostAnswer): AppleCredential => answer.appleInfo ?? answer.authResult ?? answer
export const identityTokenOf = ({ identityToken, identity_token }: AppleCredential) => identityToken || identity_token || ''

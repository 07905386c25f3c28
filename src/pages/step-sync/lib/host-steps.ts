/** Today's steps as the host of the mini program hands them over: sealed, so that only the server can read them. */
import { stepsApi } from '@/api/modules/steps'
import { askHostLogin } from '@/utils/auth/host'
import { callPlatform, failureText } from '@/utils/platform'

export interface SealedSteps {
  encryptedData: string
  iv: string
}

const PATIENCE = 15_000

/** Rejects with the host's failure. */
export const readHostSteps = () => callPlatform('getWeRunData') as Promise<SealedSteps>

/** Only the mini program's host counts steps. */
export const isUnknownHere = (error: unknown) => failureText(error).includes('not supported')

/** The member said no, now or before. */
export const isForbidden = (error: unknown) => /auth|deny|denied|cancel/i.test(failureText(error))

/** The server has lost the key: after a new login of the host it can read what comes then. */
export async function renewHostSteps(): Promise<SealedSteps> {
  const { code = '' } = await askHostLogin('weixin', PATIENCE)
  await stepsApi.refreshHostSession(code)
  return readHostSteps()
}

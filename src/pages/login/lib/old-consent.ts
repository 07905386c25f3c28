/** Consent is given anew at each visit: what older versions stored about it goes. */
import { removeStorageSafe } from '@/utils/storage'

const LEGACY_LOGIN_AGREEMENT_KEYS = ['login_agreed', 'loginAgreement', 'agree_agreement', 'agreement_agreed']

export function forgetOldConsent(): void {
  // The mark of a logout has done its work once this page is open.
  for (const key of [...LEGACY_LOGIN_AGREEMENT_KEYS, 'logout_pending']) removeStorageSafe(key)
}

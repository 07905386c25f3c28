/** Consent is given anew at each visit: what older versions stored about it goes. */
const LEGACY_LOGIN_AGREEMENT_KEYS = ['login_agreed', 'loginAgreement', 'agree_agreement', 'agreement_agreed']

export function forgetOldConsent(): void {
  // The mark of a logout has done its work once this page is open.
  for (const key of [...LEGACY_LOGIN_AGREEMENT_KEYS, 'logout_pending']) {
    try {
      uni.removeStorageSync(key)
    } catch {
      /* the next visit tries again */
    }
  }
}

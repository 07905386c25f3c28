/** The member's privacy switches, of which each call tells the server one. */

export const PRIVACY_SETTINGS_KEY = 'qv_privacy_settings'

export interface PrivacySwitch {
  label: string
  labelKey?: string
  enabled: boolean
}

const RECOMMENDATION = { label: '个性化推荐', labelKey: 'privacyPage.recommendLabel' }

export function getPrivacySettings(): PrivacySwitch[] {
  const stored: unknown = uni.getStorageSync(PRIVACY_SETTINGS_KEY)
  return Array.isArray(stored) ? stored : []
}

const findRecommendation = (settings: PrivacySwitch[]) =>
  settings.find((entry) => entry?.labelKey === RECOMMENDATION.labelKey || entry?.label === RECOMMENDATION.label)

export const isRecommendationPersonal = () => findRecommendation(getPrivacySettings())?.enabled === true

export function setPersonalizedRecommendation(on: unknown): boolean {
  const enabled = !!on
  const settings = getPrivacySettings()
  const entry = findRecommendation(settings)
  if (entry) entry.enabled = enabled
  else settings.push({ ...RECOMMENDATION, enabled })
  try {
    uni.setStorageSync(PRIVACY_SETTINGS_KEY, settings)
  } catch {
    /* a full storage keeps the old choice */
  }
  return enabled
}

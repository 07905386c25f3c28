/** What every shared picture and message says of the app itself. */
import { isSorvaneEdition, SORVANE_SLOGAN } from '@/utils/build-env'
import { t } from '@/utils/i18n'
import { siteRoot } from '@/utils/server-address'

/** The duck that stands in where a share has no picture of its own. */
export const SHARE_IP_IMAGE = `${siteRoot}/static/images/pembrik/duck_wave.png`
/** The duck is cut out and shown whole; photos fill their frame. */
export const isMascotPicture = (address: string) => address.includes('/static/images/pembrik/')

/** For shares without a card of their own: the app's, and the city walks'. */
export const DEFAULT_SHARE_IMAGE = `${siteRoot}/static/images/share/default.png`
export const SHARE_BANNER = `${siteRoot}/static/images/share/walk.png`
export const APP_ICON = `${siteRoot}/static/images/pembrik/app_icon_v2.png`
export const APP_LOGO = `${siteRoot}/static/images/pembrik-logo.png`

export const getAppName = () => (isSorvaneEdition() ? 'Sorvane' : 'Pembrik')
export const getAppTagline = () => (isSorvaneEdition() ? SORVANE_SLOGAN : t('shareCard.tagline'))
export const getDefaultShareTitle = () => (isSorvaneEdition() ? t('share.walkTitle') : t('share.defaultTitle'))

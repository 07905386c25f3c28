/** A place that the member picks. */
import { t } from '@/utils/i18n'
import { callPlatform } from '@/utils/platform'

export interface ChosenPlace {
  name: string
  address: string
  latitude?: number
  longitude?: number
}

/** The web app has no map to pick from, so there the member writes where it is. Rejects with the platform's failure record. */
export async function choosePlace(): Promise<ChosenPlace> {
  // #ifdef H5
  const { confirm, content = '' } = await callPlatform('showModal', {
    title: t('place.title'),
    editable: true,
    placeholderText: t('place.hint'),
    confirmText: t('place.choose'),
    cancelText: t('common.cancel'),
  })
  if (!confirm || !content.trim()) throw { errMsg: 'chooseLocation:fail cancel' }
  return { name: content.trim(), address: '' }
  // #endif
  // #ifndef H5
  return callPlatform('chooseLocation')
  // #endif
}
